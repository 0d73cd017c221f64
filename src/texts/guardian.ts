/*
 * Supplies the wording for conversations with the Guardian and with other roles: login prompts,
 * history, input hints, connection states, suggested openers and role introductions. It holds data
 * only, so choosing a text and filling its placeholders is left to the caller. The group is one
 * level deep, which means that flattenTextEntries keeps each property name as the full key, and
 * buildLanguageResources then picks one string per language from it. For example, go_login becomes
 * "去登录" in a zh-CN table and "Log In" in an en table. Renaming a property therefore renames the
 * key that callers have to use.
 */
import type { TextGroup } from './dictionary';

/**
 * With satisfies, the exact property names survive for TextKey, while an entry that lacks a
 * language is still a type error; an annotation as TextGroup would widen the keys to string.
 * Placeholder names are shared by the three languages: for the name "Muse", role_placeholder gives
 * "和 Muse 说点什么…" and "Say something to Muse…". If one language renamed {{name}}, that value would
 * no longer be filled in there. The role_intro_ keys end in a role's code, and two of them are
 * quoted because their codes contain a hyphen. Plain role_intro has no code and mentions no
 * particular subject.
 */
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
  role_intro_mbti: {
    'zh-CN': '陪你读懂自己的人格类型，聊聊关系、职业和相处之道。',
    'zh-TW': '陪你讀懂自己的人格類型，聊聊關係、職業和相處之道。',
    en: 'Helps you make sense of your personality type in relationships, at work and with yourself.',
  },
  'role_intro_bazi-ziping': {
    'zh-CN': '从五行平衡与十神结构，为你解读命盘。',
    'zh-TW': '從五行平衡與十神結構，為你解讀命盤。',
    en: 'Reads your Bazi chart through the balance of the elements and the Ten Gods.',
  },
  'role_intro_bazi-mangpai': {
    'zh-CN': '从五行成势与象法，看命盘里的人和事。',
    'zh-TW': '從五行成勢與象法，看命盤裡的人和事。',
    en: 'Reads the people and events in your Bazi chart through momentum and images.',
  },
  role_intro_ziwei: {
    'zh-CN': '从紫微星曜与十二宫位，聊聊你的人生课题。',
    'zh-TW': '從紫微星曜與十二宮位，聊聊你的人生課題。',
    en: 'Explores the themes of your life through the stars and the twelve palaces.',
  },
  role_intro_guardian: {
    'zh-CN': '随时在这里，听你说说今天的心情和心事。',
    'zh-TW': '隨時在這裡，聽你說說今天的心情和心事。',
    en: 'Always here to listen to how you feel and what is on your mind.',
  },
  role_intro_muse: {
    'zh-CN': '卡住的时候来找我，一起给作品找到新的灵感。',
    'zh-TW': '卡住的時候來找我，一起為作品找到新的靈感。',
    en: 'Come to me when you are stuck, and we will find new ideas for your work.',
  },
  role_intro_listener: {
    'zh-CN': '夜深了也没关系，把说不出口的话放心留在这里。',
    'zh-TW': '夜深了也沒關係，把說不出口的話放心留在這裡。',
    en: 'However late it is, leave here what you can tell nobody else.',
  },
  role_intro: {
    'zh-CN': '有想说的话、想问的事，都可以从这里开始。',
    'zh-TW': '有想說的話、想問的事，都可以從這裡開始。',
    en: 'Whatever you would like to say or ask, start here.',
  },
  role_loading: {
    'zh-CN': '加载中…',
    'zh-TW': '載入中…',
    en: 'Loading…',
  },
  role_nameless: {
    'zh-CN': '角色对话',
    'zh-TW': '角色對話',
    en: 'Role chat',
  },
  role_placeholder: {
    'zh-CN': '和 {{name}} 说点什么…',
    'zh-TW': '和 {{name}} 說點什麼…',
    en: 'Say something to {{name}}…',
  },
  role_start: {
    'zh-CN': '开始与 {{name}} 对话吧',
    'zh-TW': '開始與 {{name}} 對話吧',
    en: 'Start a conversation with {{name}}',
  },
  role_connecting: {
    'zh-CN': '正在连接角色…',
    'zh-TW': '正在連接角色…',
    en: 'Connecting…',
  },
  role_login_first: {
    'zh-CN': '请先登录后再开始对话',
    'zh-TW': '請先登入後再開始對話',
    en: 'Log in to start a conversation',
  },
  role_login_required: {
    'zh-CN': '请先登录后再与角色对话',
    'zh-TW': '請先登入後再與角色對話',
    en: 'Log in to talk to this role',
  },
  role_response_on_the_way: {
    'zh-CN': '…回应正在路上',
    'zh-TW': '…回應正在路上',
    en: '…The answer is on its way',
  },
  role_unavailable: {
    'zh-CN': '暂时无法连接…',
    'zh-TW': '暫時無法連線…',
    en: 'Unable to connect right now…',
  },
  role_interrupted: {
    'zh-CN': '连接暂时中断，请稍后重试',
    'zh-TW': '連線暫時中斷，請稍後重試',
    en: 'The connection was interrupted. Please try again later.',
  },
  role_redirecting: {
    'zh-CN': '正在跳转...',
    'zh-TW': '正在跳轉...',
    en: 'Redirecting...',
  },
  role_coming_soon: {
    'zh-CN': '即将开发',
    'zh-TW': '即將開發',
    en: 'Coming soon',
  },
  role_switch: {
    'zh-CN': '切换角色',
    'zh-TW': '切換角色',
    en: 'Switch role',
  },
} satisfies TextGroup;
