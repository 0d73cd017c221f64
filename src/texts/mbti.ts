import type { TextGroup } from './dictionary';

export const mbti: TextGroup = {};
