import type { PlayerState } from '@/player/model/playerState';
import {
  listInteractionWorks,
  type ProfileWork,
  type WorkInteractionType,
} from '@/services/works/profileWorks';
import { setWorkInteraction } from '@/services/works/workInteractions';
import { metadataText } from './model/workFacts';

const KNOWN_MARKS_LIMIT = 100;

export const workIds = (works: readonly ProfileWork[]): string[] => works.map(({ id }) => id);

export const fetchMarkedWorkIds = async (type: WorkInteractionType): Promise<string[]> =>
  workIds(await listInteractionWorks(type, KNOWN_MARKS_LIMIT));

export const saveWorkMark = (interactionType: WorkInteractionType, { id }: ProfileWork, enabled: boolean) =>
  setWorkInteraction({ interactionType, targetType: 'profile_work', targetId: id, enabled });

export const workMusicLibraryId = (work: ProfileWork): string | undefined =>
  work.source_id || metadataText(work, 'music_library_id', 'library_id');

/** The player may identify a song by any of the work's ids. */
export function isInLikedSongs(work: ProfileWork, queues: PlayerState['queues']): boolean {
  const ids = [
    work.id,
    work.source_id,
    metadataText(work, 'library_id'),
    metadataText(work, 'music_library_id'),
  ].filter(Boolean);
  const likedTracks = queues.find(({ kind }) => kind === 'liked')?.tracks ?? [];
  return likedTracks.some(({ id, libraryId }) => ids.includes(id) || ids.includes(libraryId));
}
