const MBTI_TYPE_COLORS = {
  INTJ: { color: '#4a7fc1', glow: 'rgba(74,127,193,0.3)' },
  INTP: { color: '#5b8fd4', glow: 'rgba(91,143,212,0.3)' },
  ENTJ: { color: '#2d6aa0', glow: 'rgba(45,106,160,0.3)' },
  ENTP: { color: '#6fa3d8', glow: 'rgba(111,163,216,0.3)' },
  INFJ: { color: '#7b5ea7', glow: 'rgba(123,94,167,0.3)' },
  INFP: { color: '#9b7bc4', glow: 'rgba(155,123,196,0.3)' },
  ENFJ: { color: '#c06090', glow: 'rgba(192,96,144,0.3)' },
  ENFP: { color: '#e07840', glow: 'rgba(224,120,64,0.3)' },
  ISTJ: { color: '#3d7a6e', glow: 'rgba(61,122,110,0.3)' },
  ISFJ: { color: '#5a9e8a', glow: 'rgba(90,158,138,0.3)' },
  ESTJ: { color: '#2e6b5e', glow: 'rgba(46,107,94,0.3)' },
  ESFJ: { color: '#70b09a', glow: 'rgba(112,176,154,0.3)' },
  ISTP: { color: '#8a7a4a', glow: 'rgba(138,122,74,0.3)' },
  ISFP: { color: '#b09060', glow: 'rgba(176,144,96,0.3)' },
  ESTP: { color: '#c07848', glow: 'rgba(192,120,72,0.3)' },
  ESFP: { color: '#d4903a', glow: 'rgba(212,144,58,0.3)' },
};

export type MbtiType = keyof typeof MBTI_TYPE_COLORS;

export const isMbtiType = (type: string): type is MbtiType => Object.hasOwn(MBTI_TYPE_COLORS, type);

export const mbtiTypeColors = (type: string) => MBTI_TYPE_COLORS[isMbtiType(type) ? type : 'INFJ'];

/** A stored type can be any text; only the sixteen become a class name. */
export const mbtiTypeClass = (type: string): string => (isMbtiType(type) ? `type-${type}` : '');
