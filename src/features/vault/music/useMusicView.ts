import { useState } from 'react';
import type { VaultMusicFilter } from '../model/musicList';

export type MusicView = ReturnType<typeof useMusicView>;

/**
 * The filter and other view settings of the music list. The overlay holds them, so that they are kept
 * until the next opening.
 */
export function useMusicView() {
  const [filter, setFilter] = useState<VaultMusicFilter>('all');
  const [expandedGroupIds, setExpandedGroupIds] = useState<string[]>([]);
  const toggleGroup = (id: string) =>
    setExpandedGroupIds((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
  return { filter, setFilter, expandedGroupIds, toggleGroup };
}
