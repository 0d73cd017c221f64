import type { TextGroup } from './dictionary';

export const inspiration = {} satisfies TextGroup;
