/*
 * Supplies the wording for working with generated MV scripts: switching between script branches,
 * waiting for text and stills, retrying a failed image, adjusting a script and previewing its
 * scenes and clips. The strings reflect an order in which script text arrives first and its still
 * image follows, so an image failure is worded as leaving the text in place. Several messages warn
 * about later steps, because changing a script affects the characters, scenes, storyboards and
 * videos built on it. The object only stores text; callers decide when a message applies, choose
 * the locale and replace the tokens.
 */
import type { TextGroup } from '../dictionary';

/**
 * Keep the scope of the two destructive warnings apart. Recreating the set deletes the old scripts
 * with their characters, scenes, storyboards and videos, even if the new run fails; adjusting one
 * script deletes its storyboards, and step 4 stops showing their videos. The change confirmation
 * asks whether to regenerate the still, and its answers are regenerate_script_image and
 * save_content_only, so those three must be reworded together. English puts some counts in
 * brackets, as in "storyboards (1)", which reads correctly for any number. The English protagonist
 * labels end in a space, which trimming would remove, running label and description together; the
 * Chinese full-width colon needs none.
 */
export const scripts = {
  branch_not_ready: {
    'zh-CN': '剧本分支尚未创建，请刷新项目后重试',
    'zh-TW': '劇本分支尚未建立，請重新整理專案後重試',
    en: 'The script branch is not ready. Refresh the project and try again.',
  },
  branch_switch_failed: {
    'zh-CN': '剧本分支切换失败，请刷新后重试',
    'zh-TW': '劇本分支切換失敗，請重新整理後重試',
    en: 'Could not switch script branches. Refresh and try again.',
  },
  branch_switching: { 'zh-CN': '正在切换', 'zh-TW': '正在切換', en: 'Switching' },
  branch_enter: { 'zh-CN': '进入此分支创作', 'zh-TW': '進入此分支創作', en: 'Open This Branch' },
  branch_current: { 'zh-CN': '当前创作分支', 'zh-TW': '目前創作分支', en: 'Current Branch' },
  branch_not_started: { 'zh-CN': '尚未开始', 'zh-TW': '尚未開始', en: 'Not started' },
  branch_character_progress: {
    'zh-CN': '主角资产 {{count}} 张',
    'zh-TW': '主角資產 {{count}} 張',
    en: '{{count}} character assets',
  },
  branch_storyboard_progress: {
    'zh-CN': '分镜 {{count}} 个',
    'zh-TW': '分鏡 {{count}} 個',
    en: '{{count}} storyboards',
  },
  recreate_mv_scripts: {
    'zh-CN': '重新创作一组MV剧本',
    'zh-TW': '重新創作一組MV劇本',
    en: 'Recreate a Script Set',
  },
  recreate_mv_scripts_confirm_title: {
    'zh-CN': '确认重新创作MV剧本',
    'zh-TW': '確認重新創作MV劇本',
    en: 'Recreate MV Scripts',
  },
  recreate_mv_scripts_confirm_message: {
    'zh-CN': '重新创作会删除旧剧本及其主角、场景、分镜和视频内容，即使本次生成失败也不会恢复',
    'zh-TW': '重新創作會刪除舊劇本及其主角、場景、分鏡和影片內容，即使本次生成失敗也不會恢復',
    en: 'Recreating deletes the old scripts and their characters, scenes, storyboards, and videos. They will not be restored if this generation fails.',
  },
  recreate_deletes_storyboards: {
    'zh-CN': '《{{title}}》：删除 {{count}} 个分镜',
    'zh-TW': '《{{title}}》：刪除 {{count}} 個分鏡',
    en: '“{{title}}”: deletes its storyboards ({{count}})',
  },

  script_image_style_notice: {
    'zh-CN': '剧本照片仅体现整体风格，主角场景后续可以调整，剧本可以在详情页中重新调整生成',
    'zh-TW': '劇本照片僅呈現整體風格，主角與場景後續可以調整，劇本可以在詳情頁中重新調整生成',
    en: 'Script stills only show the overall style. Lead characters and scenes can be adjusted later, and the script can be revised and regenerated from its details page.',
  },
  script_pending_title: {
    'zh-CN': '剧本 {{count}} 生成中',
    'zh-TW': '劇本 {{count}} 生成中',
    en: 'Script {{count}} Generating',
  },
  script_pending_direction: {
    'zh-CN': '正在分析歌曲和创意方向',
    'zh-TW': '正在分析歌曲和創意方向',
    en: 'Reading the song and creative direction',
  },
  script_pending_summary: {
    'zh-CN': '剧本文字生成后会自动更新到这里，配套剧照随后继续生成。',
    'zh-TW': '劇本文字生成後會自動更新到這裡，配套劇照隨後繼續生成。',
    en: 'The script text will appear here first, then the matching still image will continue generating.',
  },
  script_pending_body: {
    'zh-CN': 'MV剧本正在生成中，请稍候。',
    'zh-TW': 'MV劇本正在生成中，請稍候。',
    en: 'The MV script is being generated. Please wait.',
  },
  script_pending_tag_script: { 'zh-CN': '剧本生成中', 'zh-TW': '劇本生成中', en: 'Script pending' },
  script_pending_tag_image: { 'zh-CN': '剧照排队中', 'zh-TW': '劇照排隊中', en: 'Still queued' },
  script_empty_generate_first: {
    'zh-CN': '请先回到流程 1，选择 MV 类型和画幅比例后点击“生成MV剧本”。',
    'zh-TW': '請先回到流程 1，選擇 MV 類型和畫幅比例後點擊「生成MV劇本」。',
    en: 'Go back to step 1, choose an MV type and aspect ratio, then generate MV scripts.',
  },
  script_image_generating: { 'zh-CN': '剧照生成中', 'zh-TW': '劇照生成中', en: 'Still image generating' },
  script_image_failed: { 'zh-CN': '示意图失败', 'zh-TW': '示意圖失敗', en: 'Image failed' },
  script_image_failed_desc: {
    'zh-CN': '人物场景示意图未生成成功，可单独重试。',
    'zh-TW': '人物場景示意圖未生成成功，可單獨重試。',
    en: 'The character-scene image failed. You can retry it alone.',
  },
  script_image_points_insufficient: {
    'zh-CN': '积分不足，文字剧本已保留；补充积分后可单独重试示意图。',
    'zh-TW': '積分不足，文字劇本已保留；補充積分後可單獨重試示意圖。',
    en: 'Insufficient points. The script text was saved; add points and retry this image.',
  },
  script_image_grid_insufficient: {
    'zh-CN': '创作仓库格子不足，文字剧本已保留；清理或扩容后可单独重试示意图。',
    'zh-TW': '創作倉庫格子不足，文字劇本已保留；清理或擴容後可單獨重試示意圖。',
    en: 'Insufficient vault capacity. The script text was saved; free space or expand capacity, then retry this image.',
  },
  retry_image: { 'zh-CN': '重试图片', 'zh-TW': '重試圖片', en: 'Retry Image' },
  retrying: { 'zh-CN': '重试中', 'zh-TW': '重試中', en: 'Retrying' },
  image_preview_loading: {
    'zh-CN': '正在读取已保存图片',
    'zh-TW': '正在讀取已儲存圖片',
    en: 'Loading saved image',
  },
  image_preview_load_failed: {
    'zh-CN': '已保存图片读取失败',
    'zh-TW': '已儲存圖片讀取失敗',
    en: 'Saved image failed to load',
  },
  retry_preview: { 'zh-CN': '重新加载预览', 'zh-TW': '重新載入預覽', en: 'Reload Preview' },
  err_script_image_retry_failed: {
    'zh-CN': '剧本示意图重试失败，请稍后再试',
    'zh-TW': '劇本示意圖重試失敗，請稍後再試',
    en: 'Script image retry failed. Please try again later.',
  },
  adjust_script: { 'zh-CN': '调整剧本', 'zh-TW': '調整劇本', en: 'Adjust Script' },
  adjusting_script: { 'zh-CN': '调整中', 'zh-TW': '調整中', en: 'Adjusting' },
  confirm_adjust_script: { 'zh-CN': '确认调整', 'zh-TW': '確認調整', en: 'Apply Adjustment' },
  script_change_confirm_title: {
    'zh-CN': '确认剧本更改',
    'zh-TW': '確認劇本更改',
    en: 'Confirm Script Changes',
  },
  script_change_discards_storyboards: {
    'zh-CN': '已生成的 {{count}} 个分镜会被删除，之后需要重新生成。第 4 步不再显示它们的视频。',
    'zh-TW': '已生成的 {{count}} 個分鏡會被刪除，之後需要重新生成。第 4 步不再顯示它們的影片。',
    en: 'This deletes the storyboards made so far ({{count}}). They have to be generated again. Step 4 no longer shows their videos.',
  },
  script_change_confirm_message: {
    'zh-CN':
      '确认后将使用当前修改内容替换原剧本。是否同时重新生成剧照？后续所有环节都会采用更新后的剧本内容。',
    'zh-TW':
      '確認後將使用目前修改內容替換原劇本。是否同時重新生成劇照？後續所有環節都會採用更新後的劇本內容。',
    en: 'Confirming will replace the original script with these changes. Regenerate the still image too? Every later step will use the updated script.',
  },
  regenerate_script_image: { 'zh-CN': '需要重新生成', 'zh-TW': '需要重新生成', en: 'Regenerate' },
  save_content_only: { 'zh-CN': '仅修改内容', 'zh-TW': '僅修改內容', en: 'Save Content Only' },
  script_title_label: { 'zh-CN': '剧本标题', 'zh-TW': '劇本標題', en: 'Script Title' },
  script_body_label: { 'zh-CN': '剧本内容', 'zh-TW': '劇本內容', en: 'Script Content' },
  script_tags_label: { 'zh-CN': '剧本标签', 'zh-TW': '劇本標籤', en: 'Script Tags' },
  err_script_edit_required: {
    'zh-CN': '剧本标题、正文和主角描述不能为空',
    'zh-TW': '劇本標題、正文和主角描述不能為空',
    en: 'The title, script content, and lead descriptions are required.',
  },
  err_script_adjust_failed: {
    'zh-CN': 'MV剧本调整失败，请稍后重试',
    'zh-TW': 'MV劇本調整失敗，請稍後重試',
    en: 'MV script adjustment failed. Please try again later.',
  },
  protagonist_1_label: { 'zh-CN': '主角1：', 'zh-TW': '主角1：', en: 'Lead 1: ' },
  protagonist_2_label: { 'zh-CN': '主角2：', 'zh-TW': '主角2：', en: 'Lead 2: ' },
  selected_script: { 'zh-CN': '已选剧本', 'zh-TW': '已選劇本', en: 'Selected' },
  selected_script_summary_kicker: { 'zh-CN': '已选剧本', 'zh-TW': '已選劇本', en: 'Selected Script' },
  selected_script_empty_title: {
    'zh-CN': '尚未选定剧本',
    'zh-TW': '尚未選定劇本',
    en: 'No script selected yet',
  },
  script_purpose_text: {
    'zh-CN': '已选剧本会作为后续主角形象、分镜头设计和视频生成配置的剧情蓝本。',
    'zh-TW': '已選劇本會作為後續主角形象、分鏡頭設計和影片生成配置的劇情藍本。',
    en: 'The selected script becomes the story blueprint for character assets, storyboard design, and video generation settings.',
  },
  script_assets_review_notice: {
    'zh-CN': '剧本已修改，请评估素材是否需要重新生成',
    'zh-TW': '劇本已修改，請評估素材是否需要重新生成',
    en: 'The script has changed. Review whether these assets should be regenerated.',
  },
  scenes_review_notice: {
    'zh-CN': '片段或主角已修改，请评估场景图是否需要重新生成',
    'zh-TW': '片段或主角已修改，請評估場景圖是否需要重新生成',
    en: 'The segments or characters have changed. Review whether the scene images should be regenerated.',
  },
  song_duration: { 'zh-CN': '歌曲时长', 'zh-TW': '歌曲時長', en: 'Song Duration' },
  duration_fit_label: { 'zh-CN': '时长适配', 'zh-TW': '時長適配', en: 'Duration fit' },
  script_preview: { 'zh-CN': '剧本预览', 'zh-TW': '劇本預覽', en: 'Script Preview' },
  view_original_image: { 'zh-CN': '查看原图', 'zh-TW': '檢視原圖', en: 'View Original Image' },
  loading_original_image: { 'zh-CN': '正在读取原图', 'zh-TW': '正在讀取原圖', en: 'Loading original image' },
  original_image_load_failed: {
    'zh-CN': '原图读取失败',
    'zh-TW': '原圖讀取失敗',
    en: 'Failed to load the original image',
  },
  retry_original_image: { 'zh-CN': '重新读取', 'zh-TW': '重新讀取', en: 'Reload' },
  script_scenes_title: {
    'zh-CN': '详细场景描述',
    'zh-TW': '詳細場景描述',
    en: 'Detailed scene descriptions',
  },
  script_scene_label: { 'zh-CN': '场景{{index}}', 'zh-TW': '場景{{index}}', en: 'Scene {{index}}' },
  script_segments_title: { 'zh-CN': '片段画面预设', 'zh-TW': '片段畫面預設', en: 'Clip visual presets' },
  script_segment_label: { 'zh-CN': '片段{{index}}', 'zh-TW': '片段{{index}}', en: 'Clip {{index}}' },
} satisfies TextGroup;
