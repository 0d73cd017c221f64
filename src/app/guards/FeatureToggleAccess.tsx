import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { fetchRemoteFeatureToggles } from '@/services/config/featureToggles/resolution';
import { type FeatureToggleKey, isFeatureStrictlyEnabled } from '@/services/config/featureToggles/rules';
import { LoadingScreen } from '../shell/LoadingScreen';
import { useAccess } from './useAccess';

const isSwitchedOn = async (moduleKey: FeatureToggleKey): Promise<boolean> =>
  isFeatureStrictlyEnabled(await fetchRemoteFeatureToggles(), moduleKey);

interface FeatureToggleAccessProps {
  moduleKey: FeatureToggleKey;
  redirectTo?: string;
  children: ReactNode;
}

/** Lets through only while the operators have the page's toggle switched on. */
export function FeatureToggleAccess({
  moduleKey,
  redirectTo = '/discover-v2',
  children,
}: FeatureToggleAccessProps) {
  const isAllowed = useAccess(moduleKey, isSwitchedOn, 'FeatureToggleAccess');
  if (isAllowed === null) return <LoadingScreen />;
  return isAllowed ? children : <Navigate to={redirectTo} replace />;
}
