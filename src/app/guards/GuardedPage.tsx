import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { failureOf } from '@/services/api/failures';
import { GuardScreen } from './GuardScreen';

interface GuardedPageProps<Key extends string> {
  accessKey: Key;
  check: (key: Key) => Promise<boolean>;
  /** Used in log messages. */
  guardName: string;
  redirectTo?: string;
  children: ReactNode;
}

/**
 * Checks whether the key's page may be opened, on mount and for each new key. The page opens only after a
 * definite yes, and only a definite no redirects; a failed check can be repeated.
 */
export function GuardedPage<Key extends string>({
  accessKey,
  check,
  guardName,
  redirectTo = '/discover-v2',
  children,
}: GuardedPageProps<Key>) {
  const access = useLatestLoad(accessKey, () =>
    check(accessKey).catch((error: unknown) => {
      console.error(`[${guardName}] check failed:`, error);
      if (failureOf(error).kind === 'refused') return false;
      throw error;
    }),
  );
  if (access.data === undefined) return <GuardScreen onRetry={access.error ? access.reload : undefined} />;
  return access.data ? children : <Navigate to={redirectTo} replace />;
}
