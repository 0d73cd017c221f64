import type { TextGroup } from './dictionary';

export const social: TextGroup = {};
