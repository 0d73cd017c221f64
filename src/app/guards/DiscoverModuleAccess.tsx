import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { isRecord } from '@/lib/values';
import { bffUrl } from '@/platform/urls';
import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { resolveVisibilityContext } from '@/services/config/visibilityContext';
import { LoadingScreen } from '../shell/LoadingScreen';
import { useAccess } from './useAccess';

async function mayOpenModule(moduleKey: string): Promise<boolean> {
  const token = await getOptionalAccessToken();
  if (!token) return false;
  const { surface, appVersion, appBuild } = await resolveVisibilityContext();
  const reply = await fetch(bffUrl('/api/discover/modules/access'), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
    body: JSON.stringify({
      module_key: moduleKey,
      surface,
      app_version: appVersion,
      app_build: appBuild,
    }),
  });
  if (!reply.ok) return false;
  const answer: unknown = await reply.json();
  return isRecord(answer) && answer.allowed === true;
}

interface DiscoverModuleAccessProps {
  moduleKey: string;
  children: ReactNode;
}

/** Asks the server whether the user may open a module of the discover page on this app and build. */
export function DiscoverModuleAccess({ moduleKey, children }: DiscoverModuleAccessProps) {
  const isAllowed = useAccess(moduleKey, mayOpenModule, 'DiscoverModuleAccess');
  if (isAllowed === null) return <LoadingScreen />;
  return isAllowed ? children : <Navigate to="/discover-v2" replace />;
}
