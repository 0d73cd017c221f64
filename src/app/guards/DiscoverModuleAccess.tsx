import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { apiRequest } from '@/services/api/apiRequest';
import { strictReplyBody } from '@/services/api/replies';
import { resolveVisibilityContext } from '@/services/config/visibilityContext';
import { LoadingScreen } from '../shell/LoadingScreen';
import { useAccess } from './useAccess';

async function mayOpenModule(moduleKey: string): Promise<boolean> {
  const token = await getOptionalAccessToken();
  if (!token) return false;
  const { surface, appVersion, appBuild } = await resolveVisibilityContext();
  const json = { module_key: moduleKey, surface, app_version: appVersion, app_build: appBuild };
  const reply = await apiRequest('/api/discover/modules/access', { json }, { token });
  if (!reply.ok) return false;
  return (await strictReplyBody(reply)).allowed === true;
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
