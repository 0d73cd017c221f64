import { useEffect } from 'react';
import { succeeds } from '@/lib/async/succeeds';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { clearPendingMbtiResult, loadPendingMbtiResult } from '@/services/insight/mbtiResult';
import { useAuth } from '@/state/auth';

/** Writes a result that waits on the device to the profile, and reloads the profile after a fresh test. */
export function useMbtiSync(mbtiUpdatedAt: number | undefined): void {
  const { user, updateProfile } = useAuth();
  const userId = user?.id;
  const writes = useLatestOnly(userId);

  useEffect(() => {
    const pending = userId && loadPendingMbtiResult();
    if (!pending) return;
    const isCurrent = writes.begin();
    void succeeds(updateProfile(pending)).then((isSaved) => {
      if (isSaved && isCurrent()) clearPendingMbtiResult();
    });
  }, [userId, updateProfile, writes]);

  useEffect(() => {
    if (mbtiUpdatedAt) void succeeds(updateProfile({}));
  }, [mbtiUpdatedAt, updateProfile]);
}
