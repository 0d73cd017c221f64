import type { TextGroup } from './dictionary';

export const coverMusic = {} satisfies TextGroup;
