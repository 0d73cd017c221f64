/*
 * Checks how excerpts are suggested, restored and judged. The cases share one use: a shot from 8
 * to 13 s with a clip of 5 s, and a model that offers 5, 10 and 20 s.
 */
import { expect, it } from 'vitest';
import { normalizeStoryboard } from '@/services/mv/model/generation/storyboard';
import {
  type ExcerptUse,
  initialSelection,
  isTrimValid,
  type MvReferenceMediaCandidate,
  selectCandidate,
  suggestedMaxSeconds,
} from './excerpts';

/**
 * The 20 s duration separates the two limits: it is too long to be suggested but still accepted by
 * isTrimValid.
 */
const use: ExcerptUse = {
  mediaType: 'audio',
  storyboard: normalizeStoryboard({ start_ms: 8000, end_ms: 13_000 }),
  setting: {
    model: 'm',
    mode: 'first_frame',
    resolution: '720p',
    duration_seconds: 5,
    audio_policy: 'silent',
  },
  model: { id: 'm', capabilities: [], resolutions: [], durations: [5, 10, 20] },
};

const source = (sourceType: MvReferenceMediaCandidate['sourceType'], durationMs: number) => ({
  id: 'x',
  title: '',
  url: '',
  posterUrl: '',
  sourceType,
  durationMs,
});

// In order: the song is cut at the shot's own time, an unknown length doesn't limit the end, a
// short source does, and the minimum of 2000 ms wins over a source of 1000 ms.
it.each([
  ['project_song', 60_000, 8000, 13_000],
  ['music_vault', 0, 0, 5000],
  ['music_vault', 3000, 0, 3000],
  ['music_vault', 1000, 0, 2000],
] as const)('cuts a %s of %i ms from %i to %i', (sourceType, durationMs, trimStartMs, trimEndMs) => {
  expect(selectCandidate(use, source(sourceType, durationMs))).toMatchObject({ trimStartMs, trimEndMs });
});

it("opens on the storyboard's current excerpt", () => {
  const current = {
    source_type: 'music_vault',
    source_id: 'x',
    trim_start_ms: 100,
    trim_end_ms: 4000,
    purpose: 'beat_sync',
  };
  const storyboard = normalizeStoryboard({ reference_audio_assets: [current] });
  // Both candidates have the id 'x', so the right one is found only if the source type is compared
  // too.
  const candidates = [source('project_song', 0), source('music_vault', 0)];
  expect(initialSelection({ ...use, storyboard }, candidates)).toEqual({
    candidate: candidates[1],
    trimStartMs: 100,
    trimEndMs: 4000,
    purpose: 'beat_sync',
  });
});

// Audio may be as short as 2000 ms, whereas a video needs the model's shortest duration of 5 s. A
// length of 0 means unknown, so 2000 passes there, while 4000 fails for a source of 3999.
it.each([
  ['audio', 2000, 0, true],
  ['audio', 1999, 0, false],
  ['audio', 4000, 3999, false],
  ['video', 4999, 0, false],
  ['video', 20_000, 0, true],
  ['video', 20_001, 0, false],
] as const)(
  'judges %s of %i ms from a source of %i ms as %s',
  (mediaType, trimEndMs, durationMs, isValid) => {
    // The source type isn't the project's song, so the excerpts start at 0 and trimEndMs equals
    // their length.
    const selection = { ...selectCandidate(use, source('mv_work', durationMs)), trimEndMs };
    expect(isTrimValid({ ...use, mediaType }, selection)).toBe(isValid);
  },
);

it('suggests no more than a clip can be long', () => {
  expect(suggestedMaxSeconds(use)).toBe(10);
});
