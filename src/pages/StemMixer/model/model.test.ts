import { expect, it } from 'vitest';
import { normalizeMasteringPresets, togglePreset } from '@/services/music/model/mastering';
import { applyEnvelopeBrush, DEFAULT_ENVELOPE } from './envelope';
import { mergeResultVariants, mixTrackFields, normalizeResultVariants, replyErrorText } from './mix';
import { separableSongs } from './sources';
import { NEUTRAL_SOUND, restoreStemTracks } from './track';

it('restores tracks into their ranges, without those that have no audio', () => {
  const tracks = restoreStemTracks([
    { stem: 'lost' },
    { sourceUrl: 'a', gainDb: 30, eqBands: [{}, {}], volumeEnvelope: [{ t: 2, v: 9 }, {}] },
    { sourceUrl: 'b', eqBands: [{ q: 0 }, {}, {}, {}] },
  ]);
  expect(tracks).toMatchObject([
    {
      title: 'stem-2',
      gainDb: 12,
      eqBands: NEUTRAL_SOUND.eqBands,
      volumeEnvelope: [
        { t: 0, v: 1 },
        { t: 1, v: 4 },
      ],
    },
    { waveOffset: 0.26, eqBands: [{ freq: 120, q: 0.1 }, { q: 1 }, { q: 0.7 }] },
  ]);
});

it.each([
  [0.3, 1, 0.004],
  [5, 10, 0.135],
])('with a span of %d%% pulls the sample %i places away by %d', (span, distance, share) => {
  const painted = applyEnvelopeBrush(DEFAULT_ENVELOPE, { t: 0.5, v: 2 }, span);
  expect(painted[100]!.v).toBe(2);
  expect(painted[100 + distance]!.v - 1).toBeCloseTo(share, 3);
});

it('sends included tracks only, muted by a solo, with the bands that do something', () => {
  const eqBands = [{ gain_db: 3 }, { gain_db: 0.01 }, {}];
  const tracks = restoreStemTracks([
    { sourceUrl: 'a', solo: true, eqBands },
    { sourceUrl: 'b' },
    { sourceUrl: 'c', included: false },
  ]);
  expect(mixTrackFields(tracks)).toMatchObject([
    { source_url: 'a', muted: false, eq_bands: [{ freq: 120, gain_db: 3 }] },
    { source_url: 'b', muted: true, eq_bands: [] },
  ]);
});

it('lists the mix first and each preset once', () => {
  const loud = (audio_url: string) => ({ audio_url, metadata: { mastering: { preset_key: 'loud' } } });
  const masters = normalizeResultVariants({
    variants: [loud('first'), { preset_key: 'warm' }, loud('second')],
  });
  const merged = mergeResultVariants([...masters, ...normalizeResultVariants({ url: 'mix' })]);
  expect(merged.map(({ audio_url }) => audio_url)).toEqual(['mix', 'first']);
});

it('keeps at least one preset, in their order', () => {
  expect(togglePreset(['warm'], 'warm')).toEqual(['warm']);
  expect(togglePreset(['warm'], 'balanced')).toEqual(['balanced', 'warm']);
  expect(normalizeMasteringPresets(['nope'])).toHaveLength(4);
});

it.each([
  [{ detail: 'Too long', message: 'other' }, 'Too long'],
  [{ detail: { code: 'MEMBERSHIP_ACCOUNT_FROZEN', message: ' ' } }, 'MEMBERSHIP_ACCOUNT_FROZEN'],
  [{ detail: null, error: { message: ' No ' } }, 'No'],
  [{ detail: ' ', message: 'other' }, 'fallback'],
])('reads the refusal %j', (reply, text) => expect(replyErrorText(reply, 'fallback')).toBe(text));

it.each([
  [{ type: 'stem' }, false],
  [{ type: 'stem_group' }, false],
  [{ status: 'pending' }, false],
  [{ group_id: 'g', stem: 'bass', module_source: 'audio_lab_mvsep' }, false],
  [{ stem: 'bass', mvsep_hash: 'h' }, false],
  [{ group_id: 'g', stem: 'bass', mix_tracks: [] }, true],
])('offers a song with %j for separation: %s', (metadata, isOffered) => {
  const item = { id: 1, metadata: { status: 'saved', audio_url: 'a', ...metadata } };
  expect(separableSongs([item]).length > 0).toBe(isOffered);
});
