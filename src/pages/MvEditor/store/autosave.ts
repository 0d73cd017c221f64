import { debouncedSave } from '@/lib/async/debouncedSave';
import { mvProjectRecord } from '@/services/mv/projectReads';
import { failureMessage, type Montage, saveTimeline } from '../editorApi';
import type { EditorStore } from './editorStore';

const SAVE_DELAY_MS = 700;

/** Returns a cleanup function, which sends the save that is still waiting. */
export function startAutosave(store: EditorStore): () => void {
  const { project } = store.get();
  const save = debouncedSave((montage: Montage) => saveTimeline(project, montage), SAVE_DELAY_MS, {
    record: mvProjectRecord(project.id),
    onError: (error) => store.set({ error: failureMessage(error, 'timeline_save_failed') }),
  });
  const unsubscribe = store.api.subscribe(({ clips, transitions, cues }, before) => {
    const hasChanged = clips !== before.clips || transitions !== before.transitions || cues !== before.cues;
    if (hasChanged) save.schedule({ clips, transitions, cues });
  });
  return () => {
    unsubscribe();
    void save.flush();
  };
}
