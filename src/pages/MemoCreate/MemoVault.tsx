import { useDiaryEntries } from '@/features/vault/useDiaryEntries';
import { useLazyModule } from '@/lib/react/useLazyModule';

const loadVault = () => import('@/features/vault/CreativeVault');

/** The vault, shown over the page. Its code is loaded when it is first opened. */
export function MemoVault({ isOpen, onClose }: { isOpen: boolean; onClose(): void }) {
  const { entries, entriesLoad, editEntry } = useDiaryEntries({ isForced: true });
  const vault = useLazyModule(loadVault, isOpen);
  if (!vault) return null;
  return (
    <vault.CreativeVault
      isOpen={isOpen}
      entries={entries}
      entriesLoad={entriesLoad}
      onClose={onClose}
      onEditEntry={editEntry}
    />
  );
}
