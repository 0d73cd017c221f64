import { useMemo, useState } from 'react';
import { useMusicPlayerControls } from '@/state/playerControls';
import type { Track } from '../../model/track';

export interface SongLikeProps {
  /** The ids of the songs that are liked. By default, they come from the player's liked queue. */
  likedIds?: ReadonlySet<string>;
  /** Called with the state before the press. Resolves to true on success. */
  onToggleLike?: (musicId: string, liked: boolean) => Promise<boolean>;
}

export function useSongLikes({ likedIds, onToggleLike }: SongLikeProps) {
  const { queues, toggleTrackLike } = useMusicPlayerControls();
  const likedTracks = queues.find(({ kind }) => kind === 'liked')?.tracks;
  const playerIds = useMemo(
    () => new Set(likedTracks?.flatMap(({ id, libraryId }) => [id, libraryId ?? id])),
    [likedTracks],
  );

  // The caller's set, with the changes made here since it was passed in.
  const [own, setOwn] = useState({ base: likedIds, ids: likedIds });
  if (own.base !== likedIds) setOwn({ base: likedIds, ids: likedIds });
  const shownIds = own.ids ?? playerIds;

  function mark(id: string, liked: boolean): void {
    setOwn((current) => {
      if (!current.ids) return current;
      const ids = new Set(current.ids);
      if (liked) ids.add(id);
      else ids.delete(id);
      return { ...current, ids };
    });
  }

  const save = async (track: Track, wasLiked: boolean): Promise<boolean> =>
    onToggleLike ? onToggleLike(track.id, wasLiked) : (await toggleTrackLike(track, !wasLiked)) !== 'error';

  return {
    likedIds: shownIds,

    /** Resolves to whether the change was saved. */
    async toggleLike(track: Track): Promise<boolean> {
      const wasLiked = shownIds.has(track.id);
      mark(track.id, !wasLiked);
      const saved = await save(track, wasLiked).catch(() => false);
      if (!saved) mark(track.id, wasLiked);
      return saved;
    },
  };
}
