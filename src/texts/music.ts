import type { TextGroup } from './dictionary';

export const music: TextGroup = {};
