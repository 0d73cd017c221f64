import { useState } from 'react';
import { useAuth } from '@/state/auth';

/**
 * A load scope that is new at every opening and for every user; null before the first opening and for visitors.
 * It outlasts the closing, so that lists don't empty while the overlay slides away.
 */
export function useOpeningScope(isOpen: boolean): string | null {
  const userId = useAuth().user?.id ?? null;
  const [seen, setSeen] = useState({ isOpen: false, opening: 0, userId: null as string | null });
  if (seen.isOpen !== isOpen || (isOpen && seen.userId !== userId)) {
    setSeen(isOpen ? { isOpen, opening: seen.opening + 1, userId } : { ...seen, isOpen });
  }
  return userId && seen.userId === userId ? `${userId}:${seen.opening}` : null;
}
