/*
 * An empty text group, which flattens to no entries at all.
 */
import type { TextGroup } from './dictionary';

export const developImage = {} satisfies TextGroup;
