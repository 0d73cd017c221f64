import type { AccountProfile } from '@/state/auth';

export interface DiscoverModuleDefinition {
  /** The prefix of the text keys of its title, subtitle words and description. */
  textPrefix: string;
  /**
   * Where a tap leads. With `isStored` the profile has been read, so a missing field is really missing. The
   * MV module has no path: a feature toggle decides at the tap.
   */
  path?: (profile: AccountProfile | null, isStored: boolean) => string;
  dividerGlyph?: string;
}

const hasMbtiResult = (profile: AccountProfile | null): boolean =>
  Boolean(profile?.mbti_type) &&
  Array.isArray(profile?.mbti_dimensions) &&
  profile.mbti_dimensions.length > 0;

export const MODULE_DEFINITIONS = {
  m1: { textPrefix: 'memo', path: () => '/memo', dividerGlyph: 'i · ii' },
  m2: {
    textPrefix: 'personality',
    path: (profile, isStored) => (isStored && !hasMbtiResult(profile) ? '/mbti-test' : '/mbti-result'),
  },
  m3: { textPrefix: 'simulator', path: () => '/simulator' },
  m4: {
    textPrefix: 'bazi',
    path: (profile, isStored) => (isStored && !profile?.bazi_data ? '/profile?from=edit' : '/bazi-detail'),
  },
  m5: { textPrefix: 'music', path: () => '/music-studio' },
  m6: { textPrefix: 'beatcatcher', path: () => '/beat-catcher' },
  m7: { textPrefix: 'develop', path: () => '/develop-image' },
  m8: { textPrefix: 'mv' },
  m9: { textPrefix: 'desktop_pet', path: () => '/desktop-pet' },
} as const satisfies Record<string, DiscoverModuleDefinition>;

export type ModuleKey = keyof typeof MODULE_DEFINITIONS;

export const isModuleKey = (key: string): key is ModuleKey => Object.hasOwn(MODULE_DEFINITIONS, key);

export const definitionOf = (key: ModuleKey): DiscoverModuleDefinition => MODULE_DEFINITIONS[key];
