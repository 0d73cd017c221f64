import type { TextGroup } from './dictionary';

export const styleImage = {} satisfies TextGroup;
