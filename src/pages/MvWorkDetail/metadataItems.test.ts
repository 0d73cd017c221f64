/*
 * Checks which facts are listed and how durations are written. The invalid created_at leaves the
 * date out of each result.
 */
import { expect, it } from 'vitest';
import { buildMvWorkMetadataItems } from './metadataItems';

// 0.4 seconds are raised to 1, 59.6 are rounded to 60, '16/9' lacks the colon, and selection_end
// alone gives no duration.
it.each([
  [{ duration_seconds: 0.4, aspect_ratio: '16/9' }, ['typeMv', '0:01']],
  [{ duration_ms: 59_600, display_aspect_ratio: '2.35:1' }, ['typeMv', '2.35:1', '1:00']],
  [{ selection_start: 0, selection_end: 3_605_000 }, ['typeMv', '1:00:05']],
  [{ selection_end: 5000, mv_asset_type: 'storyboard_video_clip' }, ['typeClip']],
])('lists only the usable facts of %j', (metadata, values) => {
  const work = {
    id: 'w',
    work_type: 'mv',
    title: '',
    description: '',
    source_id: null,
    created_at: 'never',
    metadata,
  };
  expect(buildMvWorkMetadataItems(work, (key) => key, 'en').map(({ value }) => value)).toEqual(values);
});
