import type { TextGroup } from './dictionary';

export const grow = {} satisfies TextGroup;
