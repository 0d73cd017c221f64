import type { TextGroup } from './dictionary';

export const desktopPet = {} satisfies TextGroup;
