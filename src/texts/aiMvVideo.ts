import type { TextGroup } from './dictionary';

export const aiMvVideo: TextGroup = {};
