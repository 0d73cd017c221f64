import type { TextGroup } from './dictionary';

export const beatCatcher = {} satisfies TextGroup;
