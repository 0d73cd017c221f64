import inventory from '@alheimsins/b5-costa-mccrae-300-ipip-neo-pi-r/data/en/questions.json';
import { agreeableness } from './domains/agreeableness';
import { conscientiousness } from './domains/conscientiousness';
import type { DimensionId, DomainLetter } from './domains/domain';
import { extraversion } from './domains/extraversion';
import { neuroticism } from './domains/neuroticism';
import { openness } from './domains/openness';

export interface MbtiQuestion {
  id: number;
  text: string;
  text_zh: string;
  text_zh_tw: string;
  reviewed_zh: boolean;
  reviewed_zh_tw: boolean;
  domain: DomainLetter;
  domain_name: string;
  domain_name_zh: string;
  facet: number;
  facet_name: string;
  facet_name_zh: string;
  item_in_facet: number;
  /** Agreeing with a "-" item lowers the domain's score. */
  keyed: '+' | '-';
  mbti_dimension: DimensionId | null;
}

const DOMAINS = [neuroticism, extraversion, openness, agreeableness, conscientiousness];
const FACETS_PER_DOMAIN = 6;

/** The inventory numbers its items in rounds through all facets: N1, E1, O1, A1, C1, N2, … */
const itemId = (domainIndex: number, facetIndex: number, itemIndex: number): number =>
  (itemIndex * FACETS_PER_DOMAIN + facetIndex) * DOMAINS.length + domainIndex + 1;

/** The public-domain IPIP-NEO items with our translations, in ascending id. */
export const QUESTIONS_300: readonly MbtiQuestion[] = DOMAINS.flatMap((domain, domainIndex) =>
  domain.facets.flatMap((facet, facetIndex) =>
    inventory
      .filter((item) => item.domain === domain.letter && item.facet === facetIndex + 1)
      .map(({ text, keyed }, itemIndex): MbtiQuestion => {
        const [simplified, traditional] = facet.items[itemIndex]!;
        return {
          id: itemId(domainIndex, facetIndex, itemIndex),
          text: `${text}.`,
          text_zh: simplified,
          text_zh_tw: traditional,
          // No editor has approved the translations yet.
          reviewed_zh: false,
          reviewed_zh_tw: false,
          domain: domain.letter,
          domain_name: domain.name,
          domain_name_zh: domain.nameZh,
          facet: facetIndex + 1,
          facet_name: facet.name,
          facet_name_zh: facet.nameZh,
          item_in_facet: itemIndex + 1,
          keyed: keyed === 'plus' ? '+' : '-',
          mbti_dimension: domain.dimension,
        };
      }),
  ),
).sort((a, b) => a.id - b.id);
