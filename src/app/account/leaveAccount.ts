import { accessTokenOf, parseStoredSession } from '@/platform/sessionShapes';
import { BACKEND_ANON_KEY } from '@/platform/settings';
import { clearStoredSession, readStoredSession } from '@/platform/storedSession';
import { backendBaseUrl } from '@/platform/urls';
import { clearAccountQueryCache } from '@/services/api/accountQueryCache';
import { clearThumbnailCacheForAccount } from '@/services/media/thumbnailCache/reset';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import { clearMvPreviewCacheForAccount } from '@/services/mv/mvPreviewCache/mvPreviewCache';

/** Other devices stay signed in. Sent in the background with `keepalive`, since the page may be gone before the answer. */
function endServerSession(token: string): void {
  fetch(`${backendBaseUrl()}/auth/v1/logout?scope=local`, {
    method: 'POST',
    keepalive: true,
    headers: {
      'Content-Type': 'application/json',
      apikey: BACKEND_ANON_KEY,
      Authorization: `Bearer ${token}`,
    },
  }).catch(() => {});
}

/**
 * Ends the session and removes what the account kept on this page. No failure prevents the sign-out. The
 * stored session is removed last, because the clean-ups identify their account by it.
 */
export async function leaveAccount(authUid: string | null): Promise<void> {
  const token = accessTokenOf(parseStoredSession(await readStoredSession().catch(() => null)));
  if (token) endServerSession(token);
  const steps: (() => unknown)[] = [
    () => authUid && clearMvPreviewCacheForAccount(authUid),
    () => authUid && clearThumbnailCacheForAccount(authUid),
    clearAccountQueryCache,
    invalidateMusicLibraryCache,
    clearStoredSession,
  ];
  for (const step of steps) {
    try {
      await step();
    } catch {
      // A failed step must not keep the next ones from running.
    }
  }
}
