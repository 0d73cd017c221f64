/*
 * An empty text group, so KeysOf yields never for it.
 */
import type { TextGroup } from './dictionary';

export const imageWorkDetail = {} satisfies TextGroup;
