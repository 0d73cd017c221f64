import { useState } from 'react';
import type { VaultMusicFilter } from '../model/musicList';

export type MusicView = ReturnType<typeof useMusicView>;

/** How the user looks at the music list. The overlay holds it, so that it is still there at the next opening. */
export function useMusicView() {
  const [filter, setFilter] = useState<VaultMusicFilter>('all');
  const [expandedGroupIds, setExpandedGroupIds] = useState<string[]>([]);
  const toggleGroup = (id: string) =>
    setExpandedGroupIds((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
  return { filter, setFilter, expandedGroupIds, toggleGroup };
}
