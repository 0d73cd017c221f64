import { mapWithConcurrency } from '@/lib/async/mapWithConcurrency';
import type { PlayerCommands, PlayerState } from '@/player/model/playerState';
import { setMusicLibraryLike } from '@/services/music/musicLibrary';
import {
  listInteractionWorks,
  type ProfileWork,
  type WorkInteractionType,
  type WorkType,
} from '@/services/works/profileWorks';
import { isWorkMarked, setWorkInteraction } from '@/services/works/workInteractions';
import { metadataText } from './model/workFacts';
import { profileWorkToTrack, type WorkAuthor } from './profileWorkToTrack';

/** The marks that come with one request. */
const NEWEST_MARKS = 60;
const REQUESTS_AT_ONCE = 4;
const MARKED_TYPES: Record<WorkInteractionType, WorkType[]> = {
  like: ['music', 'image'],
  collect: ['playlist'],
};

export const workIds = (works: readonly ProfileWork[]): string[] => works.map(({ id }) => id);

/** The works that the user has liked or collected last, and those of the given ones that were marked earlier. */
export async function fetchMarkedWorkIds(
  type: WorkInteractionType,
  works: readonly ProfileWork[],
): Promise<string[]> {
  const newest = workIds(await listInteractionWorks(type, NEWEST_MARKS));
  if (newest.length < NEWEST_MARKS) return newest;
  const others = works.filter(
    ({ id, work_type }) => MARKED_TYPES[type].includes(work_type) && !newest.includes(id),
  );
  const answers = await mapWithConcurrency(others, REQUESTS_AT_ONCE, ({ id }) => isWorkMarked(type, id));
  const isMarked = (_: ProfileWork, index: number) => {
    const answer = answers[index]!;
    return answer.status === 'fulfilled' && answer.value;
  };
  return [...newest, ...workIds(others.filter(isMarked))];
}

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

/**
 * Changes the like of a work's song in the player's liked songs and in the library: both, or neither. Resolves to the
 * library's new like count, if the song is in the library.
 */
export async function saveSongLike(
  toggleTrackLike: PlayerCommands['toggleTrackLike'],
  work: ProfileWork,
  author: WorkAuthor,
  isLiked: boolean,
): Promise<number | undefined> {
  const track = profileWorkToTrack(work, author);
  if (!track) throw new Error('音乐作品缺少可播放资源');
  // The wanted state is passed along, because the player may not have loaded its liked songs yet.
  if ((await toggleTrackLike(track, isLiked)) === 'error') throw new Error('音乐喜欢状态更新失败');

  const libraryId = workMusicLibraryId(work);
  if (!libraryId) return undefined;
  const { like_count: count } = await setMusicLibraryLike(libraryId, isLiked).catch(async (error) => {
    await toggleTrackLike(track, !isLiked);
    throw error;
  });
  return count;
}
