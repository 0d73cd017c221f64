import type { TextGroup } from './dictionary';

export const publishWork: TextGroup = {};
