/*
 * Tracks which feed works are liked or collected, and saves the changes. Songs take their own
 * path: their liked state is read from the player's queues and changed through the player, while
 * other likes and the collections live in optimistic sets. Counts from both paths go back to the
 * caller through onLikeCount.
 */
import { useRef } from 'react';
import { isInLikedSongs, saveSongLike, saveWorkMark } from '@/features/works/markedWorks';
import type { WorkAuthor } from '@/features/works/profileWorkToTrack';
import { useMarkedWorks } from '@/features/works/useMarkedWorks';
import { useSongLikeEvents } from '@/features/works/useSongLikeEvents';
import { useOptimisticSet } from '@/lib/react/useOptimisticSet';
import type { ProfileWork } from '@/services/works/profileWorks';
import { useMusicPlayerControls } from '@/state/playerControls';

const logFailure = (action: string) => (detail: unknown) =>
  console.error(`[CreativeInspiration] Failed to ${action}:`, detail);

interface FeedMarksOptions {
  works: readonly ProfileWork[];
  getAuthor: (work: ProfileWork) => WorkAuthor;
  onLikeCount: (workId: string, count: number) => void;
}

/** The likes and collections on the feed's cards. A song's heart follows the player's liked list. */
export function useFeedMarks({ works, getAuthor, onLikeCount }: FeedMarksOptions) {
  const { queues, toggleTrackLike } = useMusicPlayerControls();
  const likes = useOptimisticSet();
  const collections = useOptimisticSet();
  // A ref rather than state, because a second click must see the id before the next render, and
  // nothing is drawn from it.
  const songsInFlight = useRef(new Set<string>());

  useMarkedWorks(works, { likes, collections });

  useSongLikeEvents(works, (work, { count }) => onLikeCount(work.id, count));

  const isWorkLiked = (work: ProfileWork) =>
    work.work_type === 'music' ? isInLikedSongs(work, queues) : likes.marked.has(work.id);

  async function toggleSongLike(work: ProfileWork): Promise<void> {
    // The wanted state is the opposite of the current one, read before the save starts. An
    // undefined count leaves the shown number alone, while 0 is passed on.
    const count = await saveSongLike(toggleTrackLike, work, getAuthor(work), !isWorkLiked(work));
    if (count !== undefined) onLikeCount(work.id, count);
  }

  function toggleInspirationLike(work: ProfileWork): void {
    if (work.work_type !== 'music') {
      // Hands the active flag from the reply, not the requested value, back to the set.
      const save = async (liked: boolean) => {
        const { active, interactionCount } = await saveWorkMark('like', work, liked);
        onLikeCount(work.id, interactionCount);
        return active;
      };
      void likes.toggle(work.id, save, logFailure('toggle work like'));
    } else if (!songsInFlight.current.has(work.id)) {
      // The id is claimed before the save and freed after success or failure. Clicks on the same
      // song in between are dropped, while other songs can proceed.
      songsInFlight.current.add(work.id);
      void toggleSongLike(work)
        .catch(logFailure('toggle liked work'))
        .finally(() => songsInFlight.current.delete(work.id));
    }
  }

  function onToggleCollect(work: ProfileWork): void {
    const save = async (collected: boolean) => (await saveWorkMark('collect', work, collected)).active;
    void collections.toggle(work.id, save, logFailure('toggle playlist collection'));
  }

  return {
    isWorkLiked,
    onToggleLike: toggleInspirationLike,
    isWorkCollected: ({ id }: ProfileWork) => collections.marked.has(id),
    onToggleCollect,
    setCollected: collections.mark,
  };
}
