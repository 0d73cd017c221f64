import type { TextGroup } from './dictionary';

/** The star chain and the shortcuts that float over it. */
export const explore = {
  hint: {
    'zh-CN': '旋转点击星链，探索心灵词汇',
    'zh-TW': '旋轉點擊星鏈，探索心靈詞彙',
    en: 'Rotate & tap the stars to explore',
  },
  node_stat_depth: { 'zh-CN': '深度', 'zh-TW': '深度', en: 'Depth' },
  node_stat_links: { 'zh-CN': '关联', 'zh-TW': '關聯', en: 'Links' },
  node_stat_resonance: { 'zh-CN': '共鸣', 'zh-TW': '共鳴', en: 'Echoes' },
  floatingEntriesAriaLabel: {
    'zh-CN': '探索页快捷入口',
    'zh-TW': '探索頁快捷入口',
    en: 'Explore page quick entries',
  },
  loveResonanceTitle: { 'zh-CN': '双心共振', 'zh-TW': '雙心共振', en: 'Dual-Heart Resonance' },
  loveResonanceSubtitle: { 'zh-CN': '爱情匹配', 'zh-TW': '愛情匹配', en: 'Love Match' },
  loveResonanceAriaLabel: {
    'zh-CN': '打开双心共振入口',
    'zh-TW': '開啟雙心共振入口',
    en: 'Open Dual-Heart Resonance entry',
  },
  quantumBondTitle: { 'zh-CN': '量子纠缠', 'zh-TW': '量子糾纏', en: 'Quantum Entanglement' },
  quantumBondSubtitle: { 'zh-CN': '显影生图', 'zh-TW': '顯影生圖', en: 'Develop Image' },
  quantumBondAriaLabel: {
    'zh-CN': '打开量子纠缠入口',
    'zh-TW': '開啟量子糾纏入口',
    en: 'Open Quantum Entanglement entry',
  },
  stardustForceTitle: { 'zh-CN': '星尘之力', 'zh-TW': '星塵之力', en: 'Stardust Force' },
  stardustForceSubtitle: { 'zh-CN': '风格生图', 'zh-TW': '風格生圖', en: 'Style Forge' },
  stardustForceAriaLabel: {
    'zh-CN': '打开星尘之力入口',
    'zh-TW': '開啟星塵之力入口',
    en: 'Open Stardust Force entry',
  },
  lotusBloomTitle: { 'zh-CN': '灵华绽放', 'zh-TW': '靈華綻放', en: 'Lotus Bloom' },
  lotusBloomSubtitle: { 'zh-CN': '命盘人格', 'zh-TW': '命盤人格', en: 'Chart Personality' },
  lotusBloomAriaLabel: {
    'zh-CN': '打开灵华绽放入口',
    'zh-TW': '開啟靈華綻放入口',
    en: 'Open Lotus Bloom entry',
  },
  zoom_in: { 'zh-CN': '放大', 'zh-TW': '放大', en: 'Zoom in' },
  zoom_out: { 'zh-CN': '缩小', 'zh-TW': '縮小', en: 'Zoom out' },
} satisfies TextGroup;
