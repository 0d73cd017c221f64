import type { TextGroup } from './dictionary';

/** The discover home and the notes of its modules. */
export const discover = {
  marquee_1: {
    'zh-CN': '以创作点燃灵感，用探索发现奇趣',
    'zh-TW': '以創作點燃靈感，用探索發現奇趣',
    en: 'Create with passion, explore with wonder',
  },
  marquee_2: {
    'zh-CN': '来 VESARO，发现你的下一个灵感项目',
    'zh-TW': '來 VESARO，發現你的下一個靈感項目',
    en: 'Discover your next spark on VESARO',
  },
  marquee_3: {
    'zh-CN': '用好奇心导航，探索超酷新玩法',
    'zh-TW': '用好奇心導航，探索超酷新玩法',
    en: 'Stay curious, play in new ways',
  },
  memo_title: { 'zh-CN': 'DOZI时匣', 'zh-TW': 'DOZI時匣', en: 'DOZI' },
  personality_title: { 'zh-CN': '16型人格', 'zh-TW': '16型人格', en: '16 Personalities' },
  simulator_title: { 'zh-CN': '人生模拟器', 'zh-TW': '人生模擬器', en: 'Life Simulator' },
  bazi_title: { 'zh-CN': 'BAZI 排盘', 'zh-TW': 'BAZI 排盤', en: 'BaZi Chart' },
  music_title: { 'zh-CN': 'AI音乐创作', 'zh-TW': 'AI音樂創作', en: 'AI Music Studio' },
  beatcatcher_title: { 'zh-CN': '节拍捕手', 'zh-TW': '節拍捕手', en: 'Beat Catcher' },
  develop_title: { 'zh-CN': '显影·生图', 'zh-TW': '顯影·生圖', en: 'Develop · Image' },
  mv_title: { 'zh-CN': 'MV视频创作', 'zh-TW': 'MV影片創作', en: 'MV Video Creation' },
  desktop_pet_title: {
    'zh-CN': '桌宠+音乐创作台',
    'zh-TW': '桌寵+音樂創作台',
    en: 'Desktop Pet + Music Studio',
  },
  mv_coming_soon: {
    'zh-CN': '暂未开放·敬请期待',
    'zh-TW': '暫未開放·敬請期待',
    en: 'Not open yet · Coming soon',
  },
  pinned_badge: { 'zh-CN': 'PINNED', 'zh-TW': 'PINNED', en: 'PINNED' },
  fold_label: { 'zh-CN': '展开 · NOTES', 'zh-TW': '展開 · NOTES', en: 'Expand · NOTES' },
  pin: { 'zh-CN': '置顶', 'zh-TW': '置頂', en: 'Pin' },
  star: { 'zh-CN': '星标', 'zh-TW': '星標', en: 'Star' },
  starred: { 'zh-CN': '已星标', 'zh-TW': '已星標', en: 'Starred' },
  loading: { 'zh-CN': '加载中...', 'zh-TW': '載入中...', en: 'Loading...' },
  no_comments: {
    'zh-CN': '暂无评论，来发第一条吧',
    'zh-TW': '暫無評論，來發第一條吧',
    en: 'No comments yet. Be the first!',
  },
  anonymous_user: { 'zh-CN': '匿名用户', 'zh-TW': '匿名用戶', en: 'Anonymous' },
  reply: { 'zh-CN': '回复', 'zh-TW': '回覆', en: 'Reply' },
  expand_replies: {
    'zh-CN': '展开 {{count}} 条回复',
    'zh-TW': '展開 {{count}} 條回覆',
    en: 'Expand {{count}} replies',
  },
  collapse_comments: { 'zh-CN': '收起评论 ▴', 'zh-TW': '收起評論 ▴', en: 'Collapse comments ▴' },
  comment_placeholder: { 'zh-CN': '留下你的评论…', 'zh-TW': '留下你的評論…', en: 'Leave a comment...' },
  comments_prev: { 'zh-CN': '上一页', 'zh-TW': '上一頁', en: 'Prev' },
  comments_next: { 'zh-CN': '下一页', 'zh-TW': '下一頁', en: 'Next' },
  comments_page: {
    'zh-CN': '第 {{page}} / {{total}} 页',
    'zh-TW': '第 {{page}} / {{total}} 頁',
    en: 'Page {{page}} / {{total}}',
  },
} satisfies TextGroup;
