import type { TextGroup } from './dictionary';

export const bazi = {
  'analysis_card.mbti_en': {
    'zh-CN': '16 Personality Types',
    'zh-TW': '16 Personality Types',
    en: '16 Personality Types',
  },
  'analysis_card.mbti_zh': {
    'zh-CN': '16种人格类型分析',
    'zh-TW': '16種人格類型分析',
    en: 'Personality Analysis',
  },
  'analysis_card.bazi_ziping_en': {
    'zh-CN': 'BAZI Analysis · Ziping',
    'zh-TW': 'BAZI Analysis · Ziping',
    en: 'BAZI Analysis · Ziping',
  },
  'analysis_card.bazi_ziping_zh': { 'zh-CN': 'BAZI·子平', 'zh-TW': 'BAZI·子平', en: 'Ziping Method' },
  'analysis_card.bazi_mangpai_en': {
    'zh-CN': 'BAZI Analysis · Mangpai',
    'zh-TW': 'BAZI Analysis · Mangpai',
    en: 'BAZI Analysis · Mangpai',
  },
  'analysis_card.bazi_mangpai_zh': { 'zh-CN': 'BAZI·盲派', 'zh-TW': 'BAZI·盲派', en: 'Mangpai Method' },
  'analysis_card.ziwei_en': {
    'zh-CN': 'Zi Wei Dou Shu Analysis',
    'zh-TW': 'Zi Wei Dou Shu Analysis',
    en: 'Zi Wei Dou Shu Analysis',
  },
  'analysis_card.ziwei_zh': { 'zh-CN': '紫薇斗数分析', 'zh-TW': '紫微斗數分析', en: 'Zi Wei Dou Shu' },
  'analysis_card.guardian_en': {
    'zh-CN': 'AI Guardian Companion',
    'zh-TW': 'AI Guardian Companion',
    en: 'AI Guardian Companion',
  },
  'analysis_card.guardian_zh': { 'zh-CN': 'AI 守护伴侣', 'zh-TW': 'AI 守護伴侶', en: 'Guardian Companion' },
  'analysis_card.role_chat_en': {
    'zh-CN': 'AI Role Dialogue',
    'zh-TW': 'AI Role Dialogue',
    en: 'AI Role Dialogue',
  },
  'analysis_card.role_chat_zh': { 'zh-CN': 'AI 角色对话', 'zh-TW': 'AI 角色對話', en: 'Role Dialogue' },
  'analysis_card.create_role_en': {
    'zh-CN': 'Create My AI Role',
    'zh-TW': 'Create My AI Role',
    en: 'Create My AI Role',
  },
  'analysis_card.create_role_zh': { 'zh-CN': '创建我的角色', 'zh-TW': '創建我的角色', en: 'Create Role' },
} satisfies TextGroup;
