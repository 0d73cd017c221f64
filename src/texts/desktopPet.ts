import type { TextGroup } from './dictionary';

export const desktopPet: TextGroup = {};
