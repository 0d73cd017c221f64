import type { TextGroup } from './dictionary';

/** The invitations of the match tab. */
export const match = {
  card_love_label: { 'zh-CN': 'SOULMATE · 灵魂伴侣', 'zh-TW': 'SOULMATE · 靈魂伴侶', en: 'Soulmate' },
  card_love_title: { 'zh-CN': '邀请你的另一半', 'zh-TW': '邀請你的另一半', en: 'Invite Your Other Half' },
  card_love_subtitle: {
    'zh-CN': '探索你们之间隐秘的灵魂共振频率',
    'zh-TW': '探索你們之間隱秘的靈魂共振頻率',
    en: 'Discover Hidden Soul Resonance Frequencies Between You',
  },
  card_kindred_label: { 'zh-CN': 'KINDRED · 知己之交', 'zh-TW': 'KINDRED · 知己之交', en: 'Kindred' },
  card_kindred_title: { 'zh-CN': '邀请挚友来测', 'zh-TW': '邀請摯友來測', en: 'Invite a Close Friend' },
  card_kindred_subtitle: {
    'zh-CN': '发现彼此灵魂的共鸣与互补',
    'zh-TW': '發現彼此靈魂的共鳴與互補',
    en: 'Discover Soul Resonance and Complementarity',
  },
  card_bloodline_label: { 'zh-CN': 'BLOODLINE · 血脉之源', 'zh-TW': 'BLOODLINE · 血脈之源', en: 'Bloodline' },
  card_bloodline_title: { 'zh-CN': '邀请家人来测', 'zh-TW': '邀請家人來測', en: 'Invite Your Family' },
  card_bloodline_subtitle: {
    'zh-CN': '溯源家族命盘中的基因密码',
    'zh-TW': '溯源家族命盤中的基因密碼',
    en: 'Trace the Genetic Code in Your Family Chart',
  },
  tag_love_match: { 'zh-CN': '恋爱匹配度', 'zh-TW': '戀愛匹配度', en: 'Love Compatibility' },
  tag_communication: { 'zh-CN': '沟通模式', 'zh-TW': '溝通模式', en: 'Communication Style' },
  tag_conflict_warning: { 'zh-CN': '冲突预警', 'zh-TW': '衝突預警', en: 'Conflict Alert' },
  tag_five_elements: { 'zh-CN': '五行相生', 'zh-TW': '五行相生', en: 'Five Elements Harmony' },
  tag_friendship_fit: { 'zh-CN': '友谊契合度', 'zh-TW': '友誼契合度', en: 'Friendship Compatibility' },
  tag_energy_relation: { 'zh-CN': '能量关系', 'zh-TW': '能量關係', en: 'Energy Dynamics' },
  tag_getting_along: { 'zh-CN': '相处模式', 'zh-TW': '相處模式', en: 'Interaction Pattern' },
  tag_innate_bond: { 'zh-CN': '先天缘分', 'zh-TW': '先天緣分', en: 'Innate Bond' },
  tag_family_energy: { 'zh-CN': '家族能量', 'zh-TW': '家族能量', en: 'Family Energy' },
  modal_title_love: { 'zh-CN': '邀请灵魂伴侣', 'zh-TW': '邀請靈魂伴侶', en: 'Invite Soulmate' },
  modal_title_friend: { 'zh-CN': '邀请知己挚友', 'zh-TW': '邀請知己摯友', en: 'Invite Kindred Spirit' },
  modal_title_family: { 'zh-CN': '邀请家族血脉', 'zh-TW': '邀請家族血脈', en: 'Invite Family Bloodline' },
  modal_title_general: { 'zh-CN': '邀请 TA 来测', 'zh-TW': '邀請 TA 來測', en: 'Invite Someone' },
  modal_subtitle_love: {
    'zh-CN': '你们的灵魂将在星空中共振',
    'zh-TW': '你們的靈魂將在星空中共振',
    en: 'Your Souls Will Resonate Under the Stars',
  },
  modal_subtitle_friend: {
    'zh-CN': '发现灵魂之间的隐秘纽带',
    'zh-TW': '發現靈魂之間的隱秘紐帶',
    en: 'Discover Hidden Bonds Between Souls',
  },
  modal_subtitle_family: {
    'zh-CN': '解读代际传承中的命运之线',
    'zh-TW': '解讀代際傳承中的命運之線',
    en: 'Unravel the Threads of Destiny Across Generations',
  },
  modal_subtitle_general: {
    'zh-CN': '选择一种方式，开启共振',
    'zh-TW': '選擇一種方式，開啟共振',
    en: 'Choose a Way to Begin the Resonance',
  },
  method_link_title: { 'zh-CN': '复制专属链接', 'zh-TW': '複製專屬鏈接', en: 'Copy Exclusive Link' },
  method_link_desc: {
    'zh-CN': '生成一个 TA 专属的测试邀请链接',
    'zh-TW': '生成一個 TA 專屬的測試邀請鏈接',
    en: 'Generate an exclusive test invitation link for them',
  },
  method_qr_title: { 'zh-CN': '面对面扫码', 'zh-TW': '面對面掃碼', en: 'Scan Face-to-Face' },
  method_qr_desc: {
    'zh-CN': '生成二维码，让 TA 当面扫一扫',
    'zh-TW': '生成二維碼，讓 TA 當面掃一掃',
    en: 'Generate a QR code for them to scan in person',
  },
  method_wechat_title: { 'zh-CN': '微信分享', 'zh-TW': '微信分享', en: 'Share on WeChat' },
  method_wechat_desc: {
    'zh-CN': '发送到微信聊天或朋友圈',
    'zh-TW': '發送到微信聊天或朋友圈',
    en: 'Send to WeChat chat or Moments',
  },
  hero_subtitle: {
    'zh-CN': '邀请 TA，点亮你们之间的共振',
    'zh-TW': '邀請 TA，點亮你們之間的共振',
    en: 'Invite Someone, Illuminate the Resonance Between You',
  },
  section_invite: { 'zh-CN': 'INVITE · 邀请共振', 'zh-TW': 'INVITE · 邀請共振', en: 'Invite' },
  cancel: { 'zh-CN': '取消', 'zh-TW': '取消', en: 'Cancel' },
  toast_unavailable: {
    'zh-CN': '暂时还不能邀请',
    'zh-TW': '暫時還不能邀請',
    en: "Inviting isn't possible yet",
  },
  toast_unavailable_detail: {
    'zh-CN': '功能开放后，就能邀请 TA 一起测试',
    'zh-TW': '功能開放後，就能邀請 TA 一起測試',
    en: 'You can invite them as soon as it opens',
  },
} satisfies TextGroup;
