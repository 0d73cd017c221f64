import type { Seed } from './seed';

type Toggle = [
  id: string,
  key: string,
  name: string,
  type: string,
  enabled: boolean,
  order: number,
  route?: string,
];

const toggles: Toggle[] = [
  ['default-app-guardian', 'app_guardian', '守护', 'nav', true, 1, '/guardian'],
  ['default-app-music', 'app_music', '音乐', 'nav', true, 2, '/music-mv'],
  ['default-app-edition', 'app_edition', '发现V2', 'nav', true, 3, '/discover-v2'],
  ['default-app-inspiration', 'app_inspiration', '灵感', 'nav', true, 4, '/inspiration'],
  ['default-app-my', 'app_my', '我的', 'nav', true, 5, '/my'],
  // This tab is the only way to the community.
  ['default-app-circles', 'app_circles', '社区', 'nav', true, 6, '/circles'],
  ['default-app-explore', 'app_explore', '探索', 'nav', false, 7, '/explore'],
  ['default-app-match', 'app_match', '匹配', 'nav', false, 8, '/match'],
  ['default-app-grow', 'app_grow', '成长', 'nav', false, 9, '/grow'],
  ['default-app-explore-love', 'app_explore_love_resonance', '双心共振', 'entry_card', true, 20],
  ['default-app-explore-quantum', 'app_explore_quantum_bond', '量子纠缠', 'entry_card', true, 21],
  ['default-app-discover-mbti', 'app_discover_mbti_test', '16型人格测试', 'entry_card', true, 31],
  ['default-app-discover-simulator', 'app_discover_simulator', '人生模拟器', 'entry_card', true, 32],
  ['default-app-multi-role', 'app_multi_role_analysis', '多角色分析入口', 'entry_card', true, 100],
  ['default-app-feature-01', 'app_feature_01', '不开放改编歌曲', 'page', false, 200],
  ['default-app-feature-02', 'app_feature_02', '不开放音乐之旅', 'page', false, 201],
  ['default-app-feature-03', 'app_feature_03', '不开放BAZI', 'page', false, 202],
  ['default-app-feature-04', 'app_feature_04', 'MV视频创作入口', 'page', true, 203],
  ['app-memo-time-travel', 'app_memo_time_travel', '时光穿梭', 'page', true, 204],
];

export const seedToggles: Seed = async (rows) => {
  for (const [id, key, name, type, enabled, order, route = null] of toggles) {
    await rows.query(
      `insert into feature_toggles
          (id, module_key, module_name, module_type, is_enabled, sort_order, route_path)
        values ($1, $2, $3, $4, $5, $6, $7)`,
      [id, key, name, type, enabled, order, route],
    );
  }
};
