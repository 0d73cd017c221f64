import type { TextGroup } from './dictionary';

export const taskCenter: TextGroup = {};
