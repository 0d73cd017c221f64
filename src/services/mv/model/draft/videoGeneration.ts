import { isRecord, type JsonRecord } from '@/lib/values';
import { type MvClipSetting, normalizeClipSettings } from '../clips/clipSettings';
import { type MvVersionDraft, normalizeVersionDrafts } from '../clips/versionDrafts';
import { normalizeSelectedVersionIds, type SelectedVersionIds } from '../clips/versions';
import { optionalRecord } from '../fields';
import type { MvStoryboard } from '../generation/storyboard';
import { omitUndefined } from '../schema';
import { type MvSubtitle, normalizeSongSubtitles } from '../timeline/subtitles';
import { type MvTimelineClip, normalizeClipTimeline } from '../timeline/timeline';
import { type MvTransition, normalizeClipTransitions } from '../timeline/transitions';

/** The state of the generation step and of the editor. */
export interface MvVideoGeneration {
  timeline: MvTimelineClip[];
  transitions: MvTransition[];
  subtitles: MvSubtitle[];
  clipSettings: Record<string, MvClipSetting>;
  selectedVersionIds: SelectedVersionIds;
  versionDrafts: Record<string, MvVersionDraft>;
  lastExport?: JsonRecord;
}

export function normalizeVideoGeneration(
  value: unknown,
  storyboards: readonly MvStoryboard[],
  songDurationMs: number,
): MvVideoGeneration | undefined {
  if (!isRecord(value)) return undefined;
  const timeline = normalizeClipTimeline(value.timeline);
  return omitUndefined({
    timeline,
    transitions: normalizeClipTransitions(value.transitions, timeline),
    subtitles: normalizeSongSubtitles(value.subtitles, songDurationMs),
    clipSettings: normalizeClipSettings(value.clipSettings || value.clip_settings),
    selectedVersionIds: normalizeSelectedVersionIds(value.selectedVersionIds || value.selected_version_ids),
    versionDrafts: normalizeVersionDrafts(value.versionDrafts || value.version_drafts, storyboards),
    lastExport: optionalRecord(value.lastExport || value.last_export),
  });
}
