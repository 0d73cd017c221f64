import type { TextGroup } from './dictionary';

export const viduVideo: TextGroup = {};
