import type { TextGroup } from './dictionary';

export const explore: TextGroup = {};
