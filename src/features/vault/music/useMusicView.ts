import { useVisitState } from '@/state/visitState';
import type { VaultMusicFilter } from '../model/musicList';

export type MusicView = ReturnType<typeof useMusicView>;

/**
 * The filter and other view settings of the music list. The overlay holds them, so that they are kept
 * until the next opening.
 */
export function useMusicView() {
  const [filter, setFilter] = useVisitState<VaultMusicFilter>('vault-music-filter', () => 'all');
  const [expandedGroupIds, setExpandedGroupIds] = useVisitState<string[]>('vault-stem-groups', () => []);
  /** Changed in place, because nothing is rendered from it until the next visit. */
  const [songs] = useVisitState('vault-songs', () => ({ shownCount: 0 }));
  const toggleGroup = (id: string) =>
    setExpandedGroupIds((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
  return {
    filter,
    setFilter(next: VaultMusicFilter) {
      songs.shownCount = 0;
      setFilter(next);
    },
    expandedGroupIds,
    toggleGroup,
    songs,
  };
}
