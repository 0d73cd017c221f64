import type { TextGroup } from './dictionary';

export const memo = {
  'vault.image_delete.button': { 'zh-CN': '删除', 'zh-TW': '刪除', en: 'Delete' },
  'vault.image_delete.button_aria': { 'zh-CN': '删除图片', 'zh-TW': '刪除圖片', en: 'Delete image' },
  'vault.image_delete.checking': { 'zh-CN': '检查中…', 'zh-TW': '檢查中…', en: 'Checking…' },
  'vault.image_delete.login_required': {
    'zh-CN': '请重新登录后再试',
    'zh-TW': '請重新登入後再試',
    en: 'Please sign in again and retry.',
  },
  'vault.image_delete.usage_check_failed': {
    'zh-CN': '图片应用关系检查失败，请稍后重试',
    'zh-TW': '圖片使用關係檢查失敗，請稍後重試',
    en: 'Failed to check where this image is used. Please try again later.',
  },
  'vault.image_delete.delete_failed': {
    'zh-CN': '图片删除失败，请稍后重试',
    'zh-TW': '圖片刪除失敗，請稍後重試',
    en: 'Failed to delete the image. Please try again later.',
  },
  'vault.image_delete.blocked_title': {
    'zh-CN': '无法删除图片',
    'zh-TW': '無法刪除圖片',
    en: 'Unable to Delete Image',
  },
  'vault.image_delete.in_use_message': {
    'zh-CN': '图片已在{{modules}}中使用，请从相应功能中解除应用关系后才可删除',
    'zh-TW': '圖片已在{{modules}}中使用，請從相應功能中解除使用關係後才可刪除',
    en: 'This image is used in {{modules}}. Remove it from the relevant feature before deleting it.',
  },
  'vault.image_delete.module_separator': { 'zh-CN': '、', 'zh-TW': '、', en: ', ' },
  'vault.image_delete.confirm_title': { 'zh-CN': '删除图片', 'zh-TW': '刪除圖片', en: 'Delete Image' },
  'vault.image_delete.confirm_message': {
    'zh-CN': '确定要永久删除该图片吗？删除前系统会检查所有应用关系。',
    'zh-TW': '確定要永久刪除該圖片嗎？刪除前系統會檢查所有使用關係。',
    en: 'Permanently delete this image? The system checks all usage relationships before deletion.',
  },
  'vault.image_delete.confirm_action': { 'zh-CN': '确认删除', 'zh-TW': '確認刪除', en: 'Delete' },
  'vault.image_delete.deleting': { 'zh-CN': '删除中…', 'zh-TW': '刪除中…', en: 'Deleting…' },
  'vault.image_delete.cancel': { 'zh-CN': '取消', 'zh-TW': '取消', en: 'Cancel' },
  'vault.image_delete.confirm_warning': {
    'zh-CN': '删除后图片文件与仓库记录将无法恢复',
    'zh-TW': '刪除後圖片檔案與倉庫記錄將無法復原',
    en: 'The image file and vault record cannot be recovered after deletion.',
  },
  'vault.image_download.button': { 'zh-CN': '下载', 'zh-TW': '下載', en: 'Download' },
  'vault.image_download.button_aria': {
    'zh-CN': '下载生成图片',
    'zh-TW': '下載生成圖片',
    en: 'Download generated image',
  },
  'vault.image_download.downloading': { 'zh-CN': '下载中…', 'zh-TW': '下載中…', en: 'Downloading…' },
  'vault.image_download.failed_title': {
    'zh-CN': '无法下载图片',
    'zh-TW': '無法下載圖片',
    en: 'Unable to Download Image',
  },
  'vault.image_download.failed_message': {
    'zh-CN': '图片下载失败，请稍后重试',
    'zh-TW': '圖片下載失敗，請稍後重試',
    en: 'Failed to download the image. Please try again later.',
  },
  'vault.image_download.success_message': {
    'zh-CN': '下载完成，已保存到 {{location}}',
    'zh-TW': '下載完成，已儲存到 {{location}}',
    en: 'Download complete. Saved to {{location}}.',
  },
  'vault.image_download.expired_message': {
    'zh-CN': '图片原图已失效，无法下载',
    'zh-TW': '圖片原圖已失效，無法下載',
    en: 'The original image has expired and cannot be downloaded.',
  },
  'vault.image_delete.modules.memo': { 'zh-CN': 'DOZI时匣', 'zh-TW': 'DOZI時匣', en: 'DOZI Zazuveved' },
  'vault.image_delete.modules.memo_canvas': {
    'zh-CN': 'DOZI时匣画布',
    'zh-TW': 'DOZI時匣畫布',
    en: 'DOZI Zazuveved Canvas',
  },
  'vault.image_delete.modules.music_cover': { 'zh-CN': '音乐封面', 'zh-TW': '音樂封面', en: 'Music Covers' },
  'vault.image_delete.modules.playlist_cover': {
    'zh-CN': '歌单封面',
    'zh-TW': '歌單封面',
    en: 'Playlist Covers',
  },
  'vault.image_delete.modules.mv_project': {
    'zh-CN': 'MV视频模块',
    'zh-TW': 'MV影片模組',
    en: 'MV Video Projects',
  },
  'vault.image_delete.modules.mv_work': {
    'zh-CN': 'MV视频模块',
    'zh-TW': 'MV影片模組',
    en: 'MV Video Works',
  },
  'vault.image_delete.modules.image_work': {
    'zh-CN': '图片作品发布',
    'zh-TW': '圖片作品發佈',
    en: 'Published Image Works',
  },
  'vault.image_delete.modules.other': {
    'zh-CN': '其他功能模块',
    'zh-TW': '其他功能模組',
    en: 'another feature',
  },
} satisfies TextGroup;
