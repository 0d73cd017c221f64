import type { TextGroup } from '../dictionary';

export const song = {
  choose_song: { 'zh-CN': '选择歌曲', 'zh-TW': '選擇歌曲', en: 'Choose a song' },
  choose_song_hint: {
    'zh-CN': '上传本地音乐或从音乐仓库选取',
    'zh-TW': '上傳本機音樂或從音樂倉庫選取',
    en: 'Upload local audio or pick from Music Vault',
  },
  music_mode_label: { 'zh-CN': '音乐类型', 'zh-TW': '音樂類型', en: 'Music type' },
  music_mode_vocal: { 'zh-CN': '有人声音乐', 'zh-TW': '有人聲音樂', en: 'Music with Vocals' },
  music_mode_instrumental: { 'zh-CN': '纯音乐', 'zh-TW': '純音樂', en: 'Instrumental' },
  uploading: { 'zh-CN': '上传中', 'zh-TW': '上傳中', en: 'Uploading' },
  local_upload: { 'zh-CN': '本地上传', 'zh-TW': '本機上傳', en: 'Upload' },
  local_song_title_label: { 'zh-CN': '歌曲名称', 'zh-TW': '歌曲名稱', en: 'Song title' },
  local_song_title_placeholder: {
    'zh-CN': '请输入歌曲名称',
    'zh-TW': '請輸入歌曲名稱',
    en: 'Enter the song title',
  },
  music_vault: { 'zh-CN': '音乐仓库', 'zh-TW': '音樂倉庫', en: 'Music Vault' },
  source_music_vault: { 'zh-CN': '音乐仓库', 'zh-TW': '音樂倉庫', en: 'Music Vault' },
  source_local_upload: { 'zh-CN': '本地上传', 'zh-TW': '本機上傳', en: 'Local Upload' },
  untitled_song: { 'zh-CN': '未命名歌曲', 'zh-TW': '未命名歌曲', en: 'Untitled Song' },
  untitled_image: { 'zh-CN': '未命名图片', 'zh-TW': '未命名圖片', en: 'Untitled Image' },
  local_audio_fallback: { 'zh-CN': '本地音频', 'zh-TW': '本機音訊', en: 'Local Audio' },
  err_session_expired: {
    'zh-CN': '登录状态已失效，请重新登录',
    'zh-TW': '登入狀態已失效，請重新登入',
    en: 'Session expired. Please sign in again.',
  },
  err_api_abnormal: { 'zh-CN': '接口返回异常', 'zh-TW': '介面返回異常', en: 'Unexpected API response' },
  err_no_analyzable_audio: {
    'zh-CN': '该歌曲没有可分析的音频地址',
    'zh-TW': '該歌曲沒有可分析的音訊位址',
    en: 'This song has no analyzable audio URL',
  },
  err_upload_failed: {
    'zh-CN': '本地音频上传失败',
    'zh-TW': '本機音訊上傳失敗',
    en: 'Local audio upload failed',
  },

  library_title: {
    'zh-CN': '从音乐仓库选择歌曲',
    'zh-TW': '從音樂倉庫選擇歌曲',
    en: 'Choose from Music Vault',
  },
  library_song_meta: {
    'zh-CN': '{{genre}} · {{duration}} · {{bpm}}',
    'zh-TW': '{{genre}} · {{duration}} · {{bpm}}',
    en: '{{genre}} · {{duration}} · {{bpm}}',
  },
  untagged_genre: { 'zh-CN': '未标记风格', 'zh-TW': '未標記風格', en: 'No genre' },
  bpm_unknown: { 'zh-CN': 'BPM 未知', 'zh-TW': 'BPM 未知', en: 'BPM unknown' },
  loading_library: {
    'zh-CN': '正在读取音乐仓库...',
    'zh-TW': '正在讀取音樂倉庫...',
    en: 'Loading Music Vault...',
  },
  empty_library: {
    'zh-CN': '暂无可选择的已入库歌曲',
    'zh-TW': '暫無可選擇的已入庫歌曲',
    en: 'No saved songs available',
  },
  loading_image_library: {
    'zh-CN': '正在读取图片仓库...',
    'zh-TW': '正在讀取圖片倉庫...',
    en: 'Loading Image Vault...',
  },
  empty_image_library: {
    'zh-CN': '暂无可选择的图片',
    'zh-TW': '暫無可選擇的圖片',
    en: 'No images available',
  },
  err_library_load_failed: {
    'zh-CN': '音乐仓库加载失败',
    'zh-TW': '音樂倉庫載入失敗',
    en: 'Failed to load Music Vault',
  },

  waveform_empty: {
    'zh-CN': '选择歌曲后显示波形图',
    'zh-TW': '選擇歌曲後顯示波形圖',
    en: 'Waveform appears after a song is selected',
  },
  waveform_loading: { 'zh-CN': '波形加载中…', 'zh-TW': '波形載入中…', en: 'Loading waveform...' },
  waveform_audio_lab_prefix: {
    'zh-CN': '需要裁剪、变速或分轨处理，请前往',
    'zh-TW': '需要裁剪、變速或分軌處理，請前往',
    en: 'Need trimming, tempo changes, or stem separation? Go to',
  },
  audio_lab_link: { 'zh-CN': '音频处理', 'zh-TW': '音訊處理', en: 'Audio Lab' },
  mv_song_duration_advice_title: { 'zh-CN': '创作建议', 'zh-TW': '創作建議', en: 'Creation tip' },
  mv_song_duration_advice_prefix: {
    'zh-CN': '建议先从1分钟以内的歌曲进行创作，以便获得更好体验和编排经验，可通过“',
    'zh-TW': '建議先從1分鐘以內的歌曲進行創作，以便獲得更好體驗和編排經驗，可透過「',
    en: 'For a better first experience, start with a song under 1 minute. You can use "',
  },
  mv_song_duration_advice_suffix: {
    'zh-CN': '”对歌曲片段进行裁剪后再从音乐仓库选择，建议1分钟以内',
    'zh-TW': '」對歌曲片段進行裁剪後再從音樂倉庫選擇，建議1分鐘以內',
    en: '" to trim a song clip, then choose it from Music Vault. Songs under 1 minute are recommended.',
  },
  err_wave_load_failed: {
    'zh-CN': '音频波形加载失败',
    'zh-TW': '音訊波形載入失敗',
    en: 'Failed to load waveform',
  },

  recognize_lyrics: { 'zh-CN': '识别歌词', 'zh-TW': '識別歌詞', en: 'Recognize Lyrics' },
  recognizing_lyrics: { 'zh-CN': '识别中', 'zh-TW': '識別中', en: 'Recognizing' },
  lyrics_input_label: { 'zh-CN': '输入歌词', 'zh-TW': '輸入歌詞', en: 'Enter Lyrics' },
  lyrics_local_hint: {
    'zh-CN': '本地上传歌曲需要补充歌词，可手动输入或识别歌词。',
    'zh-TW': '本機上傳歌曲需要補充歌詞，可手動輸入或識別歌詞。',
    en: 'Local uploads need lyrics. Enter them manually or recognize them.',
  },
  lyrics_vault_empty_hint: {
    'zh-CN': '音乐仓库未返回歌词，可手动输入或识别歌词。',
    'zh-TW': '音樂倉庫未返回歌詞，可手動輸入或識別歌詞。',
    en: 'No lyrics came from the Music Vault. Enter or recognize them.',
  },
  lyrics_vault_loaded: {
    'zh-CN': '已从音乐仓库载入歌词',
    'zh-TW': '已從音樂倉庫載入歌詞',
    en: 'Lyrics loaded from Music Vault',
  },
  lyrics_vault_untimed: {
    'zh-CN': '点“识别歌词”即可加上时间',
    'zh-TW': '點「識別歌詞」即可加上時間',
    en: '“Recognize Lyrics” adds the times',
  },
  lyrics_recognized: { 'zh-CN': '已识别歌词', 'zh-TW': '已識別歌詞', en: 'Lyrics recognized' },
  lyrics_manual: { 'zh-CN': '已手动编辑歌词', 'zh-TW': '已手動編輯歌詞', en: 'Lyrics edited manually' },
  lyrics_offer: {
    'zh-CN': '歌词已识别，你改的没有被替换。',
    'zh-TW': '歌詞已識別，你改的沒有被取代。',
    en: 'Lyrics recognized. Yours were kept.',
  },
  lyrics_offer_use: { 'zh-CN': '改用识别结果', 'zh-TW': '改用識別結果', en: 'Use Recognized' },
  lyrics_replace_title: {
    'zh-CN': '替换你写的歌词？',
    'zh-TW': '取代你寫的歌詞？',
    en: 'Replace Your Lyrics?',
  },
  lyrics_replace_message: {
    'zh-CN': '识别结果会替换现在的歌词。',
    'zh-TW': '識別結果會取代現在的歌詞。',
    en: 'The recognized lyrics take the place of the current ones.',
  },
  lyrics_timestamp_ready: { 'zh-CN': '已含时间戳', 'zh-TW': '已含時間戳', en: 'Timestamps ready' },
  lyrics_timestamp_required: { 'zh-CN': '需要时间戳', 'zh-TW': '需要時間戳', en: 'Timestamps required' },
  err_lyrics_recognize_failed: {
    'zh-CN': '歌词识别失败，请稍后重试',
    'zh-TW': '歌詞識別失敗，請稍後重試',
    en: 'Lyrics recognition failed. Please try again later.',
  },
  err_lyrics_empty: {
    'zh-CN': '未识别到可用歌词，请重试',
    'zh-TW': '未識別到可用歌詞，請重試',
    en: 'No usable lyrics were recognized. Please try again.',
  },
  err_lyrics_timestamp_missing: {
    'zh-CN': '未识别到带时间戳的歌词，请重试',
    'zh-TW': '未識別到帶時間戳的歌詞，請重試',
    en: 'No timestamped lyrics were recognized. Please try again.',
  },
} satisfies TextGroup;
