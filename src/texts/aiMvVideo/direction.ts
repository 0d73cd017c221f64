/*
 * Supplies the wording for the creative direction step, where the user picks an MV type, writes a
 * brief, sets lead count, visual styles and aspect ratio, and then starts script generation. The
 * strings follow that path: choices first, then the cost hint and the confirmation that options
 * will lock, then progress and the errors that can stop or end a run. They describe rules but
 * enforce none, so a limit quoted here has to match the code that checks it. Callers choose the
 * locale and replace the tokens.
 */
import type { TextGroup } from '../dictionary';

/**
 * The style messages state linked rules. Normally one to three styles may be chosen, and scripts
 * without one are left to AI: two styles for three scripts leave one script to AI. Single-style
 * creation needs exactly one style, used for all three scripts, and the all-AI option excludes
 * both. The script count is written into several strings as a literal 3 or "three", so a new count
 * means editing them together. The two locked notices differ in meaning: the song page cannot be
 * changed, while the MV page still lets the selected script be opened and revised, so they are not
 * interchangeable.
 */
export const direction = {
  creative_direction: { 'zh-CN': '创意方向', 'zh-TW': '創意方向', en: 'Creative Direction' },
  choose_mv_type: { 'zh-CN': '选择MV类型', 'zh-TW': '選擇MV類型', en: 'Choose an MV type' },
  creative_brief_title: { 'zh-CN': '创意描述', 'zh-TW': '創意描述', en: 'Creative Brief' },
  creative_brief_badge: { 'zh-CN': '必填', 'zh-TW': '必填', en: 'Required' },
  creative_brief_placeholder: {
    'zh-CN': '描述你想看到的故事、人物、场景或情绪，例如：雨夜的城市里，两个人在末班车站重逢。',
    'zh-TW': '描述你想看到的故事、人物、場景或情緒，例如：雨夜的城市裡，兩個人在末班車站重逢。',
    en: 'Describe the story, characters, places, or mood you want. For example: two people meet again at the last bus stop on a rainy night.',
  },
  protagonist_count_title: { 'zh-CN': '主角人数', 'zh-TW': '主角人數', en: 'Lead Characters' },
  protagonist_count_decrease: {
    'zh-CN': '减少主角人数',
    'zh-TW': '減少主角人數',
    en: 'Fewer lead characters',
  },
  protagonist_count_increase: {
    'zh-CN': '增加主角人数',
    'zh-TW': '增加主角人數',
    en: 'More lead characters',
  },
  visual_style_title: { 'zh-CN': '视觉风格模式', 'zh-TW': '視覺風格模式', en: 'Visual Style Modes' },
  visual_style_note: {
    'zh-CN': '可勾选单一风格创作多个剧本，也可以指定1-3个风格模式，未指定的由AI创作',
    'zh-TW': '可勾選單一風格創作多個劇本，也可以指定1-3個風格模式，未指定的由AI創作',
    en: 'Use one selected style for multiple scripts, or specify 1–3 style modes; unspecified scripts are created by AI.',
  },
  visual_style_single_creation: {
    'zh-CN': '单一风格创作',
    'zh-TW': '單一風格創作',
    en: 'Single-style creation',
  },
  visual_style_single_creation_note: {
    'zh-CN': '后续 3 个剧本统一使用同一风格',
    'zh-TW': '後續 3 個劇本統一使用同一風格',
    en: 'Use one style for all three scripts',
  },
  visual_style_ai_creation: { 'zh-CN': '全部由AI创作', 'zh-TW': '全部由AI創作', en: 'All styles by AI' },
  visual_style_ai_creation_note: {
    'zh-CN': '启用后，三个剧本全部不指定风格模式，由AI分别创作',
    'zh-TW': '啟用後，三個劇本全部不指定風格模式，由AI分別創作',
    en: 'When enabled, AI creates a distinct style for each of the three scripts',
  },
  visual_style_script_slot: { 'zh-CN': '剧本 {{count}}', 'zh-TW': '劇本 {{count}}', en: 'Script {{count}}' },
  visual_style_original_slot: { 'zh-CN': '随剧本原创', 'zh-TW': '隨劇本原創', en: 'Original with script' },
  visual_style_select_aria: {
    'zh-CN': '选择视觉风格：{{name}}',
    'zh-TW': '選擇視覺風格：{{name}}',
    en: 'Select visual style: {{name}}',
  },
  visual_style_remove_aria: {
    'zh-CN': '取消第 {{order}} 个视觉风格：{{name}}',
    'zh-TW': '取消第 {{order}} 個視覺風格：{{name}}',
    en: 'Remove visual style {{order}}: {{name}}',
  },
  visual_style_preview_aria: {
    'zh-CN': '查看视觉风格原图：{{name}}',
    'zh-TW': '查看視覺風格原圖：{{name}}',
    en: 'View full visual style image: {{name}}',
  },
  visual_style_expand: {
    'zh-CN': '展开视觉风格模式',
    'zh-TW': '展開視覺風格模式',
    en: 'Expand visual style modes',
  },
  visual_style_collapse: {
    'zh-CN': '收起视觉风格模式',
    'zh-TW': '收起視覺風格模式',
    en: 'Collapse visual style modes',
  },
  ratio_title: { 'zh-CN': '最终视频画幅比例', 'zh-TW': '最終影片畫幅比例', en: 'Final Video Aspect Ratio' },
  select_direction: { 'zh-CN': '选定方向', 'zh-TW': '選定方向', en: 'Select Direction' },

  generate_mv_scripts: { 'zh-CN': '生成MV剧本', 'zh-TW': '生成MV劇本', en: 'Generate MV Scripts' },
  mv_script_cost_hint: {
    'zh-CN': '包含后续MV剧本资产、主角形象资产、场景资产的消耗；重新生成另计。',
    'zh-TW': '包含後續MV劇本資產、主角形象資產、場景資產的消耗；重新生成另計。',
    en: 'Includes the subsequent MV script, character, and scene asset costs. Regeneration is charged separately.',
  },
  generate_mv_scripts_confirm_title: {
    'zh-CN': '确认生成MV剧本',
    'zh-TW': '確認生成MV劇本',
    en: 'Generate MV Scripts',
  },
  generate_mv_scripts_confirm_message: {
    'zh-CN': '生成MV剧本后本页面选项将锁定不可更改',
    'zh-TW': '生成MV劇本後本頁面選項將鎖定且不可更改',
    en: 'After generating MV scripts, the options on this page will be locked and cannot be changed.',
  },
  mv_page_locked_notice: {
    'zh-CN':
      '当前剧本分支已生成分镜，常规生产设置已锁定；仍可打开已选剧本进行调整，确认后将重新进入后续流程。',
    'zh-TW':
      '目前劇本分支已生成分鏡，常規生產設定已鎖定；仍可開啟已選劇本進行調整，確認後將重新進入後續流程。',
    en: 'This branch already has storyboards, so regular production settings are locked. You can still open and revise the selected script, then continue through the later steps again.',
  },
  song_page_locked_notice: {
    'zh-CN': '剧本依据这一页的内容创作，所以这里现在不能更改。',
    'zh-TW': '劇本依據這一頁的內容創作，所以這裡現在不能更改。',
    en: 'The scripts are based on this page, so it can’t be changed now.',
  },
  generating_mv_scripts: { 'zh-CN': '生成中', 'zh-TW': '生成中', en: 'Generating' },
  reset_workflow_title: { 'zh-CN': '清空这一步？', 'zh-TW': '清空這一步？', en: 'Clear This Step?' },
  reset_workflow_message: {
    'zh-CN': '歌曲、歌词、歌曲分析和创意方向都会清空。',
    'zh-TW': '歌曲、歌詞、歌曲分析和創意方向都會清空。',
    en: 'This clears the song, its lyrics and analysis, and the creative direction.',
  },
  reset_workflow: { 'zh-CN': '重置', 'zh-TW': '重設', en: 'Reset' },
  script_generating_hint: {
    'zh-CN': '正在生成 3 个剧本方向，并为每个剧本生成配套人物场景示意图。',
    'zh-TW': '正在生成 3 個劇本方向，並為每個劇本生成配套人物場景示意圖。',
    en: 'Generating 3 script directions and a matching character-scene image for each one.',
  },
  err_script_song_required: {
    'zh-CN': '请先选择歌曲',
    'zh-TW': '請先選擇歌曲',
    en: 'Choose a song first',
  },
  err_script_mv_type_required: {
    'zh-CN': '请先选择MV类型',
    'zh-TW': '請先選擇MV類型',
    en: 'Choose an MV type first',
  },
  err_script_ratio_required: {
    'zh-CN': '请先选择画幅比例',
    'zh-TW': '請先選擇畫幅比例',
    en: 'Choose an aspect ratio first',
  },
  err_visual_style_required: {
    'zh-CN': '请选择 1–3 个视觉风格模式',
    'zh-TW': '請選擇 1–3 個視覺風格模式',
    en: 'Choose 1–3 visual style modes',
  },
  err_single_visual_style_required: {
    'zh-CN': '“单一风格创作”需要且只能选择 1 个视觉风格模式',
    'zh-TW': '「單一風格創作」需要且只能選擇 1 個視覺風格模式',
    en: 'Single-style creation requires exactly one visual style mode',
  },
  err_visual_style_mode_conflict: {
    'zh-CN': '“全部由AI创作”不能与具体风格模式或“单一风格创作”同时使用',
    'zh-TW': '「全部由AI創作」不能與具體風格模式或「單一風格創作」同時使用',
    en: 'All styles by AI cannot be combined with selected modes or single-style creation',
  },
  err_creative_brief_required: {
    'zh-CN': '请补充创意描述后再生成MV剧本',
    'zh-TW': '請補充創意描述後再生成MV劇本',
    en: 'Add a creative brief before generating MV scripts',
  },
  err_timestamped_lyrics_required: {
    'zh-CN': '有人声音乐必须先识别或提供带时间戳的歌词',
    'zh-TW': '有人聲音樂必須先識別或提供帶時間戳的歌詞',
    en: 'Music with vocals requires timestamped lyrics before script generation',
  },
  err_script_generate_failed: {
    'zh-CN': 'MV剧本生成失败，请稍后重试',
    'zh-TW': 'MV劇本生成失敗，請稍後重試',
    en: 'MV script generation failed. Please try again later.',
  },
  err_script_generation_stalled: {
    'zh-CN': 'MV剧本生成等待超时，请重新生成',
    'zh-TW': 'MV劇本生成等待逾時，請重新生成',
    en: 'MV script generation timed out. Please generate it again.',
  },
  err_script_incomplete: {
    'zh-CN': '生成结果不完整，请重新生成MV剧本',
    'zh-TW': '生成結果不完整，請重新生成MV劇本',
    en: 'The generated result is incomplete. Please generate MV scripts again.',
  },
  song_duration_value: {
    'zh-CN': '时长 {{duration}}',
    'zh-TW': '時長 {{duration}}',
    en: 'Duration {{duration}}',
  },
  duration_loading: { 'zh-CN': '读取中', 'zh-TW': '讀取中', en: 'Loading' },
  err_song_duration_required: {
    'zh-CN': '歌曲时长尚未读取完成，请等待波形加载后重试',
    'zh-TW': '歌曲時長尚未讀取完成，請等待波形載入後重試',
    en: 'The song duration is not ready. Wait for the waveform to load and try again.',
  },
  err_music_reference_required: {
    'zh-CN': '音频结构计划尚未就绪',
    'zh-TW': '音訊結構計畫尚未就緒',
    en: 'The music reference plan is not ready',
  },
} satisfies TextGroup;
