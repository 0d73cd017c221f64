import type { TextGroup } from './dictionary';

export const creativeInspiration = {} satisfies TextGroup;
