import type { TextGroup } from './dictionary';

export const my = {
  work_manage_title: { 'zh-CN': '管理作品', 'zh-TW': '管理作品', en: 'Manage work' },
  work_manage_close: { 'zh-CN': '关闭作品管理', 'zh-TW': '關閉作品管理', en: 'Close work management' },
  work_manage_name: { 'zh-CN': '作品标题', 'zh-TW': '作品標題', en: 'Title' },
  work_manage_description: { 'zh-CN': '作品介绍', 'zh-TW': '作品介紹', en: 'Description' },
  work_manage_visibility: { 'zh-CN': '可见性', 'zh-TW': '可見性', en: 'Visibility' },
  work_manage_public: { 'zh-CN': '公开', 'zh-TW': '公開', en: 'Public' },
  work_manage_private: { 'zh-CN': '私密', 'zh-TW': '私密', en: 'Private' },
  work_manage_prompt_public: { 'zh-CN': '公开提示词', 'zh-TW': '公開提示詞', en: 'Publish prompt' },
  work_manage_prompt: { 'zh-CN': '作品提示词', 'zh-TW': '作品提示詞', en: 'Prompt' },
  work_manage_remove: { 'zh-CN': '从个人作品中移除', 'zh-TW': '從個人作品中移除', en: 'Remove from works' },
  work_manage_remove_confirm: {
    'zh-CN': '确定从个人作品中移除该作品吗？源素材会保留。',
    'zh-TW': '確定從個人作品中移除該作品嗎？源素材會保留。',
    en: 'Remove this work from your profile? The source asset will be kept.',
  },
  work_manage_save: { 'zh-CN': '保存修改', 'zh-TW': '儲存修改', en: 'Save changes' },
  work_manage_saving: { 'zh-CN': '保存中…', 'zh-TW': '儲存中…', en: 'Saving...' },
  action_failed: { 'zh-CN': '操作失败', 'zh-TW': '操作失敗', en: 'Action failed' },
} satisfies TextGroup;
