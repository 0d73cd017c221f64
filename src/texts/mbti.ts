import type { TextGroup } from './dictionary';

export const mbti = {} satisfies TextGroup;
