import type { TextGroup } from './dictionary';

export const audioLab = {} satisfies TextGroup;
