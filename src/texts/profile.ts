import type { TextGroup } from './dictionary';

export const profile: TextGroup = {};
