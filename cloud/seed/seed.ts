import type { Queries } from '../contract';

/** Fills some tables of an empty database. All seeds run in one transaction, in the order of the list. */
export type Seed = (rows: Queries) => Promise<void>;
