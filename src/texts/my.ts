import type { TextGroup } from './dictionary';

export const my = {} satisfies TextGroup;
