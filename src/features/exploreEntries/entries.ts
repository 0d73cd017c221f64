import {
  type FeatureToggle,
  type FeatureToggleKey,
  isFeatureEnabled,
  isFeatureStrictlyEnabled,
} from '@/services/config/featureToggles/rules';

export interface ExploreEntry {
  variant: 'love' | 'quantum' | 'stardust' | 'lotus';
  /** The prefix of the keys of its title, subtitle and accessible name. */
  textPrefix: 'loveResonance' | 'quantumBond' | 'stardustForce' | 'lotusBloom';
  to: string;
  toggleKey: FeatureToggleKey;
  /** The toggle that guards the target page. */
  requiredToggleKey?: FeatureToggleKey;
}

const EXPLORE_ENTRIES: ExploreEntry[] = [
  {
    variant: 'love',
    textPrefix: 'loveResonance',
    to: '/match?entry=love-resonance',
    toggleKey: 'app_explore_love_resonance',
  },
  {
    variant: 'quantum',
    textPrefix: 'quantumBond',
    to: '/ai-mv-video',
    toggleKey: 'app_explore_quantum_bond',
    requiredToggleKey: 'app_feature_04',
  },
  {
    variant: 'stardust',
    textPrefix: 'stardustForce',
    to: '/style-image',
    toggleKey: 'app_explore_stardust_force',
  },
  { variant: 'lotus', textPrefix: 'lotusBloom', to: '/music-mv', toggleKey: 'app_explore_lotus_bloom' },
];

/**
 * `resolved` may contain fallback values. An entry to a guarded page shows only if the server itself has
 * switched that page on.
 */
export const visibleEntries = (resolved: FeatureToggle[], remote: FeatureToggle[]): ExploreEntry[] =>
  EXPLORE_ENTRIES.filter(
    ({ toggleKey, requiredToggleKey }) =>
      isFeatureEnabled(resolved, toggleKey) &&
      (!requiredToggleKey || isFeatureStrictlyEnabled(remote, requiredToggleKey)),
  );
