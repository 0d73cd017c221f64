/*
 * Checks how stored scripts, characters, storyboards and requests are read when fields are
 * missing, misspelled or contradictory. Most cases pass a small raw record through a normalizer
 * and compare only the fields that matter. The others feed normalized records to the functions
 * that use them, such as the variant picker and the checks for stalled requests.
 */
import { storedScript } from '@testing/mvRecords';
import { expect, test } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { normalizeCharacterImage, pickShownVariantIndex } from './characterImage';
import { normalizeCharacterSlots } from './characterSlots';
import {
  isScriptGenerationStalled,
  isStoryboardGenerationStalled,
  normalizeScriptGenerationInput,
  normalizeStoryboardGenerationInput,
} from './generationInput';
import { normalizeScript, normalizeScripts } from './script';
import { fallbackFrameGenerationInput, normalizeStoryboard } from './storyboard';
import { subshotTimeRange } from './storyboardTiming';

test.each([
  [{ image_status: 'ready' }, 'pending'],
  [{ image_status: 'pending', imageUrl: 'a.png' }, 'ready'],
  [{ imageStatus: 'failed', image_url: 'a.png' }, 'failed'],
])('the image status of %j is %s', (stored, status) => {
  // A script stands in for everything that shares the image fields. "ready" without a URL is not
  // believed, while "failed" holds even with one.
  expect(normalizeScript(stored).image_status).toBe(status);
});

test('only the first four scripts are read, and defaults count stored positions', () => {
  const scenes = [{ description: ' ' }, 7, { description: 'Pier' }];
  // The second script lacks a body and the fourth is no record, yet both use up a place, so "e" in
  // fifth place is never read.
  const stored = [
    storedScript('a'),
    storedScript('b', { body: '' }),
    storedScript('', { scenes }),
    null,
    storedScript('e'),
  ];
  // The script without an id was third in the stored list, and so was its only usable scene; both
  // are numbered 3 although they now stand elsewhere.
  expect(normalizeScripts(stored)).toMatchObject([
    { id: 'a' },
    { id: 'script_3', scenes: [{ scene_id: 'scene_3', label: '场景3' }] },
  ]);
});

test('characters take their defaults from their position', () => {
  expect(normalizeCharacterImage({}, 4)).toMatchObject({
    id: 'character_image_2_v2',
    character_index: 2,
    variant_index: 2,
  });
  // Lead 3 is unknown and becomes 1, while variant 9 is limited to the highest variant.
  expect(normalizeCharacterImage({ characterIndex: 3, variant_index: 9 })).toMatchObject({
    character_index: 1,
    variant_index: 3,
  });
  expect(normalizeCharacterSlots([null, { palette: 'red', name_key: 'retired' }])).toEqual([
    { id: 'lead-b', nameKey: 'character_b_name', promptKey: 'character_b_prompt', palette: 'amber' },
  ]);
});

test('a card shows a variant that has loaded, unless another is pinned', () => {
  // The URL alone makes these images ready, so the loaded ids decide the cases below.
  const images = [...'abc'].map((id) => normalizeCharacterImage({ id, image_url: 'a.png' }));
  // Index 7 is limited to 2, and "c" has loaded, so it stays.
  expect(pickShownVariantIndex(images, 7, { a: true, c: true }, false)).toBe(2);
  // Here "c" has not loaded, so the first loaded variant replaces it.
  expect(pickShownVariantIndex(images, 7, { a: true }, false)).toBe(0);
  expect(pickShownVariantIndex(images, 7, { a: true }, true)).toBe(2);
  // With nothing loaded there is nothing better to show, and the request stands.
  expect(pickShownVariantIndex(images, 1, {}, false)).toBe(1);
});

test.each<[JsonRecord, JsonRecord]>([
  [
    { start_second: 1.5, endSecond: 4 },
    { start_ms: 1500, end_ms: 4000, duration_seconds: 2.5 },
  ],
  [
    { start_ms: 0, start_second: 9, end_ms: 500 },
    { start_ms: 0, start_second: 0, end_second: 0.5 },
  ],
  [{ startMs: 900, end_ms: 100 }, { end_ms: 900 }],
  [
    { camera: 'Pan', scene: 'Pier' },
    { first_frame_description: 'Pier；Pan', middle_shot_description: 'Pan' },
  ],
  [{ last_frame_status: 'done', last_frame_url: 'a.png' }, { last_frame_status: 'ready' }],
  [{ last_frame_status: 'done' }, { last_frame_status: 'not_required' }],
  [{ production_mode: { shot_structure: 'multi_shot' } }, { shot_structure: 'multi_shot' }],
  [
    { timing_anchors: [{}, { anchor_id: 'a', tolerance_ms: 0 }] },
    { timing_anchors: [{ tolerance_ms: 100 }] },
  ],
  [{ cut_points: [{ at_ms: null }] }, { cut_points: [{ after_sequence: 1, at_ms: 0, label: '切镜头' }] }],
  [
    {
      reference_audio_assets: [
        { source_type: 'mv_work', trim_end_ms: 900 },
        { source_type: 'music_vault', trim_start_ms: 2000, trim_end_ms: 1500 },
        { source_type: 'music_vault', source_start_ms: 1000, source_end_ms: 4000 },
      ],
    },
    { reference_audio_assets: [{ trim_start_ms: 1000, trim_end_ms: 4000, duration_ms: 3000 }] },
  ],
])('the storyboard %j', (stored, expected) => {
  // Only the listed fields are compared, but lists must also agree in length. This proves that the
  // anchor without an id and the two unusable audio assets were dropped.
  expect(normalizeStoryboard(stored)).toMatchObject(expected);
});

test('a frame without a usable input gets one from its storyboard', () => {
  // The stored input has no prompt, and its one reference names no image, so nothing usable
  // remains of it.
  const storyboard = normalizeStoryboard({
    final_text: 'Rain',
    image_generation_input: { reference_images: [{ role: 'scene' }] },
    reference_image_urls: ['a.png', 'vault:uploaded:7', 'c.png'],
  });
  // The key itself must be absent, not merely undefined.
  expect(storyboard).not.toHaveProperty('image_generation_input');
  // The storyboard has neither an image prompt nor texts to compose a frame description from, so
  // the prompt falls through to the final text.
  expect(fallbackFrameGenerationInput(storyboard, 'first')).toMatchObject({
    prompt: 'Rain',
    reference_images: [
      { role: 'protagonist_1' },
      { role: 'protagonist_2', source_type: 'uploaded', source_id: '7' },
      { role: 'scene' },
    ],
  });
});

test('a subshot has a range only when its times agree', () => {
  const subshot = { start_ms: 1000, end_ms: 3500, duration_ms: 2500 };
  expect(subshotTimeRange(subshot)).toEqual({ startMs: 1000, endMs: 3500, durationMs: 2500 });
  // 3500 - 1000 is 2500, so a stored 2400 contradicts the other two times.
  expect(subshotTimeRange({ ...subshot, duration_ms: 2400 })).toBeNull();
  // Unlike most readers here, this one does not convert text to numbers.
  expect(subshotTimeRange({ ...subshot, start_ms: '1000' })).toBeNull();
});

test('requests keep their own fields, and stall by their kind', () => {
  // The status is left out on purpose: the script reader then assumes "pending", the storyboard
  // reader "succeeded".
  const stored = { client_request_id: ' r ', started_at: '2026-01-01T00:00:00Z', brief: 'Neon' };
  const after = (minutes: number) => Date.parse(stored.started_at) + minutes * 60_000;
  expect(normalizeScriptGenerationInput(stored)?.clientRequestId).toBe('r');
  expect(normalizeScriptGenerationInput({ clientRequestId: ' ' })).toBeNull();
  expect(normalizeStoryboardGenerationInput(stored)).toMatchObject({ status: 'succeeded', brief: 'Neon' });

  const scripts = normalizeScriptGenerationInput(stored);
  const undated = normalizeScriptGenerationInput({ clientRequestId: 'r' });
  // The limit of 65 minutes is inclusive.
  expect([64, 65].map((minutes) => isScriptGenerationStalled(scripts, 0, after(minutes)))).toEqual([
    false,
    true,
  ]);
  // Without a start time the caller's fallback is used, and a fallback of 0 means that the start
  // is unknown.
  expect([0, after(0)].map((start) => isScriptGenerationStalled(undated, start, after(65)))).toEqual([
    false,
    true,
  ]);

  const shots = normalizeStoryboardGenerationInput({ ...stored, status: 'running' });
  expect([true, false].map((here) => isStoryboardGenerationStalled(shots, here, after(15)))).toEqual([
    false,
    true,
  ]);
  // This request is pending but has no start time, so its age is NaN and no limit is ever reached.
  expect(isStoryboardGenerationStalled(undated, false, after(99))).toBe(false);
});
