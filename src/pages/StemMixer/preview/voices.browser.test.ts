import { hertzAt, levelAt, offlineContext, tone, whileRendering } from '@testing/sound';
import { expect, it } from 'vitest';
import { NEUTRAL_SOUND, restoreStemTrack, type StemTrack } from '../model/track';
import { startVoices } from './voices';

const FADE_OUT = [
  { t: 0, v: 1 },
  { t: 1, v: 0 },
];

/** Hard left, so that the left channel has the track's own level. */
const track = (id: string, changes: Partial<StemTrack> = {}): StemTrack => ({
  ...restoreStemTrack({ id, pan: -1 }, 0, 1),
  buffer: tone(1000, 4),
  ...changes,
});

function hear(tracks: StemTrack[], { offset = 0, changes = {} as Record<number, StemTrack[]> } = {}) {
  const context = offlineContext(4);
  const voices = startVoices(context, tracks, { at: 0, offset });
  for (const [time, changed] of Object.entries(changes))
    whileRendering(context, Number(time), () => voices.update(changed));
  return context.startRendering();
}

const midBand = (gain_db: number) =>
  NEUTRAL_SOUND.eqBands.map((band) => (band.freq === 1000 ? { ...band, gain_db } : band));

it.each<[string, Partial<StemTrack>, Partial<StemTrack>, number, number]>([
  ['gain on its own side', { gainDb: -6 }, {}, 0.5, 1],
  ['the equaliser', { eqBands: midBand(-12) }, { eqBands: midBand(6) }, 0.25, 2],
  ['a mute', { muted: true }, {}, 0, 1],
  ['a solo', { solo: true }, {}, 1, 0],
  ['no solo of an excluded track', { solo: true, included: false }, {}, 0, 1],
])('plays %s', async (_name, left, right, leftLevel, rightLevel) => {
  const sound = await hear([track('left', left), track('right', { pan: 1, ...right })]);
  expect(levelAt(sound, 1, 0)).toBeCloseTo(leftLevel, 1);
  expect(levelAt(sound, 1, 1)).toBeCloseTo(rightLevel, 1);
});

it('spans each envelope over its own track, also from a seek', async () => {
  const short = track('short', { buffer: tone(1000, 2), volumeEnvelope: FADE_OUT });
  const sound = await hear([short, track('long', { pan: 1, volumeEnvelope: FADE_OUT })], { offset: 1 });
  expect([levelAt(sound, 0.5, 0), levelAt(sound, 0.5, 1), levelAt(sound, 2, 0)]).toEqual(
    [0.25, 0.625, 0].map((level) => expect.closeTo(level, 1)),
  );
});

it('mutes at once, and continues at the current point of the envelope', async () => {
  const fading = track('a', { volumeEnvelope: FADE_OUT });
  const sound = await hear([fading], { changes: { 1: [{ ...fading, muted: true }], 2: [fading] } });
  expect([0.9, 1.05, 2.05, 3].map((time) => levelAt(sound, time))).toEqual(
    [0.775, 0, 0.49, 0.25].map((level) => expect.closeTo(level, 1)),
  );
});

it('shifts the pitch while it plays', async () => {
  const plain = track('a');
  const sound = await hear([plain], { changes: { 1: [{ ...plain, pitchSemitones: 4 }] } });
  expect([0.5, 2].map((time) => Math.round(12 * Math.log2(hertzAt(sound, time) / 1000)))).toEqual([
    expect.closeTo(0),
    4,
  ]);
});
