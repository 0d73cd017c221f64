import { useStore } from 'zustand';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useLazyModule } from '@/lib/react/useLazyModule';
import { editEntry, forgetEntry, pullEntries } from './editor/entries';
import type { EditorStore } from './editor/state';

const loadVault = () => import('@/features/vault/CreativeVault');

/** The vault, shown over the page. Its code is loaded when it is first opened. */
export function MemoVault({
  store,
  isOpen,
  onClose,
}: {
  store: EditorStore;
  isOpen: boolean;
  onClose(): void;
}) {
  const entries = useStore(store, (state) => state.entries);
  const entriesLoad = useLatestLoad('entries', () => pullEntries(store));
  const vault = useLazyModule(loadVault, isOpen);
  if (!vault) return null;
  return (
    <vault.CreativeVault
      isOpen={isOpen}
      entries={entries}
      entriesLoad={entriesLoad}
      onClose={onClose}
      onDeleteEntry={(id) => forgetEntry(store, id)}
      onEditEntry={(id, text) => editEntry(store, id, text)}
    />
  );
}
