import type { TextGroup } from './dictionary';

export const circles: TextGroup = {};
