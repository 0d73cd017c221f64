import type { ReactNode } from 'react';
import { type FeatureToggleKey, isFeatureStrictlyEnabled } from '@/services/config/featureToggles/rules';
import { fetchFeatureTogglesFromApi } from '@/services/config/featureToggles/sources';
import { resolveVisibilityContext } from '@/services/config/visibilityContext';
import { GuardedPage } from './GuardedPage';

async function isSwitchedOn(moduleKey: FeatureToggleKey): Promise<boolean> {
  const toggles = await fetchFeatureTogglesFromApi(await resolveVisibilityContext());
  if (!toggles) throw new TypeError('The feature toggles are unavailable.');
  return isFeatureStrictlyEnabled(toggles, moduleKey);
}

interface FeatureToggleAccessProps {
  moduleKey: FeatureToggleKey;
  redirectTo?: string;
  children: ReactNode;
}

/** Opens the page only while its feature toggle is switched on. */
export const FeatureToggleAccess = ({ moduleKey, redirectTo, children }: FeatureToggleAccessProps) => (
  <GuardedPage
    accessKey={moduleKey}
    check={isSwitchedOn}
    guardName="FeatureToggleAccess"
    redirectTo={redirectTo}
  >
    {children}
  </GuardedPage>
);
