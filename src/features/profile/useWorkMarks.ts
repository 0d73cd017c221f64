/*
 * Tracks which of a profile's works the viewer has liked or collected, and saves each toggle.
 * Music likes go through the player, other likes and collections through `saveWorkMark`. The marks
 * live in two optimistic sets, while the like counts live in the caller's works and are changed
 * through `updateWorks`. Song like events update both, so a like made elsewhere shows up here too.
 */
import { isInLikedSongs, saveSongLike, saveWorkMark } from '@/features/works/markedWorks';
import type { WorkAuthor } from '@/features/works/profileWorkToTrack';
import { useMarkedWorks } from '@/features/works/useMarkedWorks';
import { useSongLikeEvents } from '@/features/works/useSongLikeEvents';
import { useOptimisticSet } from '@/lib/react/useOptimisticSet';
import type { ProfileWork, WorkInteractionType } from '@/services/works/profileWorks';
import { useMusicPlayerControls } from '@/state/playerControls';

interface WorkMarksOptions {
  works: readonly ProfileWork[];
  getAuthor(work: ProfileWork): WorkAuthor;
  /**
   * Takes a function instead of a new list, so that a save that ends late can change the works as
   * they are then.
   */
  updateWorks(update: (works: ProfileWork[]) => ProfileWork[]): void;
  /** Called after the like or collection was reverted. */
  onFailure(type: WorkInteractionType, error: unknown): void;
}

/**
 * The count is kept on the work and in its metadata, and for music under a third name as well.
 * They have to change together, or readers of different fields would show different numbers. For
 * other works the last spread adds nothing.
 */
function withLikeCount(work: ProfileWork, count: number): ProfileWork {
  const musicCount = work.work_type === 'music' && { music_like_count: count };
  return { ...work, like_count: count, metadata: { ...work.metadata, like_count: count, ...musicCount } };
}

/** The viewer's likes and collections among a profile's works. */
export function useWorkMarks({ works, getAuthor, updateWorks, onFailure }: WorkMarksOptions) {
  const { queues, toggleTrackLike } = useMusicPlayerControls();
  const likes = useOptimisticSet();
  const collections = useOptimisticSet();
  useMarkedWorks(works, { likes, collections });

  // A song counts as liked if either the local marks or the player's liked songs say so.
  const isWorkLiked = (work: ProfileWork) =>
    likes.marked.has(work.id) || (work.work_type === 'music' && isInLikedSongs(work, queues));

  const showLikeCount = ({ id }: ProfileWork, count: number) =>
    updateWorks((works) => works.map((work) => (work.id === id ? withLikeCount(work, count) : work)));

  useSongLikeEvents(works, (work, { isLiked, count }) => {
    likes.mark(work.id, isLiked);
    showLikeCount(work, count);
  });

  // Saving a song's like yields at most a count, so the requested state is returned as the result.
  // Without a count, the shown one stays.
  async function saveMusicLike(work: ProfileWork, isLiked: boolean): Promise<boolean> {
    const count = await saveSongLike(toggleTrackLike, work, getAuthor(work), isLiked);
    if (count !== undefined) showLikeCount(work, count);
    return isLiked;
  }

  // Returns the state from the reply, which may differ from the requested one.
  async function saveImageLike(work: ProfileWork, isLiked: boolean): Promise<boolean> {
    const { active, interactionCount } = await saveWorkMark('like', work, isLiked);
    showLikeCount(work, interactionCount);
    return active;
  }

  // A song may be liked in the player's queues but missing from `likes`. Toggling it without the
  // mark would like it again instead of removing the like.
  function toggleWorkLike(work: ProfileWork): void {
    // The toggle has to start from the shown state, which may come from the player's liked songs.
    likes.mark(work.id, isWorkLiked(work));
    const save = work.work_type === 'music' ? saveMusicLike : saveImageLike;
    void likes.toggle(
      work.id,
      (isLiked) => save(work, isLiked),
      (error) => onFailure('like', error),
    );
  }

  function togglePlaylistCollect(work: ProfileWork): void {
    // Just the state is taken from the reply, since no collection count is updated here.
    const save = async (isCollected: boolean) => (await saveWorkMark('collect', work, isCollected)).active;
    void collections.toggle(work.id, save, (error) => onFailure('collect', error));
  }

  return {
    likes,
    collections,
    gridProps: {
      showMusicLike: true,
      showWorkLike: true,
      showPlaylistCollect: true,
      isWorkLiked,
      isWorkCollected: ({ id }: ProfileWork) => collections.marked.has(id),
      onToggleLike: toggleWorkLike,
      onToggleCollect: togglePlaylistCollect,
    },
  };
}
