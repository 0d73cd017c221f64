import type { TextGroup } from './dictionary';

export const soulArchive = {} satisfies TextGroup;
