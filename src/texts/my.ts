import type { TextGroup } from './dictionary';

export const my: TextGroup = {};
