import { useEffect, useState } from 'react';
import { succeeds } from '@/lib/async/succeeds';
import { onWake } from '@/lib/dom/wakeEvents';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import {
  clearPendingMbtiResult,
  loadPendingMbtiResult,
  olderMbtiResult,
} from '@/services/insight/mbtiResult';
import { ProfileChangedError, useAuth } from '@/state/auth';

/**
 * Writes a result that is only on the device to the profile, and repeats that when the device is online
 * again, unless another device has saved a newer one. Returns whether one is still waiting.
 */
export function useMbtiSync(): boolean {
  const [isWaiting, setWaiting] = useState(false);
  const { user, updateProfile, reloadProfile } = useAuth();
  const userId = user?.id;
  const writes = useLatestOnly(userId);

  useEffect(() => {
    function save(): void {
      const pending = userId ? loadPendingMbtiResult() : null;
      setWaiting(pending !== null);
      if (!pending) return;
      const isCurrent = writes.begin();
      const saved = updateProfile(pending, olderMbtiResult(pending)).catch((error) => {
        if (!(error instanceof ProfileChangedError)) throw error;
        // The newer result of another device stays.
        return reloadProfile();
      });
      void succeeds(saved).then((isSaved) => {
        if (!isSaved || !isCurrent()) return;
        clearPendingMbtiResult(pending);
        setWaiting(false);
      });
    }
    save();
    return onWake(['online', 'visible'], save);
  }, [userId, updateProfile, reloadProfile, writes]);

  return isWaiting;
}
