import type { TextGroup } from './dictionary';

export const common: TextGroup = {};
