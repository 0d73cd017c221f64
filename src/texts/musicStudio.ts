import type { TextGroup } from './dictionary';

export const musicStudioTexts = {
  studio_compose_cta: { 'zh-CN': '开 始 创 作', 'zh-TW': '開 始 創 作', en: 'START CREATING' },
  studio_cover_cta: { 'zh-CN': '上 传 改 编', 'zh-TW': '上 傳 改 編', en: 'UPLOAD & ADAPT' },
  studio_audio_cta: { 'zh-CN': '开 启 处 理', 'zh-TW': '開 啟 處 理', en: 'OPEN AUDIO LAB' },
  studio_title_a: { 'zh-CN': '音乐', 'zh-TW': '音樂', en: 'Music' },
  studio_title_b: { 'zh-CN': '创作室', 'zh-TW': '創作室', en: 'Studio' },
  studio_guide: {
    'zh-CN': '选择一种方式开始创作',
    'zh-TW': '選擇一種方式開始創作',
    en: 'Choose a way to start',
  },
  studio_input_ph: {
    'zh-CN': '描述你想听到的音乐',
    'zh-TW': '描述你想聽到的音樂',
    en: 'Describe the music you want to hear',
  },
  studio_input_empty: {
    'zh-CN': '请先写下你的想法',
    'zh-TW': '請先寫下你的想法',
    en: 'Write down your idea first',
  },
  studio_gen_loading: { 'zh-CN': '正在准备...', 'zh-TW': '正在準備...', en: 'Preparing...' },
  studio_gen_btn: { 'zh-CN': '开始', 'zh-TW': '開始', en: 'Start' },
  studio_chip1: { 'zh-CN': '雨夜里的爵士', 'zh-TW': '雨夜裡的爵士', en: 'Jazz on a rainy night' },
  studio_chip2: { 'zh-CN': '海边的夏天', 'zh-TW': '海邊的夏天', en: 'Summer by the sea' },
  studio_chip3: { 'zh-CN': '写给朋友的歌', 'zh-TW': '寫給朋友的歌', en: 'A song for a friend' },
  studio_compose_big: { 'zh-CN': '创作', 'zh-TW': '創作', en: 'Create' },
  studio_compose_small: { 'zh-CN': '一首新歌', 'zh-TW': '一首新歌', en: 'A New Song' },
  studio_compose_sub: {
    'zh-CN': '像制作人那样从零编排',
    'zh-TW': '像製作人那樣從零編排',
    en: 'Arrange from scratch like a producer',
  },
  studio_cover_big: { 'zh-CN': '改编', 'zh-TW': '改編', en: 'Adapt' },
  studio_cover_small: { 'zh-CN': '翻唱 改编', 'zh-TW': '翻唱 改編', en: 'Cover & Adapt' },
  studio_cover_sub: {
    'zh-CN': '上传歌曲 · 重新演绎',
    'zh-TW': '上傳歌曲 · 重新演繹',
    en: 'Upload a song · reinterpret it',
  },
  studio_audio_big: { 'zh-CN': '音频处理', 'zh-TW': '音頻處理', en: 'Audio Lab' },
  studio_audio_small: { 'zh-CN': '剪辑 分轨 改调', 'zh-TW': '剪輯 分軌 改調', en: 'Edit · Stem · Retune' },
  studio_audio_sub: {
    'zh-CN': '人声分离 提取乐器',
    'zh-TW': '人聲分離 提取樂器',
    en: 'Isolate vocals · Extract instruments',
  },
  studio_theme_toggle: { 'zh-CN': '切换主题', 'zh-TW': '切換主題', en: 'Switch theme' },
  studio_mixer_big: { 'zh-CN': '分轨混音', 'zh-TW': '分軌混音', en: 'Stem Mixer' },
  studio_mixer_small: {
    'zh-CN': '多轨叠加 逐轨调音',
    'zh-TW': '多軌疊加 逐軌調音',
    en: 'Multi-Track · Per-Stem',
  },
  studio_mixer_sub: {
    'zh-CN': '分离音轨 · 图形化重新混音',
    'zh-TW': '分離音軌 · 圖形化重新混音',
    en: 'Separate stems · remix visually',
  },
  studio_mixer_cta: { 'zh-CN': '进 入 混 音', 'zh-TW': '進 入 混 音', en: 'OPEN MIXER' },
  studio_nav_guide: {
    open: {
      'zh-CN': '打开 AI 音乐创作导航指引',
      'zh-TW': '打開 AI 音樂創作導航指引',
      en: 'Open AI music studio guide',
    },
    dialog_label: {
      'zh-CN': 'AI 音乐创作导航指引',
      'zh-TW': 'AI 音樂創作導航指引',
      en: 'AI music studio guide',
    },
    step_compose_title: { 'zh-CN': '创作模块', 'zh-TW': '創作模組', en: 'Create' },
    step_compose_body: {
      'zh-CN': '任何人都可以创作自己的歌曲专辑，VESARO音乐编排系统将帮助你轻松的创作你喜欢的音乐。',
      'zh-TW': '任何人都可以創作自己的歌曲專輯，VESARO 音樂編排系統將幫助你輕鬆創作你喜歡的音樂。',
      en: "Anyone can create their own songs and albums. VESARO's music arrangement system helps you make the music you like with ease.",
    },
    step_cover_title: { 'zh-CN': '改编模块', 'zh-TW': '改編模組', en: 'Adapt' },
    step_cover_body: {
      'zh-CN': '当你创作了一首80分的歌曲，通过改编音乐可以针对整曲以及局部进行优化改进，让歌曲达到90分。',
      'zh-TW': '當你創作了一首 80 分的歌曲，透過改編音樂可以針對整曲以及局部進行優化改進，讓歌曲達到 90 分。',
      en: 'When a song is already at 80 points, adaptation helps refine the whole track and its details so it can reach 90.',
    },
    step_mixer_title: { 'zh-CN': '分轨混音台模块', 'zh-TW': '分軌混音台模組', en: 'Stem Mixer' },
    step_mixer_body: {
      'zh-CN':
        '通过分轨混音编排，可以针对每个音轨进一步微调，提升整体质感和细腻度，并进行母带处理成为一首完整专业的作品。',
      'zh-TW':
        '透過分軌混音編排，可以針對每個音軌進一步微調，提升整體質感和細膩度，並進行母帶處理成為一首完整專業的作品。',
      en: 'Stem mixing lets you fine-tune each track, improve texture and detail, then master it into a complete professional work.',
    },
    step_audio_title: { 'zh-CN': '音频处理', 'zh-TW': '音訊處理', en: 'Audio Lab' },
    step_audio_body: {
      'zh-CN': '将歌曲裁剪为铃声，进行改调、改音量、分离人声伴奏等。',
      'zh-TW': '將歌曲裁剪為鈴聲，進行改調、改音量、分離人聲伴奏等。',
      en: 'Trim songs into ringtones, change key, adjust volume, separate vocals and accompaniment, and more.',
    },
    disable: { 'zh-CN': '无需指引', 'zh-TW': '無需指引', en: 'No guide needed' },
    next: { 'zh-CN': '下一步', 'zh-TW': '下一步', en: 'Next' },
    done: { 'zh-CN': '知道了', 'zh-TW': '知道了', en: 'Got it' },
  },
} satisfies TextGroup;
