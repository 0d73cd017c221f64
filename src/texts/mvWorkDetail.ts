import type { TextGroup } from './dictionary';

export const mvWorkDetail = {} satisfies TextGroup;
