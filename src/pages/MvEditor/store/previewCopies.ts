/** Looks up the preview videos that are already stored on this device. */
import { objectUrlOwner } from '@/lib/media/objectUrls';
import { watchStore } from '@/lib/state/watchStore';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import { mvPreviewRevision } from '@/services/mv/mvPreviewCache/descriptor';
import { getCachedMvPreviewVideo } from '@/services/mv/mvPreviewCache/mvPreviewCache';
import type { EditorState } from '../model/editorState';
import { visibleTasks } from '../model/placement';
import type { PreviewTask } from '../model/preview';
import type { EditorStore } from './editorStore';

export const previewKey = (task: MvClipTask): string => `${task.id}:${mvPreviewRevision(task)}`;

const hasPreview = ({ preview_url, preview_status }: MvClipTask): boolean =>
  Boolean(preview_url) && (preview_status === 'ready' || preview_status === 'passthrough');

/**
 * The tasks for the preview. The remote URL is left out during the look-up, so that a video that is already
 * on the device isn't downloaded again.
 */
export const previewTasks = (
  state: Pick<EditorState, 'tasks' | 'selectedVersionIds' | 'previewCopies'>,
): PreviewTask[] =>
  visibleTasks(state).map((task) => {
    if (!hasPreview(task)) return task;
    const copy = state.previewCopies[previewKey(task)];
    if (copy === undefined) return { ...task, preview_url: undefined, preview_cache_pending: true };
    return copy ? { ...task, local_preview_url: copy } : task;
  });

/** Returns a cleanup function. */
export function startPreviewLookups(store: EditorStore): () => void {
  const urls = objectUrlOwner();
  const lookups = new Map<string, Promise<Blob | null>>();

  async function lookUp(key: string, task: MvClipTask): Promise<void> {
    const lookup = getCachedMvPreviewVideo(task.id, task.preview_url!, mvPreviewRevision(task));
    lookups.set(key, lookup);
    const video = await lookup;
    if (lookups.get(key) !== lookup) return;
    store.set({ previewCopies: { ...store.get().previewCopies, [key]: video && urls.create(video) } });
  }

  function forget(key: string): void {
    lookups.delete(key);
    const { [key]: url, ...previewCopies } = store.get().previewCopies;
    if (url) urls.revoke(url);
    store.set({ previewCopies });
  }

  function keepOnly(tasks: MvClipTask[]): void {
    const wanted = new Map(tasks.map((task) => [previewKey(task), task]));
    for (const key of lookups.keys()) if (!wanted.has(key)) forget(key);
    for (const [key, task] of wanted) if (!lookups.has(key)) void lookUp(key, task);
  }

  const stopWatching = watchStore(
    store.api,
    ({ tasks, selectedVersionIds }) => [tasks, selectedVersionIds],
    (state) => keepOnly(visibleTasks(state).filter(hasPreview)),
  );
  return () => {
    stopWatching();
    keepOnly([]);
  };
}
