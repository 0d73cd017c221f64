import type { JsonRecord } from '@/lib/values';
import type { CandidateLists } from '@/services/works/publishing';
import {
  asPublished,
  candidateKey,
  mergeCandidates,
  PUBLISH_TYPES,
  type PublishCandidate,
  type PublishType,
  sortNewestFirst,
} from '../model/candidate';
import type { Entry } from '../model/choice';
import { toImageCandidate, toMusicCandidate, toMvCandidate, toPlaylistCandidate } from './builders';

/**
 * The candidates loaded so far, and the last page read for each type. Pages that failed are still to be read.
 */
export interface Catalog {
  candidates: readonly PublishCandidate[];
  pages: Record<PublishType, number>;
  hasMore: Record<PublishType, boolean>;
}

const BUILDERS = {
  music: toMusicCandidate,
  playlist: toPlaylistCandidate,
  image: toImageCandidate,
  mv: toMvCandidate,
};

export const toCandidate = (type: PublishType, item: JsonRecord): PublishCandidate => BUILDERS[type](item);

const forEachType = <Value>(read: (type: PublishType) => Value) =>
  Object.fromEntries(PUBLISH_TYPES.map((type) => [type, read(type)])) as Record<PublishType, Value>;

const buildCandidateList = (lists: CandidateLists): PublishCandidate[] =>
  [
    lists.music.map(toMusicCandidate).filter(({ selectable }) => selectable),
    lists.image.map(toImageCandidate).filter(({ meta }) => meta.status === 'saved'),
    lists.mv.map(toMvCandidate),
    lists.playlist.map(toPlaylistCandidate).filter(({ meta }) => meta.kind !== 'liked'),
  ].flatMap(sortNewestFirst);

/** Also finds items that the list leaves out, so that the user can be told why. */
function findSourceCandidate(
  lists: CandidateLists,
  sourceId: string,
  onlyType?: PublishType,
): PublishCandidate | null {
  for (const type of onlyType ? [onlyType] : PUBLISH_TYPES) {
    const item = lists[type].find(({ id }) => id === sourceId);
    if (!item) continue;
    const candidate = toCandidate(type, item);
    return type === 'image' && candidate.meta.published === true ? asPublished(candidate) : candidate;
  }
  return null;
}

export function withNextPage(catalog: Catalog, type: PublishType, lists: CandidateLists): Catalog {
  const incoming = buildCandidateList(lists).filter((candidate) => candidate.type === type);
  return {
    candidates: mergeCandidates(catalog.candidates, incoming),
    pages: { ...catalog.pages, [type]: catalog.pages[type] + 1 },
    hasMore: { ...catalog.hasMore, [type]: lists.hasMore[type] },
  };
}

/** Replaces the candidate in the list, or adds it as the first one. */
export function withCandidate(catalog: Catalog, candidate: PublishCandidate): Catalog {
  const isSame = (other: PublishCandidate) => candidateKey(other) === candidateKey(candidate);
  const candidates = catalog.candidates.some(isSame)
    ? catalog.candidates.map((other) => (isSame(other) ? candidate : other))
    : [candidate, ...catalog.candidates];
  return { ...catalog, candidates };
}

/** Reads the first pages. To find a source that isn't known yet, reads as many more of its type as necessary. */
export async function loadCatalog(
  loadPage: (page: number) => Promise<CandidateLists>,
  { type, sourceId, source: known }: { type?: PublishType; sourceId?: string; source?: PublishCandidate },
): Promise<{ catalog: Catalog; entry: Entry | null }> {
  const first = await loadPage(1);
  const { failed, hasMore } = first;
  let catalog: Catalog = {
    candidates: buildCandidateList(first),
    pages: forEachType((listType) => (failed[listType] ? 0 : 1)),
    hasMore: forEachType((listType) => failed[listType] || hasMore[listType]),
  };
  if (!sourceId) return { catalog, entry: type ? { type } : null };

  let source = findSourceCandidate(first, sourceId, type) ?? known ?? null;
  while (!source && type && catalog.hasMore[type]) {
    const lists = await loadPage(catalog.pages[type] + 1);
    source = findSourceCandidate(lists, sourceId, type);
    if (lists.failed[type]) break;
    catalog = withNextPage(catalog, type, lists);
  }
  if (source) return { catalog: withCandidate(catalog, source), entry: { type: source.type, source } };
  // It may be on a page that failed.
  return { catalog, entry: type ? { type, isMissing: !catalog.hasMore[type] } : null };
}
