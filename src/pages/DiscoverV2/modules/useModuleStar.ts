import { useReducer } from 'react';
import { readText, writeText } from '@/lib/storage/storedRecord';

/** Stars never leave the device: every profile that signs in on it adds to the same count. */
export function useModuleStar(moduleId: string, profileId: string | undefined) {
  const [, reread] = useReducer((reads: number) => reads + 1, 0);
  const countKey = `discover_star_count_${moduleId}`;
  const starredKey = `discover_starred_${moduleId}_${profileId}`;
  const count = Number.parseInt(readText(countKey) ?? '', 10) || 0;
  const isStarred = profileId !== undefined && readText(starredKey) === '1';

  function star(): void {
    if (!profileId || isStarred) return;
    writeText(countKey, String(count + 1));
    writeText(starredKey, '1');
    reread();
  }

  return { count, isStarred, star };
}
