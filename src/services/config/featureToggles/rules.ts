/** The tabs of the bottom navigation that have a toggle, whose key is "app_" followed by the tab's id. */
export type NavTabId =
  'guardian' | 'music' | 'edition' | 'inspiration' | 'my' | 'circles' | 'explore' | 'match' | 'grow';

/** The toggles that the app uses; the server may have more. */
export type FeatureToggleKey =
  | `app_${NavTabId}`
  | 'app_explore_love_resonance'
  | 'app_explore_quantum_bond'
  | 'app_explore_stardust_force'
  | 'app_explore_lotus_bloom'
  | 'app_discover_mbti_test'
  | 'app_discover_simulator'
  | 'app_multi_role_analysis'
  | 'app_explore_stardust_force'
  | 'app_my_fab'
  /** The first three are inverted: when they are on, they hide what their label names. */
  | `app_feature_0${1 | 2 | 3 | 4}`
  | 'app_memo_time_travel';

/** A toggle that the operators set for a tab, an entry card or a page. */
export interface FeatureToggle {
  id: string;
  module_key: string;
  platform: 'app' | 'all';
  module_name: string;
  module_type: 'nav' | 'entry_card' | 'page';
  is_enabled: boolean;
  sort_order: number;
  route_path?: string | null;
  show_on_app?: boolean | null;
  show_on_web?: boolean | null;
}

/** The tabs of the bottom navigation if no list is available. */
const DEFAULT_NAV_TABS: readonly FeatureToggleKey[] = [
  'app_guardian',
  'app_music',
  'app_edition',
  'app_inspiration',
  'app_my',
];

const find = (toggles: readonly FeatureToggle[], key: string): FeatureToggle | undefined =>
  toggles.find((toggle) => toggle.module_key === key);

/** For optional elements, which are shown if their toggle is missing. */
export function isFeatureEnabled(toggles: readonly FeatureToggle[], key: FeatureToggleKey): boolean {
  const toggle = find(toggles, key);
  return toggle ? Boolean(toggle.is_enabled) : true;
}

/** For access control: a missing toggle denies access. Pass only a list that comes from the server. */
export const isFeatureStrictlyEnabled = (toggles: readonly FeatureToggle[], key: FeatureToggleKey): boolean =>
  find(toggles, key)?.is_enabled === true;

export const isEmptyToggleList = (toggles: readonly FeatureToggle[]): boolean => toggles.length === 0;

export const isNavTabEnabled = (toggles: readonly FeatureToggle[], key: FeatureToggleKey): boolean =>
  isEmptyToggleList(toggles) ? DEFAULT_NAV_TABS.includes(key) : Boolean(find(toggles, key)?.is_enabled);
