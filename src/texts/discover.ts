import type { TextGroup } from './dictionary';

export const discover: TextGroup = {};
