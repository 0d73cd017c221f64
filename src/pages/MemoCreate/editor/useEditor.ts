import { useEffect, useState } from 'react';
import { restoreCanvas } from './canvas';
import { pullTemplates } from './look';
import { createEditorStore, type EditorStore } from './state';

/** The store of this visit. It is filled from the device, and its templates also from the server. */
export function useEditor(): EditorStore {
  const [store] = useState(createEditorStore);
  useEffect(() => {
    const visit = new AbortController();
    void pullTemplates(store);
    void restoreCanvas(store, visit.signal);
    return () => visit.abort();
  }, [store]);
  return store;
}
