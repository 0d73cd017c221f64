/*
 * Combines handwritten MBTI texts with texts derived from TYPE_DESCRIPTIONS into one flat group.
 * descriptionTexts runs three times while the module loads, for title, summary and keywords, and
 * its results are spread into the end of mbti. TYPE_DESCRIPTIONS must therefore be initialised
 * before this module is evaluated, which an import cycle between the two could prevent. Derived
 * and handwritten entries have the same shape, so flattening and key types treat them alike. To
 * change the wording of a description, edit TYPE_DESCRIPTIONS; the entries here follow, and so do
 * the other pages that read it.
 */
import { type MbtiTypeDescription, TYPE_DESCRIPTIONS } from '@/services/insight/model/mbtiTypeDescriptions';
import type { MbtiType } from '@/services/insight/model/mbtiTypes';
import type { TextGroup } from './dictionary';
import type { TextEntry } from './languages';

/** Builds the texts from the descriptions, which the standalone pages use, too. */
function descriptionTexts<Field extends keyof MbtiTypeDescription>(field: Field) {
  // Wrapping the value in an array and flattening it by one level lets one expression handle both
  // a single string and a list of strings. "Calm" becomes ["Calm"] and comes out unchanged, commas
  // inside it included; ["calm", "curious"] becomes [["calm", "curious"]], then the flat list,
  // then "calm,curious". An empty list gives an empty string. The separator is a bare comma in
  // every language, with no space after it, so code that splits a joined list again has to split
  // on exactly that, and gets the original items back only if none of them contains a comma.
  const textOf = (description: MbtiTypeDescription): string => [description[field]].flat().join(',');
  // Each type yields one pair of key and entry. For the field "title" and a type "INTJ", the key
  // is desc_title_intj, and the zh, zh_tw and en descriptions become its zh-CN, zh-TW and en
  // texts. The source names its languages differently from UI_LANGUAGES, so this is where they are
  // mapped. The zh-CN property matters beyond its text: isEntry recognises an entry by it, and
  // without it flattenTextEntries would descend into the object as if it were a group and find
  // nothing to keep. Lowercasing gives the same type suffix as the handwritten type_name_intj
  // keys.
  const entries = Object.entries(TYPE_DESCRIPTIONS).map(([type, { zh, zh_tw, en }]) => [
    `desc_${field}_${type.toLowerCase()}`,
    { 'zh-CN': textOf(zh), 'zh-TW': textOf(zh_tw), en: textOf(en) },
  ]);
  // Object.fromEntries can't tell the compiler which keys it built, so the cast restores them.
  // Field is inferred as the literal that was passed, so descriptionTexts('title') has keys such
  // as desc_title_intj, and TextKey can list them by name. Without the cast, the spread into mbti
  // would lose that checking. The compiler doesn't compare the cast with the keys made above: the
  // template and the lowercasing there must change together with the ones here. The type also
  // promises an entry for every MbtiType, while at run time there are just those that
  // TYPE_DESCRIPTIONS contains.
  return Object.fromEntries(entries) as Record<`desc_${Field}_${Lowercase<MbtiType>}`, TextEntry>;
}

/**
 * The notice_ texts are pieces of one sentence. The English prefix and separator end in a space of
 * their own, while the Chinese ones rely on full-width punctuation, so trimming them would run
 * English words together. The percent signs are part of notice_paren: a = 52 and b = 48 give "(52%
 * / 48%)", so the caller passes bare numbers. The derived texts are spread last and would replace
 * a handwritten entry with the same key. The desc_fallback_ keys stay clear of them, because
 * derived keys have title, summary or keywords in the place of "fallback".
 */
export const mbti = {
  test_result_incomplete: {
    'zh-CN': 'MBTI 测试结果不完整，请重新完成测试',
    'zh-TW': 'MBTI 測試結果不完整，請重新完成測試',
    en: 'MBTI test result is incomplete. Please retake the test.',
  },
  test_result_save_failed: {
    'zh-CN': 'MBTI 结果保存失败，请返回后重试',
    'zh-TW': 'MBTI 結果儲存失敗，請返回後重試',
    en: 'MBTI result save failed. Please go back and try again.',
  },
  test_loading: { 'zh-CN': '正在打开测试…', 'zh-TW': '正在開啟測試…', en: 'Opening the test…' },
  test_load_failed: {
    'zh-CN': '测试没能打开，请重试',
    'zh-TW': '測試沒能開啟，請重試',
    en: 'The test couldn’t be opened. Please try again.',
  },
  test_iframe_title: {
    'zh-CN': 'MBTI 16型人格测试',
    'zh-TW': 'MBTI 16型人格測試',
    en: 'MBTI 16 Personality Test',
  },
  result_loading: {
    'zh-CN': '正在加载人格结果…',
    'zh-TW': '正在載入人格結果…',
    en: 'Loading personality result...',
  },
  result_section_dim_profile: {
    'zh-CN': '维度剖面 · Dimension Profile',
    'zh-TW': '維度剖面 · Dimension Profile',
    en: 'Dimension Profile',
  },
  result_report_btn: {
    'zh-CN': '深入探索人格类型',
    'zh-TW': '深入探索人格類型',
    en: 'Explore Personality Type',
  },
  invite_link_copied: {
    'zh-CN': '测试链接已复制，发给好友吧',
    'zh-TW': '測試連結已複製，傳給好友吧',
    en: 'Test link copied. Send it to a friend!',
  },
  invite_copy_failed: {
    'zh-CN': '复制失败，请稍后重试',
    'zh-TW': '複製失敗，請稍後重試',
    en: 'Could not copy the link. Please try again.',
  },
  result_unsaved: {
    'zh-CN': '这次的结果暂存在本机，联网后会自动保存到你的档案',
    'zh-TW': '這次的結果暫存在本機，連網後會自動儲存到你的檔案',
    en: 'This result is kept on this device and will be saved to your profile once the connection is back.',
  },
  result_invite_btn: {
    'zh-CN': '邀请好友免费测试',
    'zh-TW': '邀請好友免費測試',
    en: 'Invite Friends to Test Free',
  },
  result_back_btn: { 'zh-CN': '返回', 'zh-TW': '返回', en: 'Back' },
  empty_title: {
    'zh-CN': '暂未生成人格类型结果',
    'zh-TW': '暫未生成人格類型結果',
    en: 'No personality result yet',
  },
  empty_summary: {
    'zh-CN': '请先完成 MBTI 测试，系统会自动保存结果并生成完整的人格类型结果页。',
    'zh-TW': '請先完成 MBTI 測試，系統會自動保存結果並生成人格類型結果頁。',
    en: 'Complete the MBTI test first. Your result will be saved automatically and shown here.',
  },
  empty_action: { 'zh-CN': '前往 MBTI 测试', 'zh-TW': '前往 MBTI 測試', en: 'Go to MBTI Test' },
  archive_action_report: { 'zh-CN': '查看人格报告', 'zh-TW': '查看人格報告', en: 'View Report' },
  archive_action_retest: { 'zh-CN': '重新测试人格', 'zh-TW': '重新測試人格', en: 'Retake Test' },
  conf_high: { 'zh-CN': '置信度：高', 'zh-TW': '置信度：高', en: 'Confidence: High' },
  conf_medium: { 'zh-CN': '置信度：中', 'zh-TW': '置信度：中', en: 'Confidence: Medium' },
  conf_low: { 'zh-CN': '置信度：低', 'zh-TW': '置信度：低', en: 'Confidence: Low' },
  notice_prefix: {
    'zh-CN': '以下维度接近中间值：',
    'zh-TW': '以下維度接近中間值：',
    en: 'These dimensions are near the midpoint: ',
  },
  notice_sep: { 'zh-CN': '、', 'zh-TW': '、', en: ', ' },
  notice_paren: { 'zh-CN': '（{{a}}% / {{b}}%）', 'zh-TW': '（{{a}}% / {{b}}%）', en: '({{a}}% / {{b}}%)' },
  notice_suffix: {
    'zh-CN': '。说明这些维度倾向不明显，可能会因情境变化而摆动。',
    'zh-TW': '。說明這些維度傾向不明顯，可能會因情境變化而擺動。',
    en: '. This means the preference is less pronounced and may shift with context.',
  },
  desc_fallback_title: { 'zh-CN': '人格摘要', 'zh-TW': '人格摘要', en: 'Personality Summary' },
  desc_fallback_summary: {
    'zh-CN': '当前类型暂无扩展文案。',
    'zh-TW': '目前類型暫無擴展文案。',
    en: 'No description available for this type.',
  },
  chat_login_required: {
    'zh-CN': '请先登录后再开始对话',
    'zh-TW': '請先登入後再開始對話',
    en: 'Please log in to start chatting',
  },
  chat_response_placeholder: {
    'zh-CN': '…回应正在路上',
    'zh-TW': '…回應正在路上',
    en: '...Response on the way',
  },
  chat_connection_error: { 'zh-CN': '暂时无法连接…', 'zh-TW': '暫時無法連接…', en: 'Unable to connect...' },
  chat_loading: { 'zh-CN': '正在加载…', 'zh-TW': '正在載入…', en: 'Loading...' },
  chat_redirecting: { 'zh-CN': '正在跳转…', 'zh-TW': '正在跳轉…', en: 'Redirecting...' },
  chat_history_title: { 'zh-CN': 'HISTORY · 历史对话', 'zh-TW': 'HISTORY · 歷史對話', en: 'History' },
  chat_no_history: { 'zh-CN': '暂无历史对话', 'zh-TW': '暫無歷史對話', en: 'No chat history' },
  chat_msg_count: { 'zh-CN': '{{count}} 条对话', 'zh-TW': '{{count}} 條對話', en: '{{count}} messages' },
  chat_retry: {
    'zh-CN': '⟳ 连接中断，点击重试',
    'zh-TW': '⟳ 連線中斷，點擊重試',
    en: '⟳ Connection lost. Tap to retry',
  },
  chat_bubble_label: { 'zh-CN': '✦ 人格分析', 'zh-TW': '✦ 人格分析', en: '✦ Personality Analysis' },
  chat_history_btn: { 'zh-CN': '历史对话', 'zh-TW': '歷史對話', en: 'History' },
  chat_back_btn: { 'zh-CN': '返回', 'zh-TW': '返回', en: 'Back' },
  chat_input_placeholder: {
    'zh-CN': '输入人格类型相关问题…',
    'zh-TW': '輸入人格類型相關問題…',
    en: 'Ask about personality types...',
  },
  chat_guide_kicker: { 'zh-CN': '16种人格类型分析', 'zh-TW': '16種人格類型分析', en: '16 Personality Types' },
  chat_guide_title: {
    'zh-CN': '从一个你真正好奇的问题开始',
    'zh-TW': '從一個你真正好奇的問題開始',
    en: 'Start with what you are curious about',
  },
  chat_guide_desc: {
    'zh-CN': '可以点选下方问题，也可以直接输入你对报告、关系、职业或其他人格类型的疑问。',
    'zh-TW': '可以點選下方問題，也可以直接輸入你對報告、關係、職業或其他人格類型的疑問。',
    en: 'Pick a question below, or type your own about your report, relationships, career, or another type.',
  },
  chat_ziwei_coming: {
    'zh-CN': '紫微斗数分析即将开放',
    'zh-TW': '紫微斗數分析即將開放',
    en: 'Ziwei analysis coming soon',
  },
  chat_feature_coming_soon: { 'zh-CN': '即将开发', 'zh-TW': '即將開發', en: 'Coming soon' },
  bubble_who_persona: { 'zh-CN': '✦ 人格分析', 'zh-TW': '✦ 人格分析', en: '✦ Personality Analysis' },
  chat_guide_template_growth: {
    'zh-CN': '我的人格结果和哪类人格最容易互相吸引？',
    'zh-TW': '我的人格結果和哪類人格最容易互相吸引？',
    en: 'Which personality types am I most likely to be drawn to?',
  },
  chat_guide_template_relationship: {
    'zh-CN': '我的人格在亲密关系里最常遇到什么误会？',
    'zh-TW': '我的人格在親密關係裡最常遇到什麼誤會？',
    en: 'What misunderstandings may show up for my personality in close relationships?',
  },
  chat_guide_template_compare: {
    'zh-CN': '我的人格和另一种人格相处时，冲突点通常在哪里？',
    'zh-TW': '我的人格和另一種人格相處時，衝突點通常在哪裡？',
    en: 'Where might my personality clash with another type?',
  },
  chat_guide_template_dimension: {
    'zh-CN': '我的人格在友情里更适合怎样的相处边界？',
    'zh-TW': '我的人格在友情裡更適合怎樣的相處邊界？',
    en: 'What friendship boundaries may fit my personality better?',
  },
  chat_guide_template_career: {
    'zh-CN': '我的人格在职场合作中容易和哪类人互补？',
    'zh-TW': '我的人格在職場合作中容易和哪類人互補？',
    en: 'Which types may complement me best at work?',
  },
  chat_guide_template_stress: {
    'zh-CN': '我的人格和父母或家人沟通时要注意什么？',
    'zh-TW': '我的人格和父母或家人溝通時要注意什麼？',
    en: 'What should I watch for when communicating with family?',
  },
  chat_guide_template_misread: {
    'zh-CN': '如果对方是另一种人格，我该怎么表达需求？',
    'zh-TW': '如果對方是另一種人格，我該怎麼表達需求？',
    en: 'If the other person has a different type, how should I express my needs?',
  },
  chat_guide_template_next_question: {
    'zh-CN': '基于我的报告，你建议我继续问哪三个问题？',
    'zh-TW': '基於我的報告，你建議我繼續問哪三個問題？',
    en: 'Based on my report, what three questions should I ask next?',
  },
  theme_cosmos_label: { 'zh-CN': '星夜', 'zh-TW': '星夜', en: 'Cosmos' },
  theme_neris_label: { 'zh-CN': '薄荷', 'zh-TW': '薄荷', en: 'Mint' },
  theme_aurora_label: { 'zh-CN': '晨光', 'zh-TW': '晨光', en: 'Aurora' },
  theme_void_label: { 'zh-CN': '深渊', 'zh-TW': '深淵', en: 'Void' },
  dim_full_e: { 'zh-CN': '外向', 'zh-TW': '外向', en: 'Extraversion' },
  dim_full_i: { 'zh-CN': '内向', 'zh-TW': '內向', en: 'Introversion' },
  dim_full_n: { 'zh-CN': '直觉', 'zh-TW': '直覺', en: 'Intuition' },
  dim_full_s: { 'zh-CN': '感觉', 'zh-TW': '感覺', en: 'Sensing' },
  dim_full_f: { 'zh-CN': '情感', 'zh-TW': '情感', en: 'Feeling' },
  dim_full_t: { 'zh-CN': '思维', 'zh-TW': '思維', en: 'Thinking' },
  dim_full_j: { 'zh-CN': '判断', 'zh-TW': '判斷', en: 'Judging' },
  dim_full_p: { 'zh-CN': '知觉', 'zh-TW': '知覺', en: 'Perceiving' },
  type_name_intj: { 'zh-CN': '建筑师 · Architect', 'zh-TW': '建築師 · Architect', en: 'Architect' },
  type_name_intp: { 'zh-CN': '逻辑学家 · Logician', 'zh-TW': '邏輯學家 · Logician', en: 'Logician' },
  type_name_entj: { 'zh-CN': '指挥官 · Commander', 'zh-TW': '指揮官 · Commander', en: 'Commander' },
  type_name_entp: { 'zh-CN': '辩论家 · Debater', 'zh-TW': '辯論家 · Debater', en: 'Debater' },
  type_name_infj: { 'zh-CN': '提倡者 · Advocate', 'zh-TW': '提倡者 · Advocate', en: 'Advocate' },
  type_name_infp: { 'zh-CN': '调停者 · Mediator', 'zh-TW': '調停者 · Mediator', en: 'Mediator' },
  type_name_enfj: { 'zh-CN': '主人公 · Protagonist', 'zh-TW': '主人公 · Protagonist', en: 'Protagonist' },
  type_name_enfp: { 'zh-CN': '竞选者 · Campaigner', 'zh-TW': '競選者 · Campaigner', en: 'Campaigner' },
  type_name_istj: { 'zh-CN': '物流师 · Logistician', 'zh-TW': '物流師 · Logistician', en: 'Logistician' },
  type_name_isfj: { 'zh-CN': '守护者 · Defender', 'zh-TW': '守護者 · Defender', en: 'Defender' },
  type_name_estj: { 'zh-CN': '总经理 · Executive', 'zh-TW': '總經理 · Executive', en: 'Executive' },
  type_name_esfj: { 'zh-CN': '执政官 · Consul', 'zh-TW': '執政官 · Consul', en: 'Consul' },
  type_name_istp: { 'zh-CN': '鉴赏家 · Virtuoso', 'zh-TW': '鑑賞家 · Virtuoso', en: 'Virtuoso' },
  type_name_isfp: { 'zh-CN': '探险家 · Adventurer', 'zh-TW': '探險家 · Adventurer', en: 'Adventurer' },
  type_name_estp: { 'zh-CN': '企业家 · Entrepreneur', 'zh-TW': '企業家 · Entrepreneur', en: 'Entrepreneur' },
  type_name_esfp: { 'zh-CN': '表演者 · Entertainer', 'zh-TW': '表演者 · Entertainer', en: 'Entertainer' },
  ...descriptionTexts('title'),
  ...descriptionTexts('summary'),
  ...descriptionTexts('keywords'),
} satisfies TextGroup;
