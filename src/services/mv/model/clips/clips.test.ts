/*
 * Tests the rules that connect shots, video models, clip settings and rendered versions. Small
 * builders supply a plain model, shot and task, and each case overrides just the fields it is
 * about. The tables first check why a model is refused and then which setting results from a
 * choice. The remaining tests follow a setting through a model replacement and turn a flat task
 * list into numbered versions.
 */
import { expect, test } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { normalizeStoryboard } from '../generation/storyboard';
import { type MvClipSetting, resolveClipSetting, withSettingChange } from './clipSettings';
import type { MvClipTask } from './clipTask';
import { videoModelIncompatibility } from './compatibility';
import { groupStoryboardVersions, selectVersionTasks } from './versions';
import type { MvVideoModel } from './videoModel';

/**
 * The lengths are unsorted and include 20, which is above the 15-second limit, so results depend
 * on both sorting and filtering.
 */
const model = (fields: Partial<MvVideoModel> = {}): MvVideoModel => ({
  id: 'basic',
  provider: 'kling',
  capabilities: [],
  durations: [10, 5, 20],
  resolutions: ['1080p', '720p', '4K'],
  ...fields,
});
/**
 * A span of 4200 ms rounds up to 5 seconds, just enough for the shortest clip.
 */
const shot = (fields: JsonRecord = {}) => normalizeStoryboard({ end_ms: 4200, ...fields });

const references = { generation_mode: 'reference_image', reference_image_urls: ['a', 'b', 'c'] };
const lastFrame = { generation_mode: 'first_last_frame' };
const singing = { music_audio_input: { enabled: true } };
const video = { reference_video_assets: [{ source_type: 'mv_work', trim_end_ms: 3000 }] };

// Each row holds model fields, shot fields and the expected reason without its prefix. The checks
// stop at the first hit, so the unconfigured model is reported as such although it doesn't support
// the last frame either. The shot of 16 seconds fails despite the length 20, because that one is
// over the limit.
test.each<[Partial<MvVideoModel>, JsonRecord, string]>([
  [{}, {}, ''],
  [{ configured: false }, lastFrame, 'unconfigured'],
  [{}, lastFrame, 'mode_incompatible'],
  [{ video_modes: ['reference_image', 'other'] }, {}, 'mode_incompatible'],
  [{}, { end_ms: 3000 }, 'duration_incompatible'],
  [{}, { end_ms: 16_000 }, 'duration_incompatible'],
  [{}, { production_mode: { shot_structure: 'multi_shot' } }, 'multishot_incompatible'],
  [{ supports_reference_images: true }, references, ''],
  [
    { supports_reference_images: true, max_mv_reference_images: 2 },
    references,
    'reference_count_incompatible',
  ],
  [
    { supports_reference_images: true },
    { generation_mode: 'reference_image' },
    'reference_count_incompatible',
  ],
  [{}, singing, 'audio_incompatible'],
  [
    { supports_lip_sync: true },
    { music_audio_input: { enabled: true, purpose: 'lip_and_beat' } },
    'beat_incompatible',
  ],
  [{}, video, 'video_input_incompatible'],
  [{ supports_reference_videos: true }, video, ''],
  [
    { supports_reference_videos: true },
    { ...video, reference_image_urls: ['a'] },
    'multimodal_frame_conflict',
  ],
  [
    { provider: 'minimax', supports_last_frame: true, supports_lip_sync: true },
    { ...lastFrame, ...singing },
    'multimodal_frame_conflict',
  ],
])('the model %j for the shot %j', (modelFields, shotFields, reason) => {
  // An empty reason stays empty instead of becoming a bare prefix.
  expect(videoModelIncompatibility(model(modelFields), shot(shotFields))).toBe(
    reason && `video_model_${reason}`,
  );
});

/**
 * This model differs from the plain one by native sound, last frames and lip sync, so a case that
 * needs one of these has to switch to it.
 */
const rich = model({ id: 'rich', capabilities: ['native_audio', 'last_frame'], supports_lip_sync: true });
const longAudio = { reference_audio_assets: [{ source_type: 'project_song', trim_end_ms: 30_000 }] };

// Each row holds shot fields, the current choice and the part of the setting to check. The long
// audio makes the clip lip-synced, which rules out the plain model and, for this provider, 4K. The
// shot of 16 seconds fits no model, so the default one is returned with length 0.
test.each<[JsonRecord, Partial<MvClipSetting>, Partial<MvClipSetting>]>([
  [
    {},
    {},
    { model: 'basic', mode: 'first_frame', resolution: '720p', duration_seconds: 5, audio_policy: 'silent' },
  ],
  [
    {},
    { model: 'rich', resolution: '4K', duration_seconds: 7 },
    { model: 'rich', resolution: '4K', duration_seconds: 10 },
  ],
  [{}, { model: 'off' }, { model: 'basic' }],
  [{}, { model: 'basic', audio_policy: 'sfx_only' }, { model: 'rich' }],
  [lastFrame, {}, { model: 'rich', mode: 'first_last_frame' }],
  [longAudio, { resolution: '4K' }, { model: 'rich', resolution: '720p', duration_seconds: 10 }],
  [{ end_ms: 16_000 }, {}, { model: 'basic', duration_seconds: 0 }],
])('the setting for the shot %j and the choice %j', (fields, current, expected) => {
  // The default model comes last, so that taking simply the first of the pool would fail the cases
  // that expect "basic".
  const models = [model({ id: 'off', configured: false }), rich, model()];
  expect(resolveClipSetting(shot(fields), current, models, 'basic')).toMatchObject(expected);
});

test('a model that a material has replaced comes back without it, unless another one is chosen', () => {
  const models = [rich, model()];
  const singingShot = shot(singing);
  const replaced = resolveClipSetting(singingShot, { model: 'basic' }, models, 'basic');
  // The singing shot needs lip sync and moves to "rich", while "basic" is remembered as wanted.
  // Without the music both models fit, and the remembered one wins.
  expect([replaced.model, resolveClipSetting(shot(), replaced, models, 'basic').model]).toEqual([
    'rich',
    'basic',
  ]);
  // An explicit choice drops the remembered model, so "rich" now stays.
  const chosen = withSettingChange(replaced, { model: 'rich' });
  expect(resolveClipSetting(shot(), chosen, models, 'basic').model).toBe('rich');
});

test('before the models have arrived a setting keeps the choice', () => {
  // With no model to check against, the length is just the shot's 6.5 seconds rounded up.
  expect(resolveClipSetting(shot({ end_ms: 6500 }), null, [], 'basic')).toEqual({
    model: 'basic',
    mode: 'auto',
    resolution: '720p',
    duration_seconds: 7,
    audio_policy: 'silent',
  });
});

const task = (id: string, fields: Partial<MvClipTask> = {}): MvClipTask => ({
  id,
  kind: 'clip',
  storyboard_id: 's',
  status: 'succeeded',
  output_url: `${id}.mp4`,
  ...fields,
});

test('tasks are numbered into versions, and only the selected one supplies the video', () => {
  // Newest first, as the service sends them. Tasks without a version id share the default version,
  // which gets number 1 although "x" precedes it and claims that number. "x" becomes 2 and "y" 3
  // by position, while "z" keeps its stated 9. The default version's video is from "first",
  // because "failed" didn't finish and "no-output" has no URL.
  const versions = groupStoryboardVersions([
    task('x', { storyboard_version_id: 'x', storyboard_version_number: 1, status: 'processing' }),
    task('failed', { status: 'failed' }),
    task('y', {
      request_payload: { storyboard_version_id: 'y', storyboard_version_snapshot: { title: 'Y' } },
    }),
    task('z', { storyboard_version_id: 'z', storyboard_version_number: 9 }),
    task('no-output', { output_url: '' }),
    task('first'),
    task('export', { kind: 'export', storyboard_id: 'other' }),
  ]);
  expect([...versions]).toMatchObject([
    [
      's',
      [
        { id: 's:version:1', number: 1, latestTask: { id: 'failed' }, succeededTask: { id: 'first' } },
        { id: 'x', number: 2 },
        { id: 'y', number: 3, snapshot: { title: 'Y' } },
        { id: 'z', number: 9 },
      ],
    ],
  ]);
  // An empty or unknown selection falls back to version 1. "x" exists but is still processing, so
  // it gives no task rather than another version's video.
  const selected = ['', 'y', 'deleted', 'x'].map(
    (id) => selectVersionTasks(versions, { s: id }).get('s')?.id,
  );
  expect(selected).toEqual(['first', 'y', 'first', undefined]);
});
