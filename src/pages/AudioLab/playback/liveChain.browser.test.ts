import { hertzAt, levelAt, offlineContext, tone, whileRendering } from '@testing/sound';
import { expect, it } from 'vitest';
import { DEFAULT_CONTROLS } from '../model/controls';
import type { Edit } from '../model/edit';
import { connectLiveChain } from './liveChain';

const FRAME_SECONDS = 1 / 60;

/** Plays a 440 Hz song of 12 s from its trim start, updating the chain each frame as the page does. */
function hear(changes: Partial<Edit>, seconds: number): Promise<AudioBuffer> {
  const edit = { ...DEFAULT_CONTROLS, sourceUrl: '', trimStart: 0, trimEnd: 12, duration: 12, ...changes };
  const context = offlineContext(seconds);
  const source = new AudioBufferSourceNode(context, { buffer: tone(440, seconds) });
  const chain = connectLiveChain(source);
  for (let time = 0; time < seconds - FRAME_SECONDS; time += FRAME_SECONDS) {
    whileRendering(context, time, () => chain.apply(edit, edit.trimStart + time * edit.tempo));
  }
  source.start();
  return context.startRendering();
}

it.each<[string, Partial<Edit>, Record<number, number>]>([
  ['the gain', { gain: -6 }, { 1: 0.5 }],
  [
    'fades that share a short trim',
    { fadeIn: 5, fadeOut: 5, trimStart: 2, trimEnd: 6 },
    { 1: 0.5, 2: 1, 3.5: 0.25 },
  ],
  ['a fade in seconds as heard at double speed', { fadeIn: 2, tempo: 2 }, { 0.5: 0.25, 1: 0.5, 3: 1 }],
])('plays %s', async (_name, edit, levels) => {
  const sound = await hear(edit, 4);
  for (const [time, level] of Object.entries(levels))
    expect(levelAt(sound, Number(time))).toBeCloseTo(level, 1);
});

it.each([4, -4])('shifts the pitch by %i semitones', async (pitch) => {
  const semitones = 12 * Math.log2(hertzAt(await hear({ pitch }, 1), 0.6) / 440);
  expect(semitones).toBeCloseTo(pitch, 0);
});
