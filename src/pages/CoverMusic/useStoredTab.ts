/*
 * Remembers the open tab, in state for this visit and in storage for signed-in users.
 */
import { useState } from 'react';
import { readText, writeText } from '@/lib/storage/storedRecord';

export const TABS = ['cover', 'region', 'track'] as const;
type Tab = (typeof TABS)[number];

export function useStoredTab(userId: string): [Tab, (tab: Tab) => void] {
  const key = `vesaro_cover_music_tab_${userId}`;
  const [chosen, setChosen] = useState<Tab>();

  function choose(tab: Tab): void {
    setChosen(tab);
    if (userId) writeText(key, tab);
  }

  // A click wins over the stored tab, and an unknown stored value falls back to 'cover'.
  return [chosen ?? TABS.find((tab) => tab === readText(key)) ?? 'cover', choose];
}
