import { expect, test } from 'vitest';
import { PreviewPitchShifter } from './PreviewPitchShifter';

const SAMPLE_RATE = 44_100;

/** Plays a 440 Hz tone through a shifter and measures the resulting pitch. */
async function frequencyAfter(change: (shifter: PreviewPitchShifter) => void): Promise<number> {
  const ctx = new OfflineAudioContext(1, SAMPLE_RATE * 2, SAMPLE_RATE);
  const tone = ctx.createOscillator();
  tone.frequency.value = 440;
  const shifter = new PreviewPitchShifter(ctx);
  change(shifter);
  tone.connect(shifter.input);
  shifter.output.connect(ctx.destination);
  tone.start();
  const samples = (await ctx.startRendering()).getChannelData(0).subarray(SAMPLE_RATE / 2);
  let rises = 0;
  for (let i = 1; i < samples.length; i += 1) if (samples[i - 1]! < 0 && samples[i]! >= 0) rises += 1;
  return (rises * SAMPLE_RATE) / samples.length;
}

test.each([
  ['a new shifter is a plain wire', () => {}, 440],
  ['an octave up', (shifter: PreviewPitchShifter) => shifter.setPitch(12), 880],
  ['an octave down', (shifter: PreviewPitchShifter) => shifter.setPitch(-12), 220],
  ['beyond the allowed range', (shifter: PreviewPitchShifter) => shifter.setPitch(20), 880],
  [
    'and back to nothing',
    (shifter: PreviewPitchShifter) => {
      shifter.setPitch(5);
      shifter.setPitch(0);
    },
    440,
  ],
])('%s', async (_name, change, expected) => {
  const measured = await frequencyAfter(change);
  expect(Math.abs(measured - expected) / expected).toBeLessThan(0.03);
});
