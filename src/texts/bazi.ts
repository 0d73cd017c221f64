import type { TextGroup } from './dictionary';

export const bazi = {
  loading_archive: {
    'zh-CN': '正在读取灵魂档案...',
    'zh-TW': '正在讀取靈魂檔案...',
    en: 'Loading soul archive...',
  },
  redirecting: { 'zh-CN': '正在跳转...', 'zh-TW': '正在跳轉...', en: 'Redirecting...' },
  detail_deep_explore: {
    'zh-CN': '深入探索我的命盘',
    'zh-TW': '深入探索我的命盤',
    en: 'Explore My Bazi Chart',
  },
  ziwei_waiting: {
    'zh-CN': '紫薇斗数·敬请期待',
    'zh-TW': '紫微斗數·敬請期待',
    en: 'Zi Wei Dou Shu · Coming Soon',
  },
  chat_ai_who: { 'zh-CN': '✦ BAZI 分析', 'zh-TW': '✦ BAZI 分析', en: '✦ Bazi Analysis' },
  chat_message_count: { 'zh-CN': '{{count}} 条对话', 'zh-TW': '{{count}} 條對話', en: '{{count}} messages' },
  chat_login_required: {
    'zh-CN': '请先登录后再开始对话',
    'zh-TW': '請先登入後再開始對話',
    en: 'Please log in before starting the conversation',
  },
  chat_response_on_the_way: {
    'zh-CN': '…回应正在路上',
    'zh-TW': '…回應正在路上',
    en: '...The response is on its way',
  },
  chat_unavailable: { 'zh-CN': '暂时无法连接…', 'zh-TW': '暫時無法連線…', en: 'Temporarily unavailable...' },
  chat_connection_lost_retry: {
    'zh-CN': '⟳ 连接中断，点击重试',
    'zh-TW': '⟳ 連線中斷，點擊重試',
    en: '⟳ Connection lost, tap to retry',
  },
  chat_ziwei_coming: {
    'zh-CN': '紫微斗数分析即将开放',
    'zh-TW': '紫微斗數分析即將開放',
    en: 'Zi Wei Dou Shu analysis coming soon',
  },
  chat_feature_coming_soon: { 'zh-CN': '即将开发', 'zh-TW': '即將開發', en: 'Coming soon' },
  guide_kicker_ziping: { 'zh-CN': 'ZIPING · 子平', 'zh-TW': 'ZIPING · 子平', en: 'ZIPING' },
  guide_title_ziping: {
    'zh-CN': '从五行平衡与十神结构理解命盘',
    'zh-TW': '從五行平衡與十神結構理解命盤',
    en: 'Read balance and Ten Gods',
  },
  guide_kicker_mangpai: { 'zh-CN': 'MANGPAI · 盲派', 'zh-TW': 'MANGPAI · 盲派', en: 'MANGPAI' },
  guide_title_mangpai: {
    'zh-CN': '从五行成势与象法看应事',
    'zh-TW': '從五行成勢與象法看應事',
    en: 'Read momentum and events',
  },
  detail_back_archive: { 'zh-CN': '返回灵魂档案', 'zh-TW': '返回靈魂檔案', en: 'Back to Soul Archive' },
  detail_iframe_title: { 'zh-CN': 'BAZI 详情', 'zh-TW': 'BAZI 詳情', en: 'Bazi Detail' },
  chat_iframe_title: { 'zh-CN': 'BAZI 排盘', 'zh-TW': 'BAZI 排盤', en: 'Bazi Chart' },
  chat_history_title: { 'zh-CN': 'HISTORY · 历史对话', 'zh-TW': 'HISTORY · 歷史對話', en: 'HISTORY' },
  chat_no_history: { 'zh-CN': '暂无历史对话', 'zh-TW': '暫無歷史對話', en: 'No conversation history yet' },
  chat_history_button: { 'zh-CN': '历史对话', 'zh-TW': '歷史對話', en: 'History' },
  chat_back_button: { 'zh-CN': '返回', 'zh-TW': '返回', en: 'Back' },
  chat_input_placeholder: {
    'zh-CN': '输入 BAZI 相关问题…',
    'zh-TW': '輸入 BAZI 相關問題…',
    en: 'Ask a Bazi question...',
  },
  guide_desc_ziping: {
    'zh-CN':
      '子平重五行平衡、日主强弱、十神生克与格局用神。可结合上方排盘，询问结构、性格、事业、关系或大运主题。',
    'zh-TW':
      '子平重五行平衡、日主強弱、十神生剋與格局用神。可結合上方排盤，詢問結構、性格、事業、關係或大運主題。',
    en: 'Ziping focuses on balance, Day Master strength, Ten Gods, and useful gods. Ask about structure, temperament, career, relationships, or luck cycles.',
  },
  guide_desc_mangpai: {
    'zh-CN':
      '盲派更看五行是否成势、气势落点、干支取象、宫位与冲合如何落到人事。可追问家庭、事业、财务、关系节点或柱位组合。',
    'zh-TW':
      '盲派更看五行是否成勢、氣勢落點、干支取象、宮位與沖合如何落到人事。可追問家庭、事業、財務、關係節點或柱位組合。',
    en: 'Mangpai reads elemental momentum, its landing point, stem-branch images, palaces, and clashes or combinations. Ask about family, career, money, relationships, or pillar patterns.',
  },
  guide_template_ziping_overview: {
    'zh-CN': '先带我看懂这张命盘的重点。',
    'zh-TW': '先帶我看懂這張命盤的重點。',
    en: 'Walk me through the key points first.',
  },
  guide_template_ziping_personality: {
    'zh-CN': '这张命盘怎么看我的做事习惯？',
    'zh-TW': '這張命盤怎麼看我的做事習慣？',
    en: 'What does this chart say about my habits?',
  },
  guide_template_ziping_career: {
    'zh-CN': '事业上我该先看命盘里的哪几处？',
    'zh-TW': '事業上我該先看命盤裡的哪幾處？',
    en: 'Which parts matter most for career?',
  },
  guide_template_ziping_relationship: {
    'zh-CN': '关系里反复出现的问题，可以从哪里看？',
    'zh-TW': '關係裡反覆出現的問題，可以從哪裡看？',
    en: 'Where can we see my relationship patterns?',
  },
  guide_template_ziping_luck: {
    'zh-CN': '最近这步运对我影响最大的是什么？',
    'zh-TW': '最近這步運對我影響最大的是什麼？',
    en: 'What matters most in my current luck cycle?',
  },
  guide_template_ziping_specific: {
    'zh-CN': '如果只选一个点深入，建议先看哪里？',
    'zh-TW': '如果只選一個點深入，建議先看哪裡？',
    en: 'If we go deeper, where should we start?',
  },
  guide_template_mangpai_overview: {
    'zh-CN': '这张命盘最明显的势头在哪里？',
    'zh-TW': '這張命盤最明顯的勢頭在哪裡？',
    en: 'Where is the strongest momentum here?',
  },
  guide_template_mangpai_events: {
    'zh-CN': '从盘里能先看出哪些现实线索？',
    'zh-TW': '從盤裡能先看出哪些現實線索？',
    en: 'What real-life clues show up first?',
  },
  guide_template_mangpai_career_money: {
    'zh-CN': '财务和事业的压力点主要在哪里？',
    'zh-TW': '財務和事業的壓力點主要在哪裡？',
    en: 'Where are career or money pressure points?',
  },
  guide_template_mangpai_relationship: {
    'zh-CN': '关系变化通常会被哪些地方带动？',
    'zh-TW': '關係變化通常會被哪些地方帶動？',
    en: 'What tends to trigger relationship changes?',
  },
  guide_template_mangpai_timing: {
    'zh-CN': '接下来哪几年更容易有明显变化？',
    'zh-TW': '接下來哪幾年更容易有明顯變化？',
    en: 'Which coming years may bring clear changes?',
  },
  guide_template_mangpai_specific: {
    'zh-CN': '盘里哪个组合最值得先追问？',
    'zh-TW': '盤裡哪個組合最值得先追問？',
    en: 'Which pattern should we explore first?',
  },
  'analysis_card.mbti_en': {
    'zh-CN': '16 Personality Types',
    'zh-TW': '16 Personality Types',
    en: '16 Personality Types',
  },
  'analysis_card.mbti_zh': {
    'zh-CN': '16种人格类型分析',
    'zh-TW': '16種人格類型分析',
    en: 'Personality Analysis',
  },
  'analysis_card.bazi_ziping_en': {
    'zh-CN': 'BAZI Analysis · Ziping',
    'zh-TW': 'BAZI Analysis · Ziping',
    en: 'BAZI Analysis · Ziping',
  },
  'analysis_card.bazi_ziping_zh': { 'zh-CN': 'BAZI·子平', 'zh-TW': 'BAZI·子平', en: 'Ziping Method' },
  'analysis_card.bazi_mangpai_en': {
    'zh-CN': 'BAZI Analysis · Mangpai',
    'zh-TW': 'BAZI Analysis · Mangpai',
    en: 'BAZI Analysis · Mangpai',
  },
  'analysis_card.bazi_mangpai_zh': { 'zh-CN': 'BAZI·盲派', 'zh-TW': 'BAZI·盲派', en: 'Mangpai Method' },
  'analysis_card.ziwei_en': {
    'zh-CN': 'Zi Wei Dou Shu Analysis',
    'zh-TW': 'Zi Wei Dou Shu Analysis',
    en: 'Zi Wei Dou Shu Analysis',
  },
  'analysis_card.ziwei_zh': { 'zh-CN': '紫薇斗数分析', 'zh-TW': '紫微斗數分析', en: 'Zi Wei Dou Shu' },
  'analysis_card.guardian_en': {
    'zh-CN': 'AI Guardian Companion',
    'zh-TW': 'AI Guardian Companion',
    en: 'AI Guardian Companion',
  },
  'analysis_card.guardian_zh': { 'zh-CN': 'AI 守护伴侣', 'zh-TW': 'AI 守護伴侶', en: 'Guardian Companion' },
  'analysis_card.role_chat_en': {
    'zh-CN': 'AI Role Dialogue',
    'zh-TW': 'AI Role Dialogue',
    en: 'AI Role Dialogue',
  },
  'analysis_card.role_chat_zh': { 'zh-CN': 'AI 角色对话', 'zh-TW': 'AI 角色對話', en: 'Role Dialogue' },
  'analysis_card.create_role_en': {
    'zh-CN': 'Create My AI Role',
    'zh-TW': 'Create My AI Role',
    en: 'Create My AI Role',
  },
  'analysis_card.create_role_zh': { 'zh-CN': '创建我的角色', 'zh-TW': '創建我的角色', en: 'Create Role' },
} satisfies TextGroup;
