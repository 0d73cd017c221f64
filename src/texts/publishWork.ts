import type { TextGroup } from './dictionary';

export const publishWork = {
  title: { 'zh-CN': '发布作品', 'zh-TW': '發佈作品', en: 'Publish Work' },
} satisfies TextGroup;
