import type { TextGroup } from './dictionary';

export const simulator: TextGroup = {};
