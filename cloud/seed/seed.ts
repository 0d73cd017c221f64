import type { Queries } from '../contract';

/** Fills tables of an empty database; runs in one transaction with the others, in the order of the list. */
export type Seed = (rows: Queries) => Promise<void>;
