import type { ReactNode } from 'react';
import { apiJson } from '@/services/api/apiRequest';
import { resolveVisibilityContext } from '@/services/config/visibilityContext';
import { GuardedPage } from './GuardedPage';

const ANSWER_LIMIT_MS = 15_000;

async function mayOpenModule(moduleKey: string): Promise<boolean> {
  const { surface, appVersion, appBuild } = await resolveVisibilityContext();
  const json = { module_key: moduleKey, surface, app_version: appVersion, app_build: appBuild };
  const policy = { strict: true, timeoutMs: ANSWER_LIMIT_MS };
  return (await apiJson('/api/discover/modules/access', { json }, policy)).allowed === true;
}

interface DiscoverModuleAccessProps {
  moduleKey: string;
  children: ReactNode;
}

/** Asks the server whether the user may open this module of the discover page, in this build of the app. */
export const DiscoverModuleAccess = ({ moduleKey, children }: DiscoverModuleAccessProps) => (
  <GuardedPage accessKey={moduleKey} check={mayOpenModule} guardName="DiscoverModuleAccess">
    {children}
  </GuardedPage>
);
