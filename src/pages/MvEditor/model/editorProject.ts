/*
 * Turns a stored project and branch, whose fields may be missing, malformed or named in two
 * styles, into the one `MvEditorProject` shape that the editor works with.
 * `normalizeEditorProject` picks the draft, reads its storyboards, derives the song's length from
 * them if none is stored, and then normalizes the montage against that length. `lyricCuesOf` later
 * makes cues from the resulting lyrics and length.
 */
import { asList, asRecord, asText, isRecord, type JsonRecord } from '@/lib/values';
import type { MvAspectRatio } from '@/services/mv/model/aspectRatios';
import { normalizeSelectedVersionIds, type SelectedVersionIds } from '@/services/mv/model/clips/versions';
import { optionalNumber, toFiniteNumber, toText, toTrimmedString } from '@/services/mv/model/fields';
import {
  lyricsToSubtitles,
  type MvSubtitle,
  normalizeSubtitles,
} from '@/services/mv/model/timeline/subtitles';
import { type MvTimelineClip, normalizeClipTimeline } from '@/services/mv/model/timeline/timeline';
import { type MvTransition, normalizeClipTransitions } from '@/services/mv/model/timeline/transitions';

/** Older drafts stored the song's length in seconds under the same name. Larger values are milliseconds. */
const LONGEST_LENGTH_IN_SECONDS = 1000;

export interface EditorStoryboard {
  id: string;
  /**
   * At least 1, so a shot number of 0 means that a clip's storyboard wasn't found.
   */
  sequence: number;
  start_second: number;
  end_second: number;
  image_url: string;
  thumb_url: string;
}

/** One branch of a project, as it was when the editor opened. */
export interface MvEditorProject {
  id: string;
  branchId: string;
  name: string;
  ratio: MvAspectRatio;
  /** Whole seconds, at least 1. */
  durationSeconds: number;
  audioUrl: string;
  audioTitle: string;
  storyboards: EditorStoryboard[];
  timeline: MvTimelineClip[];
  transitions: MvTransition[];
  subtitles: MvSubtitle[];
  selectedVersionIds: SelectedVersionIds;
  lyricsText: string;
  /** When the stored draft was last saved. */
  draftUpdatedAt: string;
}

/**
 * Milliseconds win over seconds, but only as a pair: if one is missing or the end lies before the
 * start, both are ignored. With a start of 2000 ms, an end of 1500 ms and an `end_second` of 61.2,
 * the shot ends at 61.2.
 */
function storyboardSpan(stored: JsonRecord) {
  const startMs = optionalNumber(stored.start_ms ?? stored.startMs);
  const endMs = optionalNumber(stored.end_ms ?? stored.endMs);
  if (startMs !== undefined && endMs !== undefined && endMs >= startMs) {
    return { start_second: startMs / 1000, end_second: endMs / 1000 };
  }
  return {
    start_second: toFiniteNumber(stored.start_second ?? stored.startSecond),
    end_second: toFiniteNumber(stored.end_second ?? stored.endSecond),
  };
}

const readStoryboard = (stored: JsonRecord): EditorStoryboard => ({
  id: toTrimmedString(stored.id),
  sequence: Math.max(1, toFiniteNumber(stored.sequence)),
  ...storyboardSpan(stored),
  image_url: asText(stored.image_url),
  thumb_url: asText(stored.thumb_url),
});

/**
 * The first name that holds a value decides, even if that value is 0; the length then comes from
 * the end of the last shot.
 */
function songSeconds(draft: JsonRecord, song: JsonRecord, storyboards: EditorStoryboard[]): number {
  const length = toFiniteNumber(
    draft.songDurationMs ?? draft.song_duration_ms ?? song.durationMs ?? song.duration_ms,
  );
  const seconds = Math.round(length > LONGEST_LENGTH_IN_SECONDS ? length / 1000 : length);
  // The leading 0 matters for a draft without storyboards, where `Math.max` would otherwise return
  // -Infinity.
  const lastShotEnd = Math.max(0, ...storyboards.map((shot) => shot.end_second));
  // The end of the last shot is rounded up so that the song covers it completely: 61.2 becomes 62.
  return Math.max(1, seconds || Math.ceil(lastShotEnd));
}

export const activeBranchIdOf = (project: JsonRecord): string =>
  toText(project.activeBranchId || project.active_branch_id);

/**
 * Returns null only if `project` isn't a record. Other gaps are filled, so callers that need an id
 * have to check for it.
 */
export function normalizeEditorProject(project: unknown, storedBranch: unknown): MvEditorProject | null {
  if (!isRecord(project)) return null;
  const branch = asRecord(storedBranch);
  // The branch's draft replaces the one in the project's metadata as a whole; the two are never
  // merged. If neither is a record, the project opens with an empty draft.
  const draft = [branch.workflowDraft, asRecord(project.metadata).workflowDraft].find(isRecord) ?? {};
  const song = asRecord(draft.song);
  const saved = asRecord(draft.videoGeneration);
  // Storyboards without an id are dropped, since clips refer to their shot by that id.
  const storyboards = asList(draft.storyboards)
    .filter(isRecord)
    .map(readStoryboard)
    .filter(({ id }) => id);
  const durationSeconds = songSeconds(draft, song, storyboards);
  // Needed before the result is built, because the transitions are normalized against these clips.
  const timeline = normalizeClipTimeline(saved.timeline);

  return {
    id: toText(project.id),
    branchId: toText(branch.id) || activeBranchIdOf(project),
    name: toText(project.name),
    ratio: project.ratio === '9:16' || draft.aspectRatio === '9:16' ? '9:16' : '16:9',
    durationSeconds,
    audioUrl: toText(song.audioUrl || song.audio_url),
    audioTitle: toText(song.title || project.songTitle || project.song_title),
    storyboards,
    timeline,
    transitions: normalizeClipTransitions(saved.transitions, timeline),
    subtitles: normalizeSubtitles(saved.subtitles, durationSeconds),
    selectedVersionIds: normalizeSelectedVersionIds(saved.selectedVersionIds || saved.selected_version_ids),
    lyricsText: toText(draft.songLyrics || draft.song_lyrics),
    draftUpdatedAt: toText(draft.updatedAt),
  };
}

/** The lyrics as subtitle cues. Empty for lyrics without timestamps. */
export const lyricCuesOf = ({ lyricsText, durationSeconds }: MvEditorProject): MvSubtitle[] =>
  lyricsToSubtitles(lyricsText, durationSeconds);
