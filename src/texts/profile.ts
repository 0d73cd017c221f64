import type { TextGroup } from './dictionary';

export const profile = {} satisfies TextGroup;
