import type { TextGroup } from './dictionary';

export const explore = {} satisfies TextGroup;
