/*
 * Loads the works that can be published and keeps them as a catalog with its own paging for each
 * type. The first load also reports the entry the page was opened with; after that, loadMore adds
 * pages and markPublished updates a single candidate in the same catalog. A page that fails stalls
 * its type, which makes hasMore false until resumePaging is called.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { errorText } from '@/services/api/errorText';
import { loadPublishCandidates } from '@/services/works/publishing';
import { loadCatalog, withCandidate, withNextPage } from '../candidates/catalog';
import { asPublished, type PublishCandidate, type PublishType } from '../model/candidate';
import type { Entry } from '../model/choice';

interface CatalogOptions {
  type?: PublishType;
  sourceId?: string;
  /** Given when the caller knows the source already; it is then no news. */
  source?: PublishCandidate;
  onEntry: (entry: Entry) => void;
}

export type CatalogState = ReturnType<typeof useCatalog>;

export function useCatalog({ type, sourceId, source, onEntry }: CatalogOptions) {
  const { t, i18n } = useTranslation('publishWork');
  const [loadingMore, setLoadingMore] = useState(false);
  // A ref changes at once, whereas loadingMore changes only with the next render. Two calls in the
  // same render would both see loadingMore as false. The flag is shared by the types, so one page
  // is requested at a time.
  const isPageInFlight = useRef(false);
  // Set after a page has failed. Otherwise the list would request it again at once, and fail without end.
  const [stalledType, setStalledType] = useState<PublishType | null>(null);

  const {
    data: catalog,
    error,
    loading,
    reload,
    setData,
  } = useLatestLoad(`${type}:${sourceId}:${i18n.language}`, async (signal) => {
    // The signal is checked before each page, so an aborted load requests no further pages.
    const loadPage = (page: number) => {
      signal.throwIfAborted();
      return loadPublishCandidates(page);
    };
    const loaded = await loadCatalog(loadPage, { type, sourceId, source });
    // An aborted load must not report its entry, as it would be about a source that is no longer
    // wanted.
    if (loaded.entry && !source && !signal.aborted) onEntry(loaded.entry);
    return loaded.catalog;
  });

  const hasMore = (listType: PublishType) => Boolean(catalog?.hasMore[listType]) && stalledType !== listType;

  async function loadMore(listType: PublishType): Promise<void> {
    if (!catalog || isPageInFlight.current || !hasMore(listType)) return;
    isPageInFlight.current = true;
    setLoadingMore(true);
    try {
      // If page 2 was the last one read for this type, this requests page 3.
      const lists = await loadPublishCandidates(catalog.pages[listType] + 1);
      // A response can arrive and still have failed for this type, so that is checked apart from
      // the catch. The update starts from the catalog as it is now, which may have changed during
      // the wait.
      if (lists.failed[listType]) setStalledType(listType);
      else setData((current) => current && withNextPage(current, listType, lists));
    } catch {
      setStalledType(listType);
    } finally {
      isPageInFlight.current = false;
      setLoadingMore(false);
    }
  }

  const resumePaging = () => setStalledType(null);
  useRetryOnWake(stalledType !== null, resumePaging);

  // Until the catalog is there, a source given by the caller is the only candidate.
  return {
    candidates: catalog?.candidates ?? (source ? [source] : []),
    loading,
    loadingMore,
    loadError: error ? errorText(error, t('error.load_candidates')) : '',
    reload,
    hasMore,
    loadMore,
    /** Also true before the first page has been read, and while the next one can't be. */
    isPartial: (listType: PublishType) => !catalog || catalog.hasMore[listType],
    isStalled: (listType: PublishType) => stalledType === listType,
    resumePaging,
    markPublished: (candidate: PublishCandidate) =>
      setData((current) => current && withCandidate(current, asPublished(candidate))),
  };
}
