/*
 * Expands compact rows into full toggles and joins them, grouped by module type, into one constant
 * list. Its nav rows have to enable the same tabs as the fallback in the rules, which a test
 * compares. The array is shared, so the resolver hands out a copy of it.
 */
import type { FeatureToggle } from './rules';

/**
 * Read by position in rowsOf, so the order of the fields matters.
 */
type Row = [id: string, key: string, name: string, isEnabled: boolean, order: number, path?: string];

/**
 * Under 'entry_card', the row 'explore-love', 'explore_love_resonance' gets the id
 * "default-app-explore-love" and the key "app_explore_love_resonance". It has no path, and
 * spreading undefined adds nothing, so route_path is absent.
 */
const rowsOf = (type: FeatureToggle['module_type'], rows: Row[]): FeatureToggle[] =>
  rows.map(([id, key, name, isEnabled, order, path]) => ({
    id: `default-app-${id}`,
    module_key: `app_${key}`,
    platform: 'app',
    module_name: name,
    module_type: type,
    is_enabled: isEnabled,
    sort_order: order,
    ...(path && { route_path: path }),
  }));

/** Used when no list could be loaded. */
export const DEFAULT_FEATURE_TOGGLES: readonly FeatureToggle[] = [
  ...rowsOf('nav', [
    ['guardian', 'guardian', '守护', true, 1, '/guardian'],
    ['music', 'music', '音乐', true, 2, '/music-mv'],
    ['edition', 'edition', '发现V2', true, 3, '/discover-v2'],
    ['inspiration', 'inspiration', '灵感', true, 4, '/inspiration'],
    ['my', 'my', '我的', true, 5, '/my'],
    ['circles', 'circles', '社区', false, 6, '/circles'],
    ['explore', 'explore', '探索', false, 7, '/explore'],
    ['match', 'match', '匹配', false, 8, '/match'],
    ['grow', 'grow', '成长', false, 9, '/grow'],
  ]),
  ...rowsOf('entry_card', [
    ['explore-love', 'explore_love_resonance', '双心共振', true, 20],
    ['explore-quantum', 'explore_quantum_bond', '量子纠缠', true, 21],
    ['discover-mbti', 'discover_mbti_test', '16型人格测试', true, 31],
    ['discover-simulator', 'discover_simulator', '人生模拟器', true, 32],
    ['multi-role', 'multi_role_analysis', '多角色分析入口', true, 100],
  ]),
  ...rowsOf('page', [
    ['feature-01', 'feature_01', '不开放改编歌曲', false, 200],
    ['feature-02', 'feature_02', '不开放音乐之旅', false, 201],
    ['feature-03', 'feature_03', '不开放BAZI', false, 202],
    ['feature-04', 'feature_04', 'MV视频创作入口', false, 203],
  ]),
];
