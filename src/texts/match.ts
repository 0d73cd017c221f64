import type { TextGroup } from './dictionary';

export const match: TextGroup = {};
