import type { TextGroup } from './dictionary';

/** The categories of the grow tab. */
export const grow = {
  cat_all: { 'zh-CN': '全部', 'zh-TW': '全部', en: 'All' },
  cat_soul: { 'zh-CN': '灵魂觉醒', 'zh-TW': '靈魂覺醒', en: 'Soul Awakening' },
  cat_mind: { 'zh-CN': '心智成长', 'zh-TW': '心智成長', en: 'Mind Growth' },
  cat_body: { 'zh-CN': '身心疗愈', 'zh-TW': '身心療癒', en: 'Body & Mind Healing' },
  cat_cosmos: { 'zh-CN': '宇宙探索', 'zh-TW': '宇宙探索', en: 'Cosmic Exploration' },
  cat_relation: { 'zh-CN': '关系洞察', 'zh-TW': '關係洞察', en: 'Relationship Insights' },
  cat_energy: { 'zh-CN': '能量修复', 'zh-TW': '能量修復', en: 'Energy Restoration' },
  featured_badge: { 'zh-CN': 'FEATURED · 精选', 'zh-TW': 'FEATURED · 精選', en: 'Featured' },
} satisfies TextGroup;
