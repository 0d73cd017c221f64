import { encodeWav, WAV_RATE } from '../wav';
import { arrange } from './arrange';
import { hitDrum } from './drums';
import { playNote } from './instruments';
import type { Sound } from './score';
import { readStyle } from './style';

export const MAX_TUNE_SECONDS = 600;

const RELEASE_SAMPLES = 640;
const FADE_OUT_SECONDS = 1.5;
/** The level of every song. It leaves room for mastering; what still peaks is rounded off below full scale. */
const LOUDNESS = 0.12;
const KNEE = 0.7;

const samplesIn = (seconds: number) => Math.round(seconds * WAV_RATE);

/** Plays a long recording for `length` samples, and lets it fade quickly after that. */
function mixIn(
  mix: Float32Array,
  recording: Float32Array,
  start: number,
  length: number,
  gain: number,
): void {
  const end = Math.min(length, recording.length, mix.length - start);
  for (let at = 0; at < end; at += 1) mix[start + at]! += recording[at]! * gain;
  const released = Math.min(end + RELEASE_SAMPLES, recording.length, mix.length - start);
  for (let at = end; at < released; at += 1) {
    mix[start + at]! += recording[at]! * gain * (1 - (at - end) / RELEASE_SAMPLES);
  }
}

function render(sounds: Sound[], length: number): Float32Array {
  const mix = new Float32Array(length);
  // Each note is played once, for its longest use, and copied: synthesis costs far more than mixing.
  const longest = new Map<string, number>();
  const recordings = new Map<string, Float32Array>();
  for (const sound of sounds) {
    if ('drum' in sound) continue;
    const name = `${sound.instrument} ${sound.pitch}`;
    longest.set(name, Math.max(longest.get(name) ?? 0, sound.length));
  }
  for (const sound of sounds) {
    const start = samplesIn(sound.at);
    if (start >= length) continue;
    if ('drum' in sound) {
      const stroke = hitDrum(sound.drum);
      mixIn(mix, stroke, start, stroke.length, sound.gain);
      continue;
    }
    const { instrument, pitch } = sound;
    const name = `${instrument} ${pitch}`;
    let recording = recordings.get(name);
    if (!recording) {
      recording = playNote(instrument, pitch, samplesIn(longest.get(name)!) + RELEASE_SAMPLES);
      recordings.set(name, recording);
    }
    mixIn(mix, recording, start, samplesIn(sound.length), sound.gain);
  }
  return mix;
}

/** Brings a song to the common loudness. */
function master(mix: Float32Array): Int16Array {
  let power = 0;
  for (const value of mix) power += value * value;
  const gain = LOUDNESS / (Math.sqrt(power / mix.length) || 1);
  const fadeFrom = mix.length - Math.min(samplesIn(FADE_OUT_SECONDS), mix.length / 4);
  const samples = new Int16Array(mix.length);
  for (let at = 0; at < mix.length; at += 1) {
    const value = mix[at]! * gain;
    const over = Math.abs(value) - KNEE;
    const rounded = over > 0 ? Math.sign(value) * (KNEE + (1 - KNEE) * Math.tanh(over / (1 - KNEE))) : value;
    const fade = at > fadeFrom ? (mix.length - at) / (mix.length - fadeFrom) : 1;
    samples[at] = rounded * fade * 32_000;
  }
  return samples;
}

/** A song in the style that its seed names, see `tuneSeed`, as WAV. */
export function synthesizeTune(seed: string, seconds: number): Uint8Array<ArrayBuffer> {
  const sounds = arrange(seed, seconds, readStyle(seed));
  return encodeWav(master(render(sounds, samplesIn(seconds))));
}
