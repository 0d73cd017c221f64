/*
 * Supplies the wording for making a diary entry or a voice recording: the editor's labels and
 * help, the save and upload notices, the first-use guide and the microphone permission prompt.
 * These areas share one flat object and are told apart by the part of the key before the first
 * dot. The dots are ordinary characters inside quoted keys and create no nesting, so a lookup
 * needs the full string, such as 'guide.next'. The type import is erased when compiled and adds no
 * runtime dependency.
 */
import type { TextGroup } from '../dictionary';

/**
 * Several texts state behaviour that is carried out elsewhere: the 3 minute recording limit, the
 * early stop on a second tap, the single JPG or PNG, and the release of the microphone when
 * recording stops. Changing that behaviour means changing these sentences in all three languages.
 * The save notices separate distinct outcomes: saved, saved locally after a failed sync, saved
 * locally with upload pending, and storage full, where closing the app is warned against. The
 * English discard message starts with "It", which refers to the recording named in the discard
 * title, so the two belong together. {{name}} must keep its exact spelling in each translation.
 */
export const create = {
  'create.brand_diary': { 'zh-CN': 'DOZI 日记', 'zh-TW': 'DOZI 日記', en: 'DOZI Diary' },
  'create.brand_voice': { 'zh-CN': 'DOZI 留声', 'zh-TW': 'DOZI 留聲', en: 'DOZI Voice' },
  'create.cancel': { 'zh-CN': '取消', 'zh-TW': '取消', en: 'Cancel' },
  'create.discard_recording': { 'zh-CN': '放弃', 'zh-TW': '放棄', en: 'Discard' },
  'create.discard_recording_message': {
    'zh-CN': '录音还没有保存，放弃后无法恢复。',
    'zh-TW': '錄音還沒有儲存，放棄後無法復原。',
    en: 'It isn’t saved yet and can’t be recovered.',
  },
  'create.discard_recording_title': {
    'zh-CN': '放弃这段录音？',
    'zh-TW': '放棄這段錄音？',
    en: 'Discard this recording?',
  },
  'create.empty_sub': {
    'zh-CN': 'JPG / PNG · 单张上传',
    'zh-TW': 'JPG / PNG · 單張上傳',
    en: 'JPG / PNG · Single image',
  },
  'create.empty_title': { 'zh-CN': '上传图片', 'zh-TW': '上傳圖片', en: 'Upload Image' },
  'create.help_diary_p1': {
    'zh-CN': '点击底部中间的笔形按钮，文本框会从底部弹出，即可键入文字。',
    'zh-TW': '點擊底部中間的筆形按鈕，文字框會從底部彈出，即可鍵入文字。',
    en: 'Tap the pen button at the bottom. A text box slides up, ready for you to type your diary.',
  },
  'create.help_diary_p2': {
    'zh-CN': '想要口述时，点击手机键盘自带的麦克风键，说出的话会自动转成文字。',
    'zh-TW': '想要口述時，點擊手機鍵盤自帶的麥克風鍵，說出的話會自動轉成文字。',
    en: 'To dictate, tap the microphone key on your phone’s keyboard and your speech turns into text.',
  },
  'create.help_diary_p3': {
    'zh-CN': '写完后可以点击「AI 整理」，它只会理顺语句与格式，不会改动你的用词。',
    'zh-TW': '寫完後可以點擊「AI 整理」，它只會理順語句與格式，不會改動你的用詞。',
    en: 'When you are done, “AI 整理” tidies the flow and format of your text without changing your words.',
  },
  'create.help_diary_title': { 'zh-CN': '如何输入文字', 'zh-TW': '如何輸入文字', en: 'How to enter text' },
  'create.help_voice_p1': {
    'zh-CN': '点击底部圆形的麦克风按钮开始录音，按钮周围会出现倒计时圆环。',
    'zh-TW': '點擊底部圓形的麥克風按鈕開始錄音，按鈕周圍會出現倒數計時圓環。',
    en: 'Tap the round microphone button to start recording. A countdown ring appears around the button.',
  },
  'create.help_voice_p2': {
    'zh-CN': '单次录音最长 3 分钟，到时会自动停止；再次点击按钮可以提前结束。',
    'zh-TW': '單次錄音最長 3 分鐘，到時會自動停止；再次點擊按鈕可以提前結束。',
    en: 'A recording lasts at most 3 minutes and then stops by itself. Tap the button again to end it early.',
  },
  'create.help_voice_p3': {
    'zh-CN': '保存后，留声会带着当前的粒子封面出现在创作仓库的「DOZI时匣」中，回放时优先使用本地缓存。',
    'zh-TW': '儲存後，留聲會帶著目前的粒子封面出現在創作倉庫的「DOZI時匣」中，回放時優先使用本機快取。',
    en: 'Saved recordings appear with the current particle cover under DOZI Zazuveved in the Creative Vault, and replay from the local cache first.',
  },
  'create.help_voice_title': {
    'zh-CN': '如何使用语音功能',
    'zh-TW': '如何使用語音功能',
    en: 'How to use voice',
  },
  'create.keep_recording': { 'zh-CN': '保留录音', 'zh-TW': '保留錄音', en: 'Keep it' },
  'create.name_diary': { 'zh-CN': '为这篇日记命名', 'zh-TW': '為這篇日記命名', en: 'Name this diary' },
  'create.name_voice': { 'zh-CN': '为这段留声命名', 'zh-TW': '為這段留聲命名', en: 'Name this recording' },
  'create.particles': { 'zh-CN': '粒子', 'zh-TW': '粒子', en: 'PARTICLES' },
  'create.save': { 'zh-CN': '保存', 'zh-TW': '儲存', en: 'Save' },
  'create.switch_diary': { 'zh-CN': '切换到日记模式', 'zh-TW': '切換到日記模式', en: 'Switch to diary mode' },
  'create.switch_voice': { 'zh-CN': '切换到留声模式', 'zh-TW': '切換到留聲模式', en: 'Switch to voice mode' },
  'create.title_placeholder': { 'zh-CN': '输入标题…', 'zh-TW': '輸入標題…', en: 'Enter a title…' },
  'create.toast_empty': { 'zh-CN': '录音内容为空', 'zh-TW': '錄音內容為空', en: 'Recording is empty' },
  'create.toast_reading_image': {
    'zh-CN': '正在读取图片…',
    'zh-TW': '正在讀取圖片…',
    en: 'Reading the image…',
  },
  'create.toast_image_unreadable': {
    'zh-CN': '图片无法读取，请换一张',
    'zh-TW': '圖片無法讀取，請換一張',
    en: 'This image can’t be read. Please choose another.',
  },
  'create.group_replace': {
    'zh-CN': '已有名为「{{name}}」的图片组，要替换它吗？',
    'zh-TW': '已有名為「{{name}}」的圖片組，要取代它嗎？',
    en: 'An image group named “{{name}}” already exists. Replace it?',
  },
  'create.toast_saved': { 'zh-CN': '保存成功', 'zh-TW': '儲存成功', en: 'Saved' },
  'create.toast_saved_local': {
    'zh-CN': '已保存到本地（云端同步失败）',
    'zh-TW': '已儲存到本機（雲端同步失敗）',
    en: 'Saved locally (cloud sync failed)',
  },
  'create.toast_saved_uploading': {
    'zh-CN': '已保存到本地，稍后自动上传',
    'zh-TW': '已儲存到本機，稍後自動上傳',
    en: 'Saved on this device. It will be uploaded soon.',
  },
  'create.toast_storage_full': {
    'zh-CN': '存储空间已满，上传完成前请勿关闭应用',
    'zh-TW': '儲存空間已滿，上傳完成前請勿關閉應用',
    en: 'Storage is full. Keep the app open until this is uploaded.',
  },
  'create.toast_saving': { 'zh-CN': '正在保存…', 'zh-TW': '正在儲存…', en: 'Saving…' },
  'create.toast_uploading': { 'zh-CN': '上传…', 'zh-TW': '上傳…', en: 'Uploading…' },
  'create.untitled': { 'zh-CN': '无题', 'zh-TW': '無題', en: 'Untitled' },
  'guide.disable': { 'zh-CN': '无需指引', 'zh-TW': '無需指引', en: 'No guide needed' },
  'guide.done': { 'zh-CN': '知道了', 'zh-TW': '知道了', en: 'Got it' },
  'guide.next': { 'zh-CN': '下一步', 'zh-TW': '下一步', en: 'Next' },
  'guide.step_capture': {
    'zh-CN': '用文字记录此刻的心绪，用声音留下此刻的感慨，将美好一一封存。',
    'zh-TW': '用文字記錄此刻的心緒，用聲音留下此刻的感慨，將美好一一封存。',
    en: 'Record the feelings of this moment in words, keep its reflections in your voice, and seal away each beautiful detail.',
  },
  'guide.step_params': {
    'zh-CN':
      '通过不同的参数组合调节创造出属于每张照片独一无二的风格和回忆，以一种创造性的方式，为那一刻深深的打上印记。',
    'zh-TW':
      '透過不同的參數組合調節創造出屬於每張照片獨一無二的風格和回憶，以一種創造性的方式，為那一刻深深的打上印記。',
    en: 'Shape a one-of-a-kind style and memory for each photo through different parameter combinations, leaving a deep creative imprint on that moment.',
  },
  'guide.step_upload': {
    'zh-CN': '上传图片，让这段记忆先拥有可以被看见的轮廓。',
    'zh-TW': '上傳圖片，讓這段記憶先擁有可以被看見的輪廓。',
    en: 'Upload an image first, so this memory has a visible shape to begin with.',
  },
  'guide.step_vault': {
    'zh-CN': '所有回忆都封存在DOZI时匣仓库中。',
    'zh-TW': '所有回憶都封存在DOZI時匣倉庫中。',
    en: 'All memories are sealed in the DOZI Zazuveved Vault.',
  },
  'microphone_permission.cancel': { 'zh-CN': '暂不使用', 'zh-TW': '暫不使用', en: 'Not Now' },
  'microphone_permission.continue': { 'zh-CN': '继续授权', 'zh-TW': '繼續授權', en: 'Continue' },
  'microphone_permission.denied': {
    'zh-CN': '麦克风权限已关闭，请在系统设置的 VESARO 权限中开启后重试',
    'zh-TW': '麥克風權限已關閉，請在系統設定的 VESARO 權限中開啟後重試',
    en: "Microphone access is off. Enable it in VESARO's system permissions and try again.",
  },
  'microphone_permission.purpose': {
    'zh-CN': '用于录制您主动创建的 DOZI 留声。只有开始录音后才会采集声音。',
    'zh-TW': '用於錄製您主動建立的 DOZI 留聲。只有開始錄音後才會採集聲音。',
    en: 'Used to record a DOZI voice note that you create. Audio is captured only after recording starts.',
  },
  'microphone_permission.scope': {
    'zh-CN': '录音停止后麦克风会立即释放；您确认保存后，录音将同步到个人创作仓库。',
    'zh-TW': '錄音停止後麥克風會立即釋放；您確認儲存後，錄音將同步到個人創作倉庫。',
    en: 'The microphone is released as soon as recording stops. If you save the recording, it is synced to your personal Creative Vault.',
  },
  'microphone_permission.title': {
    'zh-CN': '允许使用麦克风',
    'zh-TW': '允許使用麥克風',
    en: 'Allow Microphone Access',
  },
} satisfies TextGroup;
