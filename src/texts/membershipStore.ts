import type { TextGroup } from './dictionary';

export const membershipStore: TextGroup = {};
