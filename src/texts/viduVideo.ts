import type { TextGroup } from './dictionary';

export const viduVideo = {} satisfies TextGroup;
