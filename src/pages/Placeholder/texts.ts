import type { TextEntry } from '@/texts/dictionary';

/** Beside the page and not among the app's texts, since both go together once every page is built. */
export const placeholderTexts = {
  title: { 'zh-CN': '页面建设中', 'zh-TW': '頁面建設中', en: 'Still being built' },
  message: {
    'zh-CN': '这个页面还没有完成，暂时无法使用。',
    'zh-TW': '這個頁面還沒有完成，暫時無法使用。',
    en: 'This page isn’t finished yet, so there is nothing to use here.',
  },
  back: { 'zh-CN': '返回上一页', 'zh-TW': '返回上一頁', en: 'Go back' },
} satisfies Record<string, TextEntry>;
