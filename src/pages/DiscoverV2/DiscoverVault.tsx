import { Suspense, useEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { CreativeVaultCard } from '@/features/vault/CreativeVaultCard';
import { lazyComponent } from '@/lib/react/lazyComponent';
import { loadDiaryEntries } from '@/services/memo/diaryStore';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { useTheme } from '@/state/theme';

const CreativeVault = lazyComponent(() => import('@/features/vault/CreativeVault'));

/** The strip at the end of the page, and the vault that it opens over the page. */
export function DiscoverVault() {
  const { displayTheme } = useTheme();
  const [isRequested, setRequested] = useState(false);
  const [isOpen, setOpen] = useState(false);
  const [entries, setEntries] = useState<DiaryEntry[]>([]);

  useEffect(() => {
    if (!isOpen) return;
    const { classList } = document.documentElement;
    classList.add('vault-open');
    return () => classList.remove('vault-open');
  }, [isOpen]);

  async function open(): Promise<void> {
    setRequested(true);
    // The rest of the vault is worth opening without the memos.
    await loadDiaryEntries().then(setEntries, () => {});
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
              onClose={() => setOpen(false)}
              onDeleteEntry={(id) => setEntries((held) => held.filter((entry) => entry.id !== id))}
            />
          </Suspense>,
          document.getElementById('root') ?? document.body,
        )}
    </>
  );
}
