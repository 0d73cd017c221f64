import { expect, it } from 'vitest';
import {
  aiSkipTailSecondsFromMetadata,
  resolveAiContentKind,
  resolveWorkAiKind,
  skipTailCutoff,
} from './aiProvenance';

const generated = { module_source: 'ai_music_generation' };

it.each([
  [null, undefined],
  [{}, undefined],
  [{ ai_provenance: { content_attribute: 'AI_Synthesized' }, source_type: 'generated' }, 'synthesized'],
  [{ content_attribute: 'contains' }, 'contains'],
  [{ cover_image_source_type: ' generated ' }, 'generated'],
  [generated, 'generated'],
  [{ module_source: 'music_region_edit' }, 'synthesized'],
  [{ module_source: 'audio_lab_mvsep', type: 'stem' }, 'synthesized'],
  [{ module_source: 'audio_lab_mvsep' }, undefined],
  [{ role_id: 'music_composer_lyric' }, 'generated'],
  [{ module_source: 'stem_mixer', source_song: generated }, 'contains'],
  [{ module_source: 'stem_mixer', mv_asset_type: 'script_reference_image' }, undefined],
  [{ mv_asset_type: 'storyboard_frame_image' }, 'generated'],
  [{ source_song: generated }, 'contains'],
  [{ ai_content_kind: 'constructor' }, undefined],
])('the kind of %j is %s', (metadata, kind) => {
  expect(resolveAiContentKind(metadata)).toBe(kind);
  expect(resolveAiContentKind(metadata, 'contains')).toBe(kind ?? 'contains');
});

it.each([
  [{ work_type: 'music', source_vault_item_id: 'v', metadata: { music_library_id: 'l' } }, 'generated'],
  [{ work_type: 'music', source_vault_item_id: 'v', metadata: {} }, undefined],
  [{ work_type: 'image', source_vault_item_id: 'v' }, 'generated'],
  [{ work_type: 'mv', source_vault_item_id: 'v' }, 'synthesized'],
  [{ work_type: 'mv' }, undefined],
])('the kind of the work %j is %s', (work, kind) => {
  expect(resolveWorkAiKind(work)).toBe(kind);
});

it.each([
  [{ music_model: 'Yinchao_V4.0' }, 2],
  [{ provider_model: 'vendor/mureka-9-pro' }, 5],
  [{ file_ai_marker: { provider_marked: ' TRUE ' } }, 5],
  [{ provider_marked: true, file_ai_marker: { provider_marked: false } }, 0],
  [{ model: 'music-2.6' }, 0],
])('%j skips %i s', (metadata, seconds) => {
  expect(aiSkipTailSecondsFromMetadata(metadata)).toBe(seconds);
});

it('ends playback before the mark, where the song is long enough', () => {
  expect([
    skipTailCutoff(60, 5),
    skipTailCutoff(5, 5),
    skipTailCutoff(60, 0),
    skipTailCutoff('x', 5),
  ]).toEqual([55, undefined, undefined, undefined]);
});
