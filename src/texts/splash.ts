import type { TextGroup } from './dictionary';

export const splash: TextGroup = {};
