/*
 * Tests how the plan readers treat damaged input, and how boundaries and image counts follow from
 * plans that were read. The cases start from one stored draft or from small beat plans that pass
 * through the real reader, so the defaults and filters take part in the results.
 */
import { storedFullDraft, storedSegment } from '@testing/mvRecords';
import { expect, test } from 'vitest';
import { asRecord, type JsonRecord } from '@/lib/values';
import { normalizeAudioProfile } from './audioProfile';
import {
  beatSegmentBoundariesDiffer,
  normalizeBeatSegmentPlan,
  restoreBeatSegmentBoundaries,
} from './beatSegmentPlan';
import { countStoryboardImages, normalizeBranchProductionPlan } from './branchProductionPlan';
import { normalizeMusicDirectionPlan } from './musicDirectionPlan';
import { normalizeMusicReferencePlan } from './musicReferencePlan';
import { normalizeProductionBundle } from './productionBundle';
import { normalizeScenePlan } from './scenePlan';
import { normalizeVisualStylePlan } from './visualStylePlan';

/**
 * Shared by the tests, which spread its plans into new objects instead of changing them.
 */
const stored = storedFullDraft();
/**
 * The assertion holds as long as a segment survives the reader; with none, the plan would be null.
 */
const beatPlan = (...segments: JsonRecord[]) =>
  normalizeBeatSegmentPlan({ schema_version: 'beat-segment-v1', status: 'confirmed', segments })!;

// Each damage replaces top-level fields of a valid plan. Some names occur twice, so the title
// includes the case index.
test.each<[string, (value: unknown) => unknown, JsonRecord]>([
  ['musicReferencePlan', normalizeMusicReferencePlan, { duration_ms: 0 }],
  ['musicDirectionPlan', normalizeMusicDirectionPlan, { status: 'draft' }],
  ['musicDirectionPlan', normalizeMusicDirectionPlan, { units: [{ unit_id: 'u', start_ms: 5, end_ms: 5 }] }],
  [
    'beatSegmentPlan',
    normalizeBeatSegmentPlan,
    { segments: [storedSegment('a', 0, 9, { visual_description: ' ' })] },
  ],
  ['branchProductionPlan', normalizeBranchProductionPlan, { units: [{}] }],
  ['scenePlan', normalizeScenePlan, { schema_version: 'scene-plan-v2' }],
  ['visualStylePlan', normalizeVisualStylePlan, { mode: { id: 'ink', version: '1', natural_language: {} } }],
])('an unusable %s reads as none (%#)', (key, normalize, damage) => {
  // Shows that the undamaged plan is readable, so that the null below must come from the damage.
  expect(normalize(stored[key])).not.toBeNull();
  expect(normalize({ ...asRecord(stored[key]), ...damage })).toBeNull();
});

test('a bundle needs its music reference plan', () => {
  const bundle = { beat_segment_plan: stored.beatSegmentPlan };
  // The beat plan is valid here, yet the missing reference makes the whole bundle null.
  expect(normalizeProductionBundle(bundle)).toBeNull();
  expect(
    normalizeProductionBundle({ ...bundle, music_reference_plan: stored.musicReferencePlan }),
  ).toMatchObject({
    ...bundle,
    scene_plan: null,
  });
});

test('an audio profile keeps unknown fields and drops unreadable groups', () => {
  // One flaw per kind: tempo isn't a record, the phrase time is text that rounds to 2, and the cue
  // has no id.
  const profile = { mood: 'dark', tempo: 90, lyrics: { phrase_end_times_ms: ['1.6'] }, cue_points: [{}] };
  // The strict comparison also fails on keys that are present but undefined, so it proves that
  // tempo was removed.
  expect(normalizeAudioProfile(profile)).toStrictEqual({
    mood: 'dark',
    lyrics: { lines: [], phrase_end_times_ms: [2] },
    technical_basis: [],
    cue_points: [],
  });
});

test('restoring boundaries keeps edited texts and asks for a new confirmation', () => {
  // Both plans start as 'confirmed', which makes the 'draft' at the end a result of restoring.
  const initial = beatPlan(storedSegment('a', 0, 6000), storedSegment('b', 6000, 12_000));
  const edited = beatPlan(
    storedSegment('a', 0, 7000, { visual_description: 'Snow' }),
    storedSegment('b', 7000, 12_000),
  );
  const restored = restoreBeatSegmentBoundaries(edited, initial);
  expect(beatSegmentBoundariesDiffer(edited, initial)).toBe(true);
  expect(beatSegmentBoundariesDiffer(restored, initial)).toBe(false);
  // One segment against two can't be compared, so this is false although the end differs.
  expect(beatSegmentBoundariesDiffer(beatPlan(storedSegment('a', 0, 9)), initial)).toBe(false);
  expect(restored).toMatchObject({
    status: 'draft',
    segments: [{ visual_description: 'Snow' }, { sequence: 2 }],
  });
});

test('a last frame costs a second image, and production units count before segments', () => {
  const segments = beatPlan(
    storedSegment('a', 0, 9, { generation_mode: 'first_last_frame' }),
    storedSegment('b', 9, 20),
  );
  // Two segments plus one last frame.
  expect(countStoryboardImages(null, segments)).toBe(3);
  // The segments alone would give 3, so a result of 1 shows that the production units took
  // precedence.
  expect(countStoryboardImages(normalizeBranchProductionPlan(stored.branchProductionPlan), segments)).toBe(1);
});
