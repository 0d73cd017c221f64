import { useEffect } from 'react';
import { useLocation, useSearchParams } from 'react-router';
import { usePageBack } from '@/components/layout/usePageBack';
import { CreativeVault } from '@/features/vault/CreativeVault';
import { useDiaryEntries } from '@/features/vault/useDiaryEntries';
import { asRecord, asText } from '@/lib/values';

const BACKGROUND = '#050505';
/** Returning to one of these would lead straight back here. */
const NO_RETURN_PATHS = ['/archive', '/publish-work'];

/** The creative vault as a page of its own. */
export default function Archive() {
  const returnTo = asText(asRecord(useLocation().state).returnTo);
  const canReturn = returnTo && !NO_RETURN_PATHS.some((path) => returnTo.startsWith(path));
  const goBack = usePageBack(canReturn ? returnTo : undefined);
  const [query] = useSearchParams();
  const { entries, entriesLoad, editEntry } = useDiaryEntries();

  useEffect(() => {
    const { style } = document.documentElement;
    style.background = BACKGROUND;
    return () => {
      style.background = '';
    };
  }, []);

  return (
    <CreativeVault
      isOpen
      interceptBack={false}
      entries={entries}
      entriesLoad={entriesLoad}
      initialExpand={query.get('expand')}
      guide={query.get('guide')}
      onEditEntry={editEntry}
      onClose={goBack}
    />
  );
}
