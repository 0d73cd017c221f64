/*
 * Gathers the wording of the music creation page into one flat object, from choosing a mode and
 * model through lyrics, generation progress and errors to playing and saving the result. Entries
 * written here are mixed with four groups spread in from neighbouring modules, so style, guide and
 * studio texts are looked up the same way as local ones. Nothing is computed here: the values in
 * double braces are left for the caller to fill. Position in the object matters where a spread
 * group and a local entry share a key, because the later one wins.
 */
import type { TextGroup } from './dictionary';
import { genreGuideTexts, styleGuideTexts } from './musicGuides';
import { musicStudioTexts } from './musicStudio';
import { musicStyleTexts } from './musicStyles';

/**
 * Local entries after genreGuideTexts, such as lyrics_label, override the first two spreads, but
 * the last two override everything above them. Limits are repeated as prose, so a changed rule
 * needs every mention updated: 8 characters appears in simple_inspiration_min and
 * gen_err_inspiration_required, 24 hours in cta_new_confirm_msg, vault_guide and gen_expired.
 * Counts are inserted as given: completed 2, total 5 and remaining 3 read "Showing 2 of 5. 3 still
 * generating.", so the caller must make them add up. The Chinese endings of the
 * music_capability_state_ keys belong to the lookup name and must not be translated. Leading
 * spaces and line breaks in values are deliberate text, kept as written.
 */
export const music = {
  page_title: { 'zh-CN': ' 创作', 'zh-TW': ' 創作', en: 'Create' },
  page_title_sub: { 'zh-CN': '音乐', 'zh-TW': '音樂', en: 'Music' },
  page_title_en: { 'zh-CN': 'Create · Music', 'zh-TW': 'Create · Music', en: 'Compose your own melody' },
  mode_switch_aria: { 'zh-CN': '创作模式切换', 'zh-TW': '創作模式切換', en: 'Creation mode switch' },
  mode_simple: { 'zh-CN': '简易模式', 'zh-TW': '簡易模式', en: 'Simple' },
  mode_simple_desc: { 'zh-CN': '快速成歌', 'zh-TW': '快速成歌', en: 'Fast start' },
  mode_pro: { 'zh-CN': '专业模式', 'zh-TW': '專業模式', en: 'Pro' },
  mode_pro_desc: { 'zh-CN': '完整编排', 'zh-TW': '完整編排', en: 'Full control' },

  music_model_aria: { 'zh-CN': '音乐模型选择', 'zh-TW': '音樂模型選擇', en: 'Music model selection' },
  music_model_m0: { 'zh-CN': '音乐模型M0', 'zh-TW': '音樂模型M0', en: 'Music Model M0' },
  music_model_m0_desc: {
    'zh-CN': '听感丰富，结构灵活',
    'zh-TW': '聽感豐富，結構靈活',
    en: 'Rich sound, flexible structure',
  },
  music_model_m1: { 'zh-CN': '音乐模型M1', 'zh-TW': '音樂模型M1', en: 'Music Model M1' },
  music_model_m1_desc: {
    'zh-CN': '旋律抓耳，出品率高',
    'zh-TW': '旋律抓耳，出品率高',
    en: 'Catchy melodies, consistently strong results',
  },
  music_model_m2: { 'zh-CN': '音乐模型M2', 'zh-TW': '音樂模型M2', en: 'Music Model M2' },
  music_model_m2_desc: {
    'zh-CN': '旋律跳跃，小众气质',
    'zh-TW': '旋律跳躍，小眾氣質',
    en: 'Playful melodies with an alternative edge',
  },
  music_model_m3: { 'zh-CN': '音乐模型M3', 'zh-TW': '音樂模型M3', en: 'Music Model M3' },
  music_model_m3_desc: {
    'zh-CN': '混音质感，精细控制',
    'zh-TW': '混音質感，精細控制',
    en: 'Mixing depth, precise control',
  },

  simple_inspiration_title: {
    'zh-CN': '请描述音乐的创作方向',
    'zh-TW': '請描述音樂的創作方向',
    en: 'Describe the creative direction',
  },
  simple_inspiration_desc: {
    'zh-CN': '一句话、一个画面或一段故事都可以。',
    'zh-TW': '一句話、一個畫面或一段故事都可以。',
    en: 'A sentence, a picture in your mind or a short story will do.',
  },
  simple_inspiration_min: {
    'zh-CN': '至少输入 8 个字，当前 {{count}} 字',
    'zh-TW': '至少輸入 8 個字，目前 {{count}} 字',
    en: 'Enter at least 8 characters. Current: {{count}}',
  },
  simple_style_title: {
    'zh-CN': '选择大致风格和氛围',
    'zh-TW': '選擇大致風格和氛圍',
    en: 'Pick the broad style and mood',
  },
  simple_style_desc: {
    'zh-CN': '只选关键方向即可，未选择的部分会由模型自由发挥。',
    'zh-TW': '只選關鍵方向即可，未選擇的部分會由模型自由發揮。',
    en: 'Choose only the key direction. Unselected details stay open for the model.',
  },
  simple_mood_hint: {
    'zh-CN': '最多选 2 个氛围，避免互相矛盾',
    'zh-TW': '最多選 2 個氛圍，避免互相矛盾',
    en: 'Up to 2 moods. Avoid contradictory choices.',
  },
  simple_vocal_title: {
    'zh-CN': '决定是否有人声',
    'zh-TW': '決定是否有人聲',
    en: 'Choose vocals or instrumental',
  },
  simple_vocal_desc: {
    'zh-CN': '有人声会走作词作曲链路，纯音乐会走纯音乐链路。',
    'zh-TW': '有人聲會走作詞作曲流程，純音樂會走純音樂流程。',
    en: 'Vocals use the song-writing path. Instrumental uses the instrumental path.',
  },
  simple_vocal_with: { 'zh-CN': '有人声', 'zh-TW': '有人聲', en: 'Vocals' },
  simple_vocal_with_desc: {
    'zh-CN': 'AI 会根据创作方向写词',
    'zh-TW': 'AI 會根據創作方向寫詞',
    en: 'AI writes from your direction',
  },
  simple_vocal_instrumental: { 'zh-CN': '纯音乐', 'zh-TW': '純音樂', en: 'Instrumental' },
  simple_vocal_instrumental_desc: {
    'zh-CN': '不写歌词，专注旋律与编曲',
    'zh-TW': '不寫歌詞，專注旋律與編曲',
    en: 'No lyrics, focus on melody',
  },
  simple_lyrics_title: { 'zh-CN': '歌词', 'zh-TW': '歌詞', en: 'Lyrics' },
  simple_lyrics_desc: {
    'zh-CN': '由 AI 根据创作方向写词，生成后可以修改。',
    'zh-TW': '由 AI 根據創作方向寫詞，生成後可以修改。',
    en: 'AI writes them from your direction; edit them afterwards.',
  },
  simple_lyrics_ai_hint: {
    'zh-CN': '先写好创作方向，再生成歌词',
    'zh-TW': '先寫好創作方向，再生成歌詞',
    en: 'Write the creative direction first, then generate lyrics',
  },
  simple_lyrics_display_ph: {
    'zh-CN': '生成的歌词会显示在这里',
    'zh-TW': '生成的歌詞會顯示在這裡',
    en: 'Generated lyrics appear here',
  },
  simple_open_pro: { 'zh-CN': '尝试专业模式编排', 'zh-TW': '嘗試專業模式編排', en: 'Try pro arrangement' },

  page_idx: { 'zh-CN': '01', 'zh-TW': '01', en: '01' },
  card_genre_title: { 'zh-CN': '风 格 流 派', 'zh-TW': '風 格 流 派', en: 'Genre' },
  card_mood_title: { 'zh-CN': '情 绪 氛 围', 'zh-TW': '情 緒 氛 圍', en: 'Mood & Atmosphere' },
  card_rhythm_title: { 'zh-CN': '节 奏 与 调 式', 'zh-TW': '節 奏 與 調 式', en: 'Rhythm & Key' },
  card_inst_title: { 'zh-CN': '乐 器 配 置', 'zh-TW': '樂 器 配 置', en: 'Instruments' },
  card_vocal_title: { 'zh-CN': '人 声', 'zh-TW': '人 聲', en: 'Vocal' },
  card_desc_title: { 'zh-CN': '描 述 与 语 言', 'zh-TW': '描 述 與 語 言', en: 'Description & Language' },
  optional_tag: { 'zh-CN': '可选', 'zh-TW': '可選', en: 'optional' },
  required_tag: { 'zh-CN': '必填', 'zh-TW': '必填', en: 'required' },
  important_tag: { 'zh-CN': '重要', 'zh-TW': '重要', en: 'important' },
  genre_primary: { 'zh-CN': '主要', 'zh-TW': '主要', en: 'Primary' },
  genre_secondary: { 'zh-CN': '次要', 'zh-TW': '次要', en: 'Secondary' },
  genre_multi_hint: {
    'zh-CN': '最多选 2 个 · 第 1 个为主要,第 2 个为次要',
    'zh-TW': '最多選 2 個 · 第 1 個為主要,第 2 個為次要',
    en: 'Up to 2 · 1st = Primary, 2nd = Secondary',
  },
  duration_mode_any: { 'zh-CN': '不限制', 'zh-TW': '不限制', en: 'Any' },
  duration_mode_specify: { 'zh-CN': '指定时间', 'zh-TW': '指定時間', en: 'Specify' },
  tempo_mode_specify: { 'zh-CN': '指定参考速度', 'zh-TW': '指定參考速度', en: 'Set Reference Tempo' },
  duration_min_unit: { 'zh-CN': '分', 'zh-TW': '分', en: 'min' },
  duration_sec_unit: { 'zh-CN': '秒', 'zh-TW': '秒', en: 'sec' },
  duration_range_hint: {
    'zh-CN': '范围 10 秒 ~ 6 分钟',
    'zh-TW': '範圍 10 秒 ~ 6 分鐘',
    en: 'Range 10s ~ 6min',
  },
  duration_ref_note: {
    'zh-CN': '时长为参考值，用于引导歌词长度与段落数；成品歌曲实际时长由模型生成决定，不保证精确秒数。',
    'zh-TW': '時長為參考值，用於引導歌詞長度與段落數；成品歌曲實際時長由模型生成決定，不保證精確秒數。',
    en: 'Duration is a reference that guides lyric length and section count. The actual length of the generated song is decided by the model and is not guaranteed to be exact.',
  },
  duration_unlimited_label: { 'zh-CN': '不限制', 'zh-TW': '不限制', en: 'Any' },

  ...musicStyleTexts,
  ...genreGuideTexts,

  inst_custom_label: { 'zh-CN': '自 定 义', 'zh-TW': '自 定 義', en: 'Custom Instrument' },
  inst_add: { 'zh-CN': '添加乐器', 'zh-TW': '新增樂器', en: 'Add Instrument' },
  inst_multi_hint: {
    'zh-CN': '建议 3-5 件 · 最多 8 件',
    'zh-TW': '建議 3-5 件 · 最多 8 件',
    en: 'Recommend 3-5 · Max 8',
  },
  inst_relation_label: { 'zh-CN': '乐 器 关 系', 'zh-TW': '樂 器 關 係', en: 'Instrument Roles' },
  inst_relation_ph: {
    'zh-CN':
      '请描述乐器的主、次关系,或用于点缀等 —— 例:钢琴为主旋律,贝斯与鼓铺垫节奏骨架,小提琴在副歌进入烘托情绪,萨克斯在间奏点缀。',
    'zh-TW':
      '請描述樂器的主、次關係,或用於點綴等 —— 例:鋼琴為主旋律,貝斯與鼓鋪墊節奏骨架,小提琴在副歌進入烘托情緒,薩克斯風在間奏點綴。',
    en: 'Describe the lead/supporting roles, or which instruments add color — e.g. piano carries the melody, bass and drums form the rhythm spine, strings build emotion in the chorus, sax decorates the bridge.',
  },

  language_guide_open_aria: {
    'zh-CN': '查看语言支持说明',
    'zh-TW': '查看語言支援說明',
    en: 'View language support notes',
  },
  language_guide_title: { 'zh-CN': '语言支持说明', 'zh-TW': '語言支援說明', en: 'Language support' },
  language_guide_message: {
    'zh-CN':
      'M0、M3 在专业模式支持 11 种语言，M1、M2 支持中文、英语、日语、韩语和粤语。小语种效果可能不稳定，可通过输入同语种歌词并调整用词发音来优化。',
    'zh-TW':
      'M0、M3 在專業模式支援 11 種語言，M1、M2 支援中文、英語、日語、韓語和粵語。小語種效果可能不穩定，可透過輸入同語種歌詞並調整用詞發音來優化。',
    en: 'M0 and M3 support 11 languages in Pro mode. M1 and M2 support Chinese, English, Japanese, Korean, and Cantonese. Less common languages may be less stable; lyrics in the same language with suitable wording and pronunciation can improve results.',
  },
  model_switch_language_title: { 'zh-CN': '切换音乐模型', 'zh-TW': '切換音樂模型', en: 'Switch music model' },
  model_switch_language_message: {
    'zh-CN': '{{model}} 不支持{{language}}，是否要切换？切换后请重新选择语言。',
    'zh-TW': '{{model}} 不支援{{language}}，是否要切換？切換後請重新選擇語言。',
    en: '{{model}} does not support {{language}}. Switch models? Please select a language again after switching.',
  },
  model_switch_yes: { 'zh-CN': '是', 'zh-TW': '是', en: 'Yes' },
  model_switch_no: { 'zh-CN': '否', 'zh-TW': '否', en: 'No' },

  desc_meta: {
    'zh-CN': '创作方向 · {{language}}',
    'zh-TW': '創作方向 · {{language}}',
    en: 'Direction · {{language}}',
  },
  desc_meta_instrumental: {
    'zh-CN': '创作方向 · 纯音乐',
    'zh-TW': '創作方向 · 純音樂',
    en: 'Direction · Instrumental',
  },
  creation_type_label: { 'zh-CN': '创作类型', 'zh-TW': '創作類型', en: 'Creation Type' },
  inspiration_label: { 'zh-CN': '创作方向', 'zh-TW': '創作方向', en: 'Direction' },
  inspiration_ph: {
    'zh-CN': '请描述创作主题、场景画面、情绪氛围或一段故事，AI会以此作为创作方向',
    'zh-TW': '請描述創作主題、場景畫面、情緒氛圍或一段故事，AI會以此作為創作方向',
    en: 'Describe the theme, scene, emotional atmosphere, or a short story. AI will use it as the creative direction.',
  },
  inspiration_foot: { 'zh-CN': '创作方向', 'zh-TW': '創作方向', en: 'DIRECTION' },
  song_title_label: { 'zh-CN': '歌曲名称', 'zh-TW': '歌曲名稱', en: 'Song Title' },
  song_title_ph: { 'zh-CN': '可以由AI创作或自定义', 'zh-TW': '可以由AI創作或自訂', en: 'Name your song' },

  lyrics_label: { 'zh-CN': '歌 词', 'zh-TW': '歌 詞', en: 'Lyrics' },
  lyrics_ph: { 'zh-CN': '在此输入歌词', 'zh-TW': '在此輸入歌詞', en: 'Enter lyrics here' },
  lyrics_foot: {
    'zh-CN': '好歌词+好章法=大幅提升质量',
    'zh-TW': '好歌詞+好章法=大幅提升品質',
    en: 'Great lyrics + great style = quality boost',
  },
  lyrics_mode_manual: { 'zh-CN': '自定义输入', 'zh-TW': '自訂輸入', en: 'Manual' },
  lyrics_mode_edit: { 'zh-CN': '修改歌词', 'zh-TW': '修改歌詞', en: 'Edit Lyrics' },
  lyrics_mode_ai: { 'zh-CN': 'AI 生成', 'zh-TW': 'AI 生成', en: 'AI Generate' },
  lyrics_manual_ph: {
    'zh-CN':
      '在此输入你的歌词(支持换行):\n\n[Verse 1]\n霓虹在雨里闪烁\n我的影子很安静\n\n[Chorus]\n走过的街\n还在轻轻地唱……',
    'zh-TW':
      '在此輸入你的歌詞(支援換行):\n\n[Verse 1]\n霓虹在雨裡閃爍\n我的影子很安靜\n\n[Chorus]\n走過的街\n還在輕輕地唱……',
    en: "Write your lyrics here (line breaks supported):\n\n[Verse 1]\nNeon flickers in the rain\nMy shadow keeps so still\n\n[Chorus]\nStreets I've walked\nAre still softly singing...",
  },
  lyrics_ai_gen_btn: { 'zh-CN': '生成歌词', 'zh-TW': '生成歌詞', en: 'Generate Lyrics' },
  lyrics_ai_generating: { 'zh-CN': '生成中...', 'zh-TW': '生成中...', en: 'Generating...' },
  lyrics_ai_filled: {
    'zh-CN': '歌词已生成 · 可直接在此微调',
    'zh-TW': '歌詞已生成 · 可直接在此微調',
    en: 'Lyrics generated · Edit directly here',
  },
  lyrics_ai_error: {
    'zh-CN': '生成失败，请重试',
    'zh-TW': '生成失敗，請重試',
    en: 'Generation failed, please retry',
  },
  lyrics_ai_confirm_title: { 'zh-CN': '清空已有歌词', 'zh-TW': '清空已有歌詞', en: 'Clear Existing Lyrics' },
  lyrics_ai_confirm_msg: {
    'zh-CN': '重新由 AI 生成将清空当前已有的歌词内容，是否继续？',
    'zh-TW': '重新由 AI 生成將清空目前已有的歌詞內容，是否繼續？',
    en: 'AI generation will clear the current lyrics. Continue?',
  },
  lyrics_ai_confirm_ok: { 'zh-CN': '确认清空', 'zh-TW': '確認清空', en: 'Clear & Continue' },
  lyrics_ai_confirm_cancel: { 'zh-CN': '取消', 'zh-TW': '取消', en: 'Cancel' },
  lyrics_ai_guide: {
    'zh-CN': 'AI 将根据上方的「创作方向」自动创作歌词，请先详细说明想要的歌曲主题、情感与风格。',
    'zh-TW': 'AI 將根據上方的「創作方向」自動創作歌詞，請先詳細說明想要的歌曲主題、情感與風格。',
    en: 'AI will generate lyrics based on the creative direction above. Describe the song theme, emotion, and style first.',
  },
  desc_hint: {
    'zh-CN': '写得越具体，歌曲越贴近你的想法',
    'zh-TW': '寫得越具體，歌曲越貼近你的想法',
    en: 'The more concrete, the closer the song comes to your idea',
  },

  cta_cost_label: { 'zh-CN': '生成成本', 'zh-TW': '生成成本', en: 'Cost' },
  cta_eta_label: { 'zh-CN': '预计', 'zh-TW': '預計', en: 'ETA' },
  cta_eta_value: { 'zh-CN': '~60秒', 'zh-TW': '~60秒', en: '~60s' },
  cta_eta_value_m1: { 'zh-CN': '约1–15分钟', 'zh-TW': '約1–15分鐘', en: '~1–15 min' },
  cta_btn: { 'zh-CN': '生 成 音 乐', 'zh-TW': '生 成 音 樂', en: 'GENERATE' },
  cta_btn_regenerate: { 'zh-CN': '重 新 生 成 音 乐', 'zh-TW': '重 新 生 成 音 樂', en: 'REGENERATE' },
  cta_qty_label: { 'zh-CN': '数量', 'zh-TW': '數量', en: 'Qty' },
  cta_gen_multi: { 'zh-CN': 'AI生成音乐', 'zh-TW': 'AI生成音樂', en: 'AI Generate Music' },
  cta_new_btn: { 'zh-CN': '新建创作', 'zh-TW': '新建創作', en: 'New' },
  cta_new_confirm_title: { 'zh-CN': '新建创作', 'zh-TW': '新建創作', en: 'New Creation' },
  cta_new_confirm_msg: {
    'zh-CN': '生成的音乐都在音乐仓库中，但没有点击保存的音乐只保留 24 小时。确定要开始新的创作吗？',
    'zh-TW': '生成的音樂都在音樂倉庫中，但沒有點擊儲存的音樂只保留 24 小時。確定要開始新的創作嗎？',
    en: 'All generated music is in the Music Vault, but songs that you have not saved are kept for 24 hours only. Start a new creation?',
  },
  vault_guide: {
    'zh-CN': '已生成的音乐请到创作仓库进行管理，未保存入库的音乐会在24小时后失效。',
    'zh-TW': '已生成的音樂請到創作倉庫進行管理，未儲存入庫的音樂會在24小時後失效。',
    en: 'Manage generated music in Creative Vault. Music not saved to the vault expires after 24 hours.',
  },

  gen_creating: { 'zh-CN': '正在创作', 'zh-TW': '正在創作', en: 'Composing' },
  gen_yours: { 'zh-CN': '属于你', 'zh-TW': '屬於你', en: 'your own' },
  gen_melody: { 'zh-CN': ' 的旋律', 'zh-TW': ' 的旋律', en: ' melody' },
  gen_step1: { 'zh-CN': '理解创作方向', 'zh-TW': '理解創作方向', en: 'Reading your direction' },
  generating_status: {
    'zh-CN': '正在创作音乐，点击星链玩玩吧',
    'zh-TW': '正在創作音樂，點擊星鏈玩玩吧',
    en: 'Composing your music\nTap the starlinks to play',
  },
  music_queue_waiting: { 'zh-CN': '排队中，请稍候', 'zh-TW': '排隊中，請稍候', en: 'Queued, please wait' },
  music_queue_reconciling: {
    'zh-CN': '供应商结果确认中，请稍候',
    'zh-TW': '供應商結果確認中，請稍候',
    en: 'Confirming the provider result, please wait',
  },
  music_queue_overdue: {
    'zh-CN': '这次比平时久，歌曲仍在生成，请稍候',
    'zh-TW': '這次比平時久，歌曲仍在生成，請稍候',
    en: 'This is taking longer than usual\nYour song is still being made',
  },
  music_queue_offline: {
    'zh-CN': '等待网络恢复',
    'zh-TW': '等待網路恢復',
    en: 'Waiting for the connection',
  },
  music_queue_cancel: { 'zh-CN': '取消任务', 'zh-TW': '取消任務', en: 'Cancel task' },
  music_capability_state_正常: { 'zh-CN': '正常', 'zh-TW': '正常', en: 'Available' },
  music_capability_state_关闭: { 'zh-CN': '关闭', 'zh-TW': '關閉', en: 'Closed' },
  music_capability_state_异常关闭: { 'zh-CN': '异常关闭', 'zh-TW': '異常關閉', en: 'Unavailable' },
  music_capability_unavailable: {
    'zh-CN': '能力状态暂不可用',
    'zh-TW': '能力狀態暫不可用',
    en: 'Capability status is unavailable',
  },
  music_model_unavailable: {
    'zh-CN': '该音乐模型暂不可用',
    'zh-TW': '該音樂模型暫不可用',
    en: 'This music model is unavailable',
  },
  gen_step2: { 'zh-CN': '谱写旋律与和声', 'zh-TW': '譜寫旋律與和聲', en: 'Writing melody and harmony' },
  gen_step3: { 'zh-CN': '编排乐器与人声', 'zh-TW': '編排樂器與人聲', en: 'Arranging instruments and vocals' },
  gen_step4: { 'zh-CN': '混音与润色', 'zh-TW': '混音與潤色', en: 'Mixing and polishing' },
  gen_complete: { 'zh-CN': '创作完成', 'zh-TW': '創作完成', en: 'Done' },

  gen_err_prefix: { 'zh-CN': '生成失败：', 'zh-TW': '生成失敗：', en: 'Generation failed: ' },
  gen_err_no_auth: {
    'zh-CN': '未登录或登录已过期，请重新登录',
    'zh-TW': '未登入或登入已過期，請重新登入',
    en: 'Not signed in. Please log in again.',
  },
  gen_price_changed: {
    'zh-CN': '生成音乐现在需要{{price}}，确认请再点一次',
    'zh-TW': '生成音樂現在需要{{price}}，確認請再點一次',
    en: 'Generating music now costs {{price}}. Tap again to confirm.',
  },
  gen_price_unknown: {
    'zh-CN': '未能确认剩余次数，生成音乐可能需要积分，继续请再点一次',
    'zh-TW': '未能確認剩餘次數，生成音樂可能需要積分，繼續請再點一次',
    en: 'Your free uses could not be checked, so generating music may cost points. Tap again to continue.',
  },
  gen_err_unknown: { 'zh-CN': '未知错误', 'zh-TW': '未知錯誤', en: 'Unknown error' },
  gen_err_platform: {
    'zh-CN': '平台链接异常，请稍后重试',
    'zh-TW': '平台連結異常，請稍後重試',
    en: 'Platform connection error. Please try again later.',
  },
  gen_err_interrupted: {
    'zh-CN': '网络异常中断，歌曲可能仍在后台生成，成功后将自动恢复到当前页面',
    'zh-TW': '網路異常中斷，歌曲可能仍在後台生成，成功後將自動恢復到目前頁面',
    en: 'Connection interrupted. The song may still be generating and will return to this page automatically when ready.',
  },
  gen_err_inspiration_required: {
    'zh-CN': '创作方向为必填项,请至少输入 8 个字',
    'zh-TW': '創作方向為必填項,請至少輸入 8 個字',
    en: 'Creative direction is required. Please enter at least 8 characters.',
  },
  gen_err_empty_both: {
    'zh-CN': '创作方向或歌词至少填写一项',
    'zh-TW': '創作方向或歌詞至少填寫一項',
    en: 'Fill in at least one: direction or lyrics',
  },
  gen_err_simple_ai_lyrics_required: {
    'zh-CN': '简易模式有人声时，必须先使用 AI 生成歌词',
    'zh-TW': '簡易模式有人聲時，必須先使用 AI 生成歌詞',
    en: 'In Simple mode with vocals, generate AI lyrics first.',
  },
  gen_err_lyrics_too_long: {
    'zh-CN': '当前音乐模型的歌词不能超过 {{max}} 个字符',
    'zh-TW': '目前音樂模型的歌詞不能超過 {{max}} 個字元',
    en: 'Lyrics cannot exceed {{max}} characters for the selected music model.',
  },
  gen_lyrics_auto: {
    'zh-CN': '歌词由 AI 自动创作',
    'zh-TW': '歌詞由 AI 自動創作',
    en: 'Lyrics written by AI',
  },
  gen_cancel_failed: {
    'zh-CN': '未能取消，歌曲可能仍在后台生成，成功后将自动恢复到当前页面',
    'zh-TW': '未能取消，歌曲可能仍在後台生成，成功後將自動恢復到目前頁面',
    en: 'The song could not be cancelled. It may still be generating, and will appear here when it is ready.',
  },
  gen_cancel_unanswered: {
    'zh-CN': '未能确认是否已取消。如果歌曲仍在生成，完成后会出现在音乐仓库',
    'zh-TW': '未能確認是否已取消。如果歌曲仍在生成，完成後會出現在音樂倉庫',
    en: 'We could not confirm the cancellation. If the song is still being made, it will appear in your Music Library.',
  },
  lyrics_ai_offer: {
    'zh-CN': 'AI 歌词已写好，你写的内容没有被替换。',
    'zh-TW': 'AI 歌詞已寫好，你寫的內容沒有被替換。',
    en: 'The AI lyrics are ready. What you wrote has been kept.',
  },
  lyrics_ai_use: { 'zh-CN': '改用 AI 歌词', 'zh-TW': '改用 AI 歌詞', en: 'Use the AI lyrics' },
  lyrics_replace_title: {
    'zh-CN': '替换你写的歌词？',
    'zh-TW': '取代你寫的歌詞？',
    en: 'Replace Your Lyrics?',
  },
  lyrics_replace_msg: {
    'zh-CN': 'AI 歌词会替换现在的歌词。',
    'zh-TW': 'AI 歌詞會取代現在的歌詞。',
    en: 'The AI lyrics take the place of the current ones.',
  },
  gen_recovering: {
    'zh-CN': '网络中断 · 正在找回本次生成…',
    'zh-TW': '網路中斷 · 正在找回本次生成…',
    en: 'Connection lost · recovering this session…',
  },
  gen_recovered: {
    'zh-CN': '网络曾中断,已为你找回本次生成的歌曲',
    'zh-TW': '網路曾中斷,已為你找回本次生成的歌曲',
    en: 'Connection was interrupted — recovered the song generated in this session.',
  },
  gen_expired: {
    'zh-CN': '上次生成的音乐已不在创作仓库，未保存的音乐会在24小时后失效。',
    'zh-TW': '上次生成的音樂已不在創作倉庫，未儲存的音樂會在24小時後失效。',
    en: 'The music you generated last time is no longer in your vault. Unsaved music expires after 24 hours.',
  },
  gen_unsent: {
    'zh-CN': '上次有 {{songs}} 首歌还没开始生成，没有扣费。',
    'zh-TW': '上次有 {{songs}} 首歌還沒開始生成，沒有扣費。',
    en: 'Songs not started last time: {{songs}}. They cost nothing.',
  },
  gen_batch_in_progress: {
    'zh-CN': '已展示 {{completed}}/{{total}} 首，另有 {{remaining}} 首仍在生成',
    'zh-TW': '已展示 {{completed}}/{{total}} 首，另有 {{remaining}} 首仍在生成',
    en: 'Showing {{completed}} of {{total}}. {{remaining}} still generating.',
  },

  result_name: { 'zh-CN': '无题', 'zh-TW': '無題', en: 'Untitled' },
  result_play: { 'zh-CN': '播放', 'zh-TW': '播放', en: 'Play' },
  result_pause: { 'zh-CN': '暂停', 'zh-TW': '暫停', en: 'Pause' },
  result_download: { 'zh-CN': '下载', 'zh-TW': '下載', en: 'Download' },
  result_save: { 'zh-CN': '保存入库', 'zh-TW': '儲存入庫', en: 'Save to vault' },
  result_saving: { 'zh-CN': '入库中...', 'zh-TW': '入庫中...', en: 'Saving...' },
  result_saved: { 'zh-CN': '已入库', 'zh-TW': '已入庫', en: 'Saved' },
  result_expired: { 'zh-CN': '已过期', 'zh-TW': '已過期', en: 'Expired' },

  custom_ph_genre: { 'zh-CN': '输入风格...', 'zh-TW': '輸入風格...', en: 'Enter genre...' },
  custom_ph_mood: { 'zh-CN': '输入情绪...', 'zh-TW': '輸入情緒...', en: 'Enter mood...' },
  custom_ph_groove: { 'zh-CN': '如:三连音...', 'zh-TW': '如:三連音...', en: 'e.g. Triplet...' },
  custom_ph_inst: { 'zh-CN': '如:埙、笙...', 'zh-TW': '如:壎、笙...', en: 'e.g. Xun, Sheng...' },
  custom_ph_voice: {
    'zh-CN': '如:少年音、女中音...',
    'zh-TW': '如:少年音、女中音...',
    en: 'e.g. Teen voice, mezzo...',
  },
  custom_ph_lang: { 'zh-CN': '输入语言...', 'zh-TW': '輸入語言...', en: 'Enter language...' },
  none_selected: { 'zh-CN': '未选择', 'zh-TW': '未選擇', en: 'None selected' },

  ...styleGuideTexts,
  ...musicStudioTexts,
} satisfies TextGroup;
