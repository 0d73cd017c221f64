import { useEffect } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import type { ProfileWork } from '@/services/works/profileWorks';
import { onSongLike, type SongLike } from '@/services/works/workInteractions';
import { workMusicLibraryId } from './markedWorks';

/** Calls `onLike` when a song among these works gets a like anywhere, such as in the player over the page. */
export function useSongLikeEvents(
  works: readonly ProfileWork[],
  onLike: (work: ProfileWork, like: SongLike) => void,
): void {
  const handOn = useLatest((like: SongLike) => {
    for (const work of works) {
      if (work.work_type === 'music' && workMusicLibraryId(work) === like.libraryId) onLike(work, like);
    }
  });
  useEffect(() => onSongLike((like) => handOn.current(like)), [handOn]);
}
