export type DomainLetter = 'N' | 'E' | 'O' | 'A' | 'C';
export type DimensionId = 'EI' | 'SN' | 'TF' | 'JP';

interface Facet {
  name: string;
  nameZh: string;
  /** The translations of its ten items, in the inventory's order. */
  items: [simplified: string, traditional: string][];
}

/** One of the five factors. */
export interface Domain {
  letter: DomainLetter;
  name: string;
  nameZh: string;
  dimension: DimensionId | null;
  facets: Facet[];
}
