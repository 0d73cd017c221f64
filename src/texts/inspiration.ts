import type { TextGroup } from './dictionary';

export const inspiration: TextGroup = {};
