import type { TextGroup } from './dictionary';

export const memo: TextGroup = {};
