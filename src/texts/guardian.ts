import type { TextGroup } from './dictionary';

export const guardian = {} satisfies TextGroup;
