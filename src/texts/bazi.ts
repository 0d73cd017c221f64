import type { TextGroup } from './dictionary';

export const bazi: TextGroup = {};
