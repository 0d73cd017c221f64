import { WAV_RATE } from '../wav';

/** Different delays, so that the echoes don't coincide. */
const ECHO_SECONDS = [0.0297, 0.0371, 0.0411, 0.0437];
const REFLECTED = 0.78;
const DULLNESS = 0.4;
const WET = 0.1;

/**
 * Adds reverberation of about a second, except to low frequencies. Half the sample rate is enough for that.
 */
export function addRoom(mix: Float32Array): void {
  const walls = ECHO_SECONDS.map((seconds) => new Float32Array(Math.round((seconds * WAV_RATE) / 2)));
  const dulled = new Float32Array(walls.length);
  let [lows, earlier] = [0, 0];
  for (let at = 0; at + 1 < mix.length; at += 2) {
    const dry = (mix[at]! + mix[at + 1]!) / 2;
    lows += 0.12 * (dry - lows);
    let echo = 0;
    for (let index = 0; index < walls.length; index += 1) {
      const wall = walls[index]!;
      const place = (at >> 1) % wall.length;
      const back = wall[place]!;
      dulled[index] = back + DULLNESS * (dulled[index]! - back);
      wall[place] = dry - lows + REFLECTED * dulled[index]!;
      echo += back;
    }
    echo *= WET;
    mix[at]! += (echo + earlier) / 2;
    mix[at + 1]! += echo;
    earlier = echo;
  }
}
