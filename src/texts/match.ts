import type { TextGroup } from './dictionary';

export const match = {} satisfies TextGroup;
