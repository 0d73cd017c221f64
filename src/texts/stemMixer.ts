import type { TextGroup } from './dictionary';

export const stemMixer = {} satisfies TextGroup;
