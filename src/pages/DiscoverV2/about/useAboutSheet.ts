/*
 * Keeps which about page is open and loads its documents when they are first wanted. `open` sets
 * the page and requests the matching document, and a known value in the `about` query goes the
 * same way after being removed from the address. Closing clears only the page, so documents
 * already loaded stay at hand.
 */
import { useEffect, useState } from 'react';
import { useSearchParams } from 'react-router';
import { ABOUT_KINDS, type AboutKind } from '@/features/settings/model/aboutKinds';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchAppAgreements, fetchLegalQualifications } from '@/services/account/agreements';

/** Loads at the first `request`; later ones load again only after a failure. */
function useLoadOnRequest<Data>(name: string, load: () => Promise<Data>) {
  const [isRequested, setRequested] = useState(false);
  // A null name holds the load back until the first request.
  const { data, error, loading, reload } = useLatestLoad(isRequested ? name : null, () =>
    load().catch((failure) => {
      console.error(`[DiscoverV2] ${name} load failed:`, failure);
      // Thrown again after logging, so that the hook still sees the error and `failed` becomes
      // true.
      throw failure;
    }),
  );

  function request(): void {
    setRequested(true);
    if (error) void reload();
  }

  return { data, loading, failed: Boolean(error), request };
}

/** The open page of the about sheet and its documents. Other pages open it through the query `about`. */
export function useAboutSheet() {
  const [kind, setKind] = useState<AboutKind | null>(null);
  const [query, setQuery] = useSearchParams();
  const licenses = useLoadOnRequest('legal qualifications', fetchLegalQualifications);
  const agreements = useLoadOnRequest('agreement', fetchAppAgreements);

  function open(wanted: AboutKind): void {
    setKind(wanted);
    // The version page has no document; the remaining kinds share one load of all agreements.
    if (wanted === 'licenses') licenses.request();
    else if (wanted !== 'version') agreements.request();
  }

  // An unknown value finds nothing, so it opens no page and stays in the address.
  const queriedKind = ABOUT_KINDS.find((known) => known === query.get('about'));
  const openFromQuery = useLatest((wanted: AboutKind) => {
    const rest = new URLSearchParams(query);
    rest.delete('about');
    // Removing the parameter lets the same link open the page again later, and replacing the
    // history entry keeps the back button from reopening it.
    setQuery(rest, { replace: true });
    open(wanted);
  });
  useEffect(() => {
    if (queriedKind) openFromQuery.current(queriedKind);
  }, [queriedKind, openFromQuery]);

  return { kind, licenses, agreements, open, close: () => setKind(null) };
}

export type AboutSheet = ReturnType<typeof useAboutSheet>;
