import { userStore } from '@/lib/state/userStore';
import { storedRecord } from '@/lib/storage/storedRecord';
import { getPreferredDownloadDomain } from '@/services/media/deviceFiles/downloadMirror';
import { submitImageBatch, waitForImageBatch } from '@/services/media/imageBatches';
import {
  IMAGE_PROVIDER_EXHAUSTED,
  type ImageBatchRequest,
  type ImageBatchSummary,
  summarizeImageBatch,
} from '@/services/media/model/imageBatch';
import { friendlyErrorMessage } from '@/services/membership/errors';
import {
  buildResultSet,
  emptyResultSet,
  type ImageResultMirror,
  type ImageResultSet,
  type ImageTarget,
  isSameTarget,
  isWorthKeeping,
  mergeSavedResults,
  parseResultMirror,
  resultSetFingerprint,
} from '../model/imageResults';

type Listener = (set: ImageResultSet) => void;

export interface ImageGenerationTask {
  target: ImageTarget;
  promise: Promise<ImageResultSet>;
  /** The user closed the results. The batch runs on, and its images still reach the vault. */
  dismissed: boolean;
  listeners: Set<Listener>;
  latest?: ImageResultSet;
}

/** Carries its texts, since a task goes on without a screen. */
export interface ImageTaskInput {
  target: ImageTarget;
  request: ImageBatchRequest;
  resultCountText(count: number): string;
  resultWithRefsText: string;
  genericErrorText: string;
  degradedText: string;
}

/** Tells the listener the latest set at once, and every further one; returns a cleanup function. */
export function subscribeImageTask(task: ImageGenerationTask, listener: Listener): () => void {
  if (task.latest) listener(task.latest);
  task.listeners.add(listener);
  return () => task.listeners.delete(listener);
}

async function runBatch(
  input: ImageTaskInput,
  signal: AbortSignal,
  onImages: Listener,
): Promise<ImageResultSet> {
  const { request, genericErrorText } = input;
  const toResultSet = (summary: ImageBatchSummary): ImageResultSet => ({
    ...buildResultSet(summary, {
      ...input,
      aspect: request.aspect_ratio,
      n: request.n,
      imageModel: request.image_model,
      referencesText: request.subject_references?.length ? input.resultWithRefsText : undefined,
    }),
    preferredDomain: getPreferredDownloadDomain(),
  });

  const ended = await waitForImageBatch(await submitImageBatch(request, genericErrorText, signal), {
    signal,
    onProgress(status) {
      const progress = summarizeImageBatch(status);
      if (progress.ok) onImages(toResultSet(progress));
    },
  });
  const summary = summarizeImageBatch(ended);
  if (summary.ok) return toResultSet(summary);
  if (summary.error_code === IMAGE_PROVIDER_EXHAUSTED) throw new Error(IMAGE_PROVIDER_EXHAUSTED);
  throw new Error(friendlyErrorMessage(summary.message, genericErrorText));
}

/**
 * The generation of one page: a slot for the user's running task, which outlives the screen, and a mirror of the
 * results in session storage, which outlives a reload.
 */
export function imageTaskSlot(mirrorKey: string) {
  const stored = storedRecord(mirrorKey, parseResultMirror, () => sessionStorage);
  const slotOf = userStore<{ task: ImageGenerationTask | null; signal: AbortSignal }>(({ signal }) => ({
    task: null,
    signal,
  }));

  function readMirror(target: ImageTarget): ImageResultMirror | null {
    const mirror = stored.read();
    return mirror && isSameTarget(mirror, target) ? mirror : null;
  }

  function writeMirror(mirror: ImageResultMirror): void {
    if (isWorthKeeping(mirror)) stored.write(mirror);
    else stored.remove();
  }

  function running(userId: string, target: ImageTarget): ImageGenerationTask | null {
    const { task } = slotOf(userId).getState();
    return task && isSameTarget(task.target, target) ? task : null;
  }

  function launch(userId: string, input: ImageTaskInput): ImageGenerationTask {
    const slot = slotOf(userId);
    const { signal } = slot.getState();
    const { target } = input;

    function mirror(state: { pending: boolean; error?: string }): void {
      // The storage is the next user's once this one has left.
      if (signal.aborted) return;
      const { items, meta, requestedCount, degraded } = task.latest ?? emptyResultSet(input.request.n);
      // Saves are the page's; the mirror is where a task learns of them.
      const withSaves = mergeSavedResults(readMirror(target)?.items ?? [], items);
      writeMirror({
        ...target,
        items: withSaves,
        meta,
        requestedCount,
        degraded,
        open: !task.dismissed,
        error: '',
        ...state,
      });
    }

    function publish(set: ImageResultSet): void {
      if (task.latest && resultSetFingerprint(task.latest) === resultSetFingerprint(set)) return;
      task.latest = set;
      mirror({ pending: true });
      for (const listener of task.listeners) listener(set);
    }

    async function run(): Promise<ImageResultSet> {
      try {
        const set = await runBatch(input, signal, publish);
        task.latest = set;
        mirror({ pending: false });
        return set;
      } catch (error) {
        if (!task.dismissed) mirror({ pending: false, error: error instanceof Error ? error.message : '' });
        throw error;
      } finally {
        if (slot.getState().task === task) slot.setState({ task: null });
      }
    }

    const task: ImageGenerationTask = { target, promise: run(), dismissed: false, listeners: new Set() };
    // A failure may come while no page listens.
    task.promise.catch(() => {});
    slot.setState({ task });
    return task;
  }

  return {
    readMirror,
    writeMirror,
    removeMirror: stored.remove,
    running,
    /** Gives the target's running task where there is one. That of another target runs on unobserved. */
    start: (userId: string, input: ImageTaskInput) => running(userId, input.target) ?? launch(userId, input),
  };
}

export type ImageTaskSlot = ReturnType<typeof imageTaskSlot>;
