import type { TextGroup } from './dictionary';

export const auth: TextGroup = {};
