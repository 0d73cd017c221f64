/** The tabs of the bottom navigation that have a switch, "app_" and this. */
export type NavTabId =
  'guardian' | 'music' | 'edition' | 'inspiration' | 'my' | 'circles' | 'explore' | 'match' | 'grow';

/** The switches that the app asks for; the server may know more. */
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
  /** On, the first three close what their label names. */
  | `app_feature_0${1 | 2 | 3 | 4}`
  | 'app_memo_time_travel';

/** A switch that the operators set for a tab, an entry card or a page. */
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

/** The tabs of the bottom navigation while there is no list at all. */
const DEFAULT_NAV_TABS: readonly FeatureToggleKey[] = [
  'app_guardian',
  'app_music',
  'app_edition',
  'app_inspiration',
  'app_my',
];

const find = (toggles: readonly FeatureToggle[], key: string): FeatureToggle | undefined =>
  toggles.find((toggle) => toggle.module_key === key);

/** For optional elements: a missing switch leaves them on. */
export function isFeatureEnabled(toggles: readonly FeatureToggle[], key: FeatureToggleKey): boolean {
  const toggle = find(toggles, key);
  return toggle ? Boolean(toggle.is_enabled) : true;
}

/** For access: only a switch that is there and on opens the gate. Ask it of a list that the server supplied. */
export const isFeatureStrictlyEnabled = (toggles: readonly FeatureToggle[], key: FeatureToggleKey): boolean =>
  find(toggles, key)?.is_enabled === true;

export const isEmptyToggleList = (toggles: readonly FeatureToggle[]): boolean => toggles.length === 0;

export const isNavTabEnabled = (toggles: readonly FeatureToggle[], key: FeatureToggleKey): boolean =>
  isEmptyToggleList(toggles) ? DEFAULT_NAV_TABS.includes(key) : Boolean(find(toggles, key)?.is_enabled);
