/*
 * Collects the songs or clips that a storyboard can take as reference media, and stores the
 * excerpt chosen from one of them. Vault records and the project's own song are turned into the
 * same candidate shape, so the rest of the code can treat them alike. The chosen candidate comes
 * back inside a selection, and its source type and id then tell the server which medium the trim
 * applies to.
 */
import { asRecord, type JsonRecord } from '@/lib/values';
import {
  nonNegativeInt,
  recordList,
  toFiniteNumber,
  toText,
  toTrimmedString,
} from '@/services/mv/model/fields';
import type { MvMediaType } from '@/services/mv/model/generation/referenceAssets';
import { resolveSongDurationMs } from '@/services/mv/model/song/duration';
import { type MvSong, musicItemAudioUrl } from '@/services/mv/model/song/song';
import { mvRequest } from '@/services/mv/mvRequest';
import { VIDEO_GENERATION_PATH } from '@/services/mv/videoGeneration';
import { mvText } from '../store/texts';
import type { Workspace } from '../store/workspace';
import {
  allowedSeconds,
  type MvReferenceMediaCandidate as Candidate,
  type ExcerptUse,
  isTrimValid,
  type ReferenceMediaSelection,
} from './excerpts';
import { closeMaterialPicker, updateStoryboardMaterial } from './materialRequests';

const MUSIC_LIST_PATH = '/api/role/music/list?page=1&page_size=200';

function candidateOf(item: JsonRecord, sourceType: Candidate['sourceType']): Candidate {
  const metadata = asRecord(item.metadata);
  const isSong = sourceType === 'music_vault';
  // Counts when the record has no duration_ms: a duration_seconds of 12.5 gives 12500 ms below.
  // Because of ||, a zero is treated like a missing value in both places.
  const seconds = toFiniteNumber(metadata.duration_seconds || metadata.duration);
  return {
    id: toText(item.id),
    sourceType,
    title: toTrimmedString(item.title) || mvText('video_reference_media_untitled'),
    url: isSong ? musicItemAudioUrl(metadata) : toTrimmedString(metadata.video_url),
    posterUrl: isSong
      ? ''
      : toTrimmedString(metadata.poster_url || metadata.video_poster_url || item.image_url),
    durationMs: nonNegativeInt(metadata.duration_ms || seconds * 1000),
  };
}

async function listCandidates(path: string, sourceType: Candidate['sourceType']): Promise<Candidate[]> {
  const { items } = await mvRequest(path, {}, { ok: 'ignored' });
  // A record without an id can't be referred to later, and one without a url can't be played, so
  // both are left out.
  return recordList(items)
    .map((item) => candidateOf(item, sourceType))
    .filter(({ id, url }) => id && url);
}

const projectSongCandidate = (song: MvSong): Candidate => ({
  id: song.id || 'project-song',
  sourceType: 'project_song',
  title: song.title || mvText('video_project_song'),
  url: song.audioUrl,
  posterUrl: '',
  durationMs: resolveSongDurationMs(song),
});

export async function loadReferenceMediaCandidates(
  mediaType: MvMediaType,
  song: MvSong | null,
): Promise<Candidate[]> {
  if (mediaType === 'audio') {
    // The project's song comes first, and is left out as long as it has no audio.
    const own = song?.audioUrl ? [projectSongCandidate(song)] : [];
    return [...own, ...(await listCandidates(MUSIC_LIST_PATH, 'music_vault'))];
  }
  // Both lists load at once, but materials stay ahead of works whichever answers first. If one
  // request fails, the whole load fails.
  const lists = await Promise.all([
    listCandidates(`${VIDEO_GENERATION_PATH}/vault?category=mv_materials`, 'mv_material'),
    listCandidates(`${VIDEO_GENERATION_PATH}/vault?category=mv_works`, 'mv_work'),
  ]);
  return lists.flat();
}

export async function confirmReferenceMedia(
  workspace: Workspace,
  use: ExcerptUse,
  selection: ReferenceMediaSelection,
): Promise<void> {
  // The picker stays open after this error, so the same selection can be corrected.
  if (!isTrimValid(use, selection)) {
    workspace.set({ storyboardError: mvText('video_reference_media_trim_invalid', allowedSeconds(use)) });
    return;
  }
  const { candidate, trimStartMs, trimEndMs, purpose } = selection;
  // Closed before the await, so the picker doesn't wait for the server.
  closeMaterialPicker(workspace);
  await updateStoryboardMaterial(
    workspace,
    { storyboardId: use.storyboard.id, target: `reference_${use.mediaType}` },
    {
      action: 'set',
      source_type: candidate.sourceType,
      source_id: candidate.id,
      title: candidate.title,
      trim_start_ms: trimStartMs,
      trim_end_ms: trimEndMs,
      model: use.setting.model,
      purpose,
    },
  );
}
