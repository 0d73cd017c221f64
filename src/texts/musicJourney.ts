import type { TextGroup } from './dictionary';

export const musicJourney = {} satisfies TextGroup;
