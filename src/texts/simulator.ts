import type { TextGroup } from './dictionary';

export const simulator = {} satisfies TextGroup;
