import { debouncedSave } from '@/lib/async/debouncedSave';
import { holdProjectReads } from '@/services/mv/projectReads';
import { failureMessage, type Montage, saveTimeline } from '../editorApi';
import type { EditorStore } from './editorStore';

const SAVE_DELAY_MS = 700;

/** Returns a cleanup function, which sends the save that is still waiting. */
export function startAutosave(store: EditorStore): () => void {
  const save = debouncedSave(
    (montage: Montage) => saveTimeline(store.get().project, montage),
    SAVE_DELAY_MS,
    (error) => store.set({ error: failureMessage(error, 'timeline_save_failed') }),
  );
  const unsubscribe = store.api.subscribe(({ clips, transitions, cues }, before) => {
    const hasChanged = clips !== before.clips || transitions !== before.transitions || cues !== before.cues;
    if (hasChanged) save.schedule({ clips, transitions, cues });
  });
  window.addEventListener('pagehide', save.flush);
  return () => {
    unsubscribe();
    window.removeEventListener('pagehide', save.flush);
    holdProjectReads(store.get().project.id, save.flush());
  };
}
