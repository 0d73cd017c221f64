import type { TextGroup } from './dictionary';

export const creativeInspiration: TextGroup = {};
