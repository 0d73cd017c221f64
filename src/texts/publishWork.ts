import type { TextGroup } from './dictionary';

export const publishWork = {} satisfies TextGroup;
