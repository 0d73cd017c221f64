import { Suspense, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { CreativeVaultCard } from '@/features/vault/CreativeVaultCard';
import { useDiaryEntries } from '@/features/vault/useDiaryEntries';
import { lazyComponent } from '@/lib/react/lazyComponent';
import { useTheme } from '@/state/theme';

const CreativeVault = lazyComponent(() => import('@/features/vault/CreativeVault'));

/** The strip at the end of the page, and the vault that it opens over the page. */
export function DiscoverVault() {
  const { displayTheme } = useTheme();
  const [isRequested, setRequested] = useState(false);
  const [isOpen, setOpen] = useState(false);
  const { entries, entriesLoad, editEntry } = useDiaryEntries({ isNeeded: isRequested });

  useEffect(() => {
    if (!isOpen) return;
    const { classList } = document.documentElement;
    classList.add('vault-open');
    return () => classList.remove('vault-open');
  }, [isOpen]);

  function open(): void {
    setRequested(true);
    setOpen(true);
  }

  return (
    <>
      <CreativeVaultCard
        compact
        className="dv2-compact"
        accent={displayTheme === 'aurora' ? 'blue' : 'orange'}
        onClick={open}
      />
      {isRequested &&
        createPortal(
          <Suspense>
            <CreativeVault
              isOpen={isOpen}
              entries={entries}
              entriesLoad={entriesLoad}
              onClose={() => setOpen(false)}
              onEditEntry={editEntry}
            />
          </Suspense>,
          document.getElementById('root') ?? document.body,
        )}
    </>
  );
}
