import type { TextGroup } from './dictionary';

export const guardian = {
  login_required: {
    'zh-CN': '请先登录后再与守护者对话',
    'zh-TW': '請先登入後再與守護者對話',
    en: 'Please log in to start a conversation with the Guardian',
  },
  login_to_start: {
    'zh-CN': '请先登录以开始对话',
    'zh-TW': '請先登入以開始對話',
    en: 'Please log in to start a conversation',
  },
  go_login: { 'zh-CN': '去登录', 'zh-TW': '去登入', en: 'Log In' },
  guardian_title: { 'zh-CN': 'GUARDIAN · 守护', 'zh-TW': 'GUARDIAN · 守護', en: 'GUARDIAN' },
  guardian_subtitle: {
    'zh-CN': '星辰为盾，守护初心',
    'zh-TW': '星辰為盾，守護初心',
    en: 'Stars as your shield, guarding your true self',
  },
  history_title: { 'zh-CN': 'HISTORY · 历史对话', 'zh-TW': 'HISTORY · 歷史對話', en: 'HISTORY' },
  no_history: { 'zh-CN': '暂无历史对话', 'zh-TW': '暫無歷史對話', en: 'No conversation history yet' },
  message_count: { 'zh-CN': '{{count}} 条对话', 'zh-TW': '{{count}} 條對話', en: '{{count}} messages' },
  connection_lost_retry: {
    'zh-CN': '⟳ 连接中断，点击重试',
    'zh-TW': '⟳ 連線中斷，點擊重試',
    en: '⟳ Connection lost, tap to retry',
  },
  history_button: { 'zh-CN': '历史对话', 'zh-TW': '歷史對話', en: 'History' },
  back_button: { 'zh-CN': '返回', 'zh-TW': '返回', en: 'Back' },
  input_placeholder: {
    'zh-CN': '我会一直守护你……',
    'zh-TW': '我會一直守護你……',
    en: 'I will always be here for you...',
  },
  response_on_the_way: {
    'zh-CN': '…灵魂的回应正在路上',
    'zh-TW': '…靈魂的回應正在路上',
    en: "…The soul's response is on its way",
  },
  guardian_unavailable: {
    'zh-CN': '守护者暂时无法连接…',
    'zh-TW': '守護者暫時無法連線…',
    en: 'The Guardian is temporarily unavailable...',
  },
  ziwei_coming_soon: {
    'zh-CN': '紫微斗数分析即将开放',
    'zh-TW': '紫微斗數分析即將開放',
    en: 'ZiWei Dou Shu (紫微斗數) analysis coming soon',
  },
  feature_coming_soon: { 'zh-CN': '即将开放', 'zh-TW': '即將開放', en: 'Coming soon' },
  fallback_q1: {
    'zh-CN': '有件事，我想和你聊聊',
    'zh-TW': '有件事，我想和你聊聊',
    en: 'I have something on my mind',
  },
  fallback_q2: {
    'zh-CN': '陪我理一理心里的想法',
    'zh-TW': '陪我理一理心裡的想法',
    en: 'Help me sort out my thoughts',
  },
  fallback_q3: {
    'zh-CN': '我什么时候最自在？',
    'zh-TW': '我什麼時候最自在？',
    en: 'When am I most at ease?',
  },
  fallback_q4: {
    'zh-CN': '我想要怎样的生活？',
    'zh-TW': '我想要怎樣的生活？',
    en: 'What kind of life do I want?',
  },
  fallback_q5: {
    'zh-CN': '我最希望哪一面被理解？',
    'zh-TW': '我最希望哪一面被理解？',
    en: 'Which side of me do I want understood?',
  },
  fallback_q6: {
    'zh-CN': '我可以先迈出哪一小步？',
    'zh-TW': '我可以先邁出哪一小步？',
    en: 'What small step can I take first?',
  },
  fallback_q7: {
    'zh-CN': '今天我能为自己做点什么？',
    'zh-TW': '今天我能為自己做點什麼？',
    en: 'What can I do for myself today?',
  },
  fallback_q8: {
    'zh-CN': '我很累，却不敢停下来',
    'zh-TW': '我很累，卻不敢停下來',
    en: 'I am tired but afraid to stop',
  },
  fallback_q9: {
    'zh-CN': '我总顾着别人，忘了自己',
    'zh-TW': '我總顧著別人，忘了自己',
    en: 'I care for everyone but myself',
  },
  fallback_q10: {
    'zh-CN': '有些话，我不知道对谁说',
    'zh-TW': '有些話，我不知道對誰說',
    en: 'I have nobody to tell this to',
  },
} satisfies TextGroup;
