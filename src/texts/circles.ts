import type { TextGroup } from './dictionary';

export const circles = {} satisfies TextGroup;
