/*
 * Supplies the wording for the scene design step, in which scene images are generated from the
 * script, reused from existing assets or chosen from the vault, and then confirmed. The strings
 * mark the gates around that flow: every lead needs a selected image before scenes can start, and
 * all canonical scene assets must be confirmed before storyboards. Messages exist both for the
 * whole batch and for a single scene, so a partial failure can be reported and retried one image
 * at a time. The object is static data; callers pick the locale and fill the tokens.
 */
import type { TextGroup } from '../dictionary';

/**
 * Token order may differ between languages, so fill tokens by name and not by position. With
 * failed 2 and total 5, the batch message starts "2/5" in Chinese and "2 of 5" in English. The
 * scene_plan_ keys speak of scene images as a batch, while scene_generate_new and
 * scene_regenerate_single label the action for one scene. scene_location_title needs both index
 * and title, giving for instance "Script Scene 2 · Rooftop"; scene_location_fallback needs only
 * the index, so it still reads properly when there is no title. The zero points in
 * mv_included_asset are fixed text, not a computed price.
 */
export const scenes = {
  mv_included_asset: { 'zh-CN': '0 积分（套餐内）', 'zh-TW': '0 積分（套餐內）', en: '0 points (included)' },
  scene_plan_failed: {
    'zh-CN': '场景图生成失败',
    'zh-TW': '場景圖生成失敗',
    en: 'Failed to generate scene images',
  },
  scene_generate_batch_partial: {
    'zh-CN': '{{failed}}/{{total}} 个场景图生成失败，可单独重试',
    'zh-TW': '{{failed}}/{{total}} 個場景圖生成失敗，可單獨重試',
    en: '{{failed}} of {{total}} scene images failed. Retry them individually.',
  },
  scene_characters_required: {
    'zh-CN': '请先为每位主角选定一张已生成的形象照',
    'zh-TW': '請先為每位主角選定一張已生成的形象照',
    en: 'Select one generated image for each lead character first',
  },
  scene_confirm_failed: {
    'zh-CN': '场景资产确认失败',
    'zh-TW': '場景資產確認失敗',
    en: 'Failed to confirm the scene asset',
  },
  scene_generate_failed: {
    'zh-CN': '场景规范图生成失败',
    'zh-TW': '場景規範圖生成失敗',
    en: 'Failed to generate the canonical scene image',
  },
  scene_plan_title: { 'zh-CN': '场景设计', 'zh-TW': '場景設計', en: 'Scene Design' },
  scene_plan_regenerate: {
    'zh-CN': '重新生成场景图',
    'zh-TW': '重新生成場景圖',
    en: 'Regenerate Scene Images',
  },
  scene_planning: { 'zh-CN': '正在生成场景图', 'zh-TW': '正在生成場景圖', en: 'Generating Scene Images' },
  scene_plan_generate: { 'zh-CN': '生成场景图', 'zh-TW': '生成場景圖', en: 'Generate Scene Images' },
  scene_location_title: {
    'zh-CN': '剧本场景{{index}} · {{title}}',
    'zh-TW': '劇本場景{{index}} · {{title}}',
    en: 'Script Scene {{index}} · {{title}}',
  },
  scene_location_fallback: {
    'zh-CN': '核心场景 {{index}}',
    'zh-TW': '核心場景 {{index}}',
    en: 'Core Scene {{index}}',
  },
  scene_units: {
    'zh-CN': '覆盖 {{count}} 个镜头段落',
    'zh-TW': '覆蓋 {{count}} 個鏡頭段落',
    en: 'Covers {{count}} shot sections',
  },
  scene_confirmed: { 'zh-CN': '场景已确认', 'zh-TW': '場景已確認', en: 'Scene Confirmed' },
  scene_status_matched: {
    'zh-CN': '可复用已有素材',
    'zh-TW': '可重用既有素材',
    en: 'Reusable asset available',
  },
  scene_status_unmatched: { 'zh-CN': '待创建规范图', 'zh-TW': '待建立規範圖', en: 'Canonical image needed' },
  scene_asset_pending: {
    'zh-CN': '尚未确认场景规范图',
    'zh-TW': '尚未確認場景規範圖',
    en: 'No canonical scene confirmed',
  },
  scene_image_prompt: { 'zh-CN': '场景图提示词', 'zh-TW': '場景圖提示詞', en: 'Scene Image Prompt' },
  scene_image_prompt_unavailable: {
    'zh-CN': '未保存该场景图的提示词',
    'zh-TW': '未儲存該場景圖的提示詞',
    en: 'No prompt was saved for this scene image',
  },
  scene_reuse_options: {
    'zh-CN': '可复用素材（{{count}}）',
    'zh-TW': '可重用素材（{{count}}）',
    en: 'Reusable assets ({{count}})',
  },
  scene_reuse_option: {
    'zh-CN': '已有场景 {{index}}',
    'zh-TW': '既有場景 {{index}}',
    en: 'Existing Scene {{index}}',
  },
  scene_generating: { 'zh-CN': '正在生成', 'zh-TW': '正在生成', en: 'Generating' },
  scene_generate_new: { 'zh-CN': '生成场景图', 'zh-TW': '生成場景圖', en: 'Generate Scene Image' },
  scene_regenerate_single: { 'zh-CN': '重新生成', 'zh-TW': '重新生成', en: 'Regenerate' },
  scene_select_from_vault: { 'zh-CN': '从仓库选择', 'zh-TW': '從倉庫選擇', en: 'Choose from Vault' },
  scene_vault_picker_title: {
    'zh-CN': '选择场景规范图',
    'zh-TW': '選擇場景規範圖',
    en: 'Choose Canonical Scene Image',
  },
  scene_use_vault_asset: { 'zh-CN': '使用此场景图', 'zh-TW': '使用此場景圖', en: 'Use This Scene Image' },
  err_storyboard_scene_confirmation_required: {
    'zh-CN': '请先确认全部场景规范资产',
    'zh-TW': '請先確認全部場景規範資產',
    en: 'Confirm all canonical scene assets first',
  },
} satisfies TextGroup;
