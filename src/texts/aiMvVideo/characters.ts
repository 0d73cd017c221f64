/*
 * Supplies the wording for the step where lead characters are created, as a plain object that maps
 * message keys to Simplified Chinese, Traditional Chinese and English strings. It has no logic or
 * state: a caller looks up a key, takes the string for its locale and fills in any double-brace
 * tokens itself. The wording covers two routes to a lead, AI generation and picking from the
 * vault, and then browsing versions, selecting one and reporting failures. The type-only import is
 * erased at compile time, so this module adds no runtime dependency on the dictionary.
 */
import type { TextGroup } from '../dictionary';

/**
 * Token names are part of the contract with callers, so keep them spelled alike in the three
 * languages. In character_generating_hint, count is the total number of images, while the three
 * versions per lead and the 16:9 ratio are fixed words: two leads give a count of 6. Changing
 * those words does not change what gets generated, so they must follow the generator. The counter
 * takes current and total, as in "Version 2 / 3". The character_a to character_d entries pair a
 * name with a prompt by letter; edit a pair together, and keep the three translations describing
 * the same person.
 */
export const characters = {
  character_assets_title: {
    'zh-CN': 'MV主角形象创作',
    'zh-TW': 'MV主角形象創作',
    en: 'MV Lead Character Creation',
  },
  character_intro: {
    'zh-CN': '依据剧本中的人物描述生成主角形象，或从仓库选取已有图片。选定的形象会贯穿后续的场景与分镜。',
    'zh-TW': '依據劇本中的人物描述生成主角形象，或從倉庫選取已有圖片。選定的形象會貫穿後續的場景與分鏡。',
    en: "Generate the leads from the script's character descriptions, or pick existing images from your vault. The chosen looks carry through every scene and shot.",
  },
  character_source_aria: { 'zh-CN': '主角形象来源', 'zh-TW': '主角形象來源', en: 'Lead character source' },
  character_mode_ai: {
    'zh-CN': '由AI创作主角形象',
    'zh-TW': '由AI創作主角形象',
    en: 'Create lead character with AI',
  },
  character_mode_vault: { 'zh-CN': '从MV仓库选取', 'zh-TW': '從MV倉庫選取', en: 'Pick from MV Vault' },
  select_image_model: { 'zh-CN': '选择生图模型', 'zh-TW': '選擇生圖模型', en: 'Select image model' },
  character_vault_picker_title: {
    'zh-CN': '从图片仓库 / MV仓库选择主角图',
    'zh-TW': '從圖片倉庫 / MV倉庫選擇主角圖',
    en: 'Choose a lead image from Image / MV Vault',
  },
  character_vault_picker_confirm: { 'zh-CN': '选为主角图', 'zh-TW': '選為主角圖', en: 'Use as Lead Image' },
  vault_character_title: {
    'zh-CN': '仓库主角 {{number}}',
    'zh-TW': '倉庫主角 {{number}}',
    en: 'Vault Lead {{number}}',
  },
  vault_character_prompt: {
    'zh-CN': '用户从创作仓库选定的主角参考图',
    'zh-TW': '使用者從創作倉庫選定的主角參考圖',
    en: 'Lead reference selected from the Creative Vault',
  },
  vault_character_generated_source: {
    'zh-CN': '来自图片仓库或 MV 仓库的生成图片',
    'zh-TW': '來自圖片倉庫或 MV 倉庫的生成圖片',
    en: 'Generated image from Image or MV Vault',
  },
  vault_character_uploaded_source: {
    'zh-CN': '来自图片仓库的上传素材',
    'zh-TW': '來自圖片倉庫的上傳素材',
    en: 'Uploaded asset from Image Vault',
  },
  generate_character_scene: {
    'zh-CN': '生成主角定妆图',
    'zh-TW': '生成主角定妝圖',
    en: 'Generate Character Look Sheets',
  },
  generating_character_scene: { 'zh-CN': '生成中', 'zh-TW': '生成中', en: 'Generating' },
  character_generating_hint: {
    'zh-CN': '正在依据独立人物描述生成 {{count}} 张 16:9 主角形象候选图，每位主角 3 个不同版本。',
    'zh-TW': '正在依據獨立人物描述生成 {{count}} 張 16:9 主角形象候選圖，每位主角 3 個不同版本。',
    en: 'Generating {{count}} independent 16:9 character candidates, three versions for each lead.',
  },
  character_image_pending: {
    'zh-CN': '主角{{character}}候选版本{{variant}}',
    'zh-TW': '主角{{character}}候選版本{{variant}}',
    en: 'Lead {{character}} Candidate {{variant}}',
  },
  character_variant_counter: {
    'zh-CN': '版本 {{current}} / {{total}}',
    'zh-TW': '版本 {{current}} / {{total}}',
    en: 'Version {{current}} / {{total}}',
  },
  previous_character_variant: {
    'zh-CN': '上一张主角形象',
    'zh-TW': '上一張主角形象',
    en: 'Previous character image',
  },
  next_character_variant: {
    'zh-CN': '下一张主角形象',
    'zh-TW': '下一張主角形象',
    en: 'Next character image',
  },
  character_image_generating: {
    'zh-CN': '主角图生成中',
    'zh-TW': '主角圖生成中',
    en: 'Character image generating',
  },
  character_image_failed: { 'zh-CN': '主角图失败', 'zh-TW': '主角圖失敗', en: 'Character image failed' },
  character_image_loading: {
    'zh-CN': '正在读取主角图',
    'zh-TW': '正在讀取主角圖',
    en: 'Loading character image',
  },
  character_image_load_failed: {
    'zh-CN': '主角图读取失败',
    'zh-TW': '主角圖讀取失敗',
    en: 'Character image failed to load',
  },
  selected_character: { 'zh-CN': '已选主角', 'zh-TW': '已選主角', en: 'Selected Character' },
  err_character_script_required: {
    'zh-CN': '请先选定剧本，再生成主角形象。',
    'zh-TW': '請先選定劇本，再生成主角形象。',
    en: 'Select a script before generating the lead character.',
  },
  err_character_description_required: {
    'zh-CN': '当前剧本缺少人物描述，请重新生成或选择包含人物描述的剧本。',
    'zh-TW': '目前劇本缺少人物描述，請重新生成或選擇包含人物描述的劇本。',
    en: 'The current script has no character description. Regenerate or select a script that includes one.',
  },
  err_character_generate_failed: {
    'zh-CN': '主角形象生成失败，请稍后重试',
    'zh-TW': '主角形象生成失敗，請稍後重試',
    en: 'Lead character generation failed. Please try again later.',
  },
  err_character_incomplete: {
    'zh-CN': '主角形象生成结果不完整，请重新生成',
    'zh-TW': '主角形象生成結果不完整，請重新生成',
    en: 'The lead character result is incomplete. Please regenerate.',
  },
  err_character_prompt_required: {
    'zh-CN': '请先填写主角形象图提示词',
    'zh-TW': '請先填寫主角形象圖提示詞',
    en: 'Enter a character image prompt first.',
  },
  err_character_regenerate_failed: {
    'zh-CN': '主角形象图重新生成失败，请稍后重试',
    'zh-TW': '主角形象圖重新生成失敗，請稍後重試',
    en: 'Character image regeneration failed. Please try again later.',
  },
  character_ai_kicker: { 'zh-CN': 'AI 创作', 'zh-TW': 'AI 創作', en: 'AI Creation' },
  character_vault_kicker: { 'zh-CN': '仓库选取', 'zh-TW': '倉庫選取', en: 'From Vault' },
  generated_image_prompt: {
    'zh-CN': '生成图片提示词',
    'zh-TW': '生成圖片提示詞',
    en: 'Image Generation Prompt',
  },
  regenerate: { 'zh-CN': '重新生成', 'zh-TW': '重新生成', en: 'Regenerate' },
  regenerating: { 'zh-CN': '重新生成中', 'zh-TW': '重新生成中', en: 'Regenerating' },
  select_character: { 'zh-CN': '选定主角', 'zh-TW': '選定主角', en: 'Select Character' },
  character_a_name: { 'zh-CN': '主角 A', 'zh-TW': '主角 A', en: 'Lead A' },
  character_a_prompt: {
    'zh-CN': '24 岁城市独立音乐人，短发，冷色风衣，眼神克制但坚定。适合雨夜、霓虹、屋顶舞台等情绪剧情。',
    'zh-TW': '24 歲城市獨立音樂人，短髮，冷色風衣，眼神克制但堅定。適合雨夜、霓虹、屋頂舞台等情緒劇情。',
    en: 'A 24-year-old urban indie musician with short hair, a cool-toned trench coat, and restrained but determined eyes. Fits rainy nights, neon, rooftop stages, and emotional drama.',
  },
  character_b_name: { 'zh-CN': '主角 B', 'zh-TW': '主角 B', en: 'Lead B' },
  character_b_prompt: {
    'zh-CN': '温暖自然的海边歌者，浅色外套，表情松弛，适合落日、慢镜头、群像合唱和回忆段落。',
    'zh-TW': '溫暖自然的海邊歌者，淺色外套，表情鬆弛，適合落日、慢鏡頭、群像合唱和回憶段落。',
    en: 'A warm, natural seaside singer in a light jacket with a relaxed expression. Fits sunsets, slow shots, ensemble choruses, and memory scenes.',
  },
  character_c_name: { 'zh-CN': '主角 C', 'zh-TW': '主角 C', en: 'Lead C' },
  character_c_prompt: {
    'zh-CN': '赛博城市中的信号追踪者，蓝紫机能夹克，动作敏捷，适合电子感、光流、数据空间和高能快切。',
    'zh-TW': '賽博城市中的信號追蹤者，藍紫機能夾克，動作敏捷，適合電子感、光流、資料空間和高能快切。',
    en: 'A signal tracker in a cyber city, wearing a blue-purple tech jacket and moving with agility. Fits electronic texture, light streams, data spaces, and fast cutting.',
  },
  character_d_name: { 'zh-CN': '主角 D', 'zh-TW': '主角 D', en: 'Lead D' },
  character_d_prompt: {
    'zh-CN': '梦境列车的年轻旅人，深绿长外套，带一点超现实气质，适合星尘、公路、空镜和开放结尾。',
    'zh-TW': '夢境列車的年輕旅人，深綠長外套，帶一點超現實氣質，適合星塵、公路、空鏡和開放結尾。',
    en: 'A young traveler on a dream train, wearing a deep green long coat with a surreal presence. Fits stardust, roads, scenic inserts, and open endings.',
  },
} satisfies TextGroup;
