/** The service refuses longer questions. */
export const MAX_QUESTION_LENGTH = 4000;

export interface RoleInfo {
  role_id: string;
  display_name: string;
  avatar_emoji: string;
}

export const GUARDIAN_ROLE: RoleInfo = {
  role_id: 'guardian',
  display_name: 'AI 守护伴侣',
  avatar_emoji: '🛡️',
};

export const ROLE_CHAT_FALLBACK_ROLES: readonly RoleInfo[] = [
  { role_id: 'mbti', display_name: '16种人格类型分析', avatar_emoji: '🧠' },
  { role_id: 'bazi-ziping', display_name: 'BAZI 分析 · 子平', avatar_emoji: '☯️' },
  { role_id: 'bazi-mangpai', display_name: 'BAZI 分析 · 盲派', avatar_emoji: '☯️' },
  { role_id: 'ziwei', display_name: '紫薇斗数分析', avatar_emoji: '⭐' },
  GUARDIAN_ROLE,
];
