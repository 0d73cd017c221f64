/*
 * Runs image batches outside the components and records the progress of each as a run under its
 * target's key. `start` and `resume` go through `track`, which marks the run pending and turns a
 * thrown error into its `failure`; inside it, `submit` and `follow` send the batch and wait for
 * it. Changes go through `setRun`, which writes memory and storage together. A run holds its
 * request, unless that is too long, until a batch id arrives, then the id until the batch ends;
 * this tells `resume` where to go on.
 */
import { isTimeout } from '@/lib/async/timeLimit';
import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { isUndecided } from '@/services/api/failures';
import { isImageBatchOpen, submitImageBatch, waitForImageBatch } from '@/services/media/imageBatches';
import {
  IMAGE_PROVIDER_EXHAUSTED,
  type ImageBatchRequest,
  type ImageBatchStatus,
  REFERENCE_MISSING,
  REMOVAL_IMPOSSIBLE,
  summarizeImageBatch,
} from '@/services/media/model/imageBatch';
import { parseMembershipError } from '@/services/membership/errors';
import { findGeneratedImage } from '@/services/vault/roleImages';
import { i18next } from '@/texts/setup';
import {
  buildResultSet,
  EXPIRED,
  emptyRun,
  haveImagesExpired,
  type ImageRun,
  type ImageTarget,
  INTERRUPTED,
  mergeSavedResults,
  parseRuns,
  resultSetFingerprint,
  targetKey,
} from '../model/imageResults';
import { QUEUED, TIMED_OUT, UNANSWERED } from './imageFailureText';

const MAX_STORED_RUNS = 12;
/** Requests with reference images contain the image data, which is too large for the storage. */
const MAX_STORED_REQUEST_LENGTH = 100_000;

const CODES_WITH_TEXT = [
  IMAGE_PROVIDER_EXHAUSTED,
  REFERENCE_MISSING,
  REMOVAL_IMPOSSIBLE,
  INTERRUPTED,
  EXPIRED,
];

/**
 * The order matters: an exact code with its own text wins over a timeout, then comes a membership
 * refusal, then a request whose outcome is unknown. Anything else is `failed`, which has no case
 * of its own in `imageFailureText`.
 */
function failureCode(error: unknown): string {
  const message = error instanceof Error ? error.message : '';
  if (CODES_WITH_TEXT.includes(message)) return message;
  if (isTimeout(error)) return TIMED_OUT;
  return parseMembershipError(error)?.code ?? (isUndecided(error) ? UNANSWERED : 'failed');
}

export interface ImageRuns {
  /** The latest run of each target. */
  runs: Record<string, ImageRun>;
  /**
   * Resolves when the batch has ended, also after a failure, which is recorded in the run instead
   * of rejecting. Does nothing while the target's run is pending.
   */
  start(target: ImageTarget, request: ImageBatchRequest): Promise<void>;
  /**
   * Continues a batch that wasn't finished before a reload, or that is still in a long queue. Of one that has ended,
   * it removes the images that have expired.
   */
  resume(target: ImageTarget): Promise<void>;
  change(target: ImageTarget, patch: Partial<ImageRun>): void;
  markSaved(target: ImageTarget, itemId: string, permanentUrl: string | null): void;
  remove(target: ImageTarget): void;
}

type Runs = ImageRuns['runs'];

/** A page's image batches. They continue when the page is left, and are kept on the device. */
export function imageRuns(storageKey: string) {
  const stored = userRecord({
    key: (userId) => `${storageKey}:${userId}`,
    parse: parseRuns,
    isEmpty: (runs) => Object.keys(runs).length === 0,
  });

  return userStore<ImageRuns>(({ userId, signal, get, set }) => {
    /** Changes only this run in the storage, because another tab may have stored others. */
    function setRun(target: ImageTarget, run?: ImageRun): void {
      // After the abort neither memory nor storage changes, so a stored batch id survives the
      // error that the abort itself may raise.
      if (signal.aborted) return;
      const key = targetKey(target);
      // The run is taken out and added again at the end, so the cut to 12 below drops those
      // changed longest ago. Without a `run` it is just removed.
      const withRun = ({ [key]: _former, ...others }: Runs): Runs =>
        run ? { ...others, [key]: run } : others;
      set({ runs: withRun(get().runs) });
      stored.update(userId, (runs) =>
        Object.fromEntries(Object.entries(withRun(runs ?? {})).slice(-MAX_STORED_RUNS)),
      );
    }

    const runOf = (target: ImageTarget) => get().runs[targetKey(target)] ?? emptyRun();

    const change: ImageRuns['change'] = (target, patch) => setRun(target, { ...runOf(target), ...patch });

    function takeProgress(target: ImageTarget, status: ImageBatchStatus): void {
      const summary = summarizeImageBatch(status);
      const run = runOf(target);
      if (haveImagesExpired(run.startedAt)) return;
      const set = buildResultSet(summary, run, i18next.getFixedT(null, 'developImage'));
      // Skips the write when a report brings nothing new, and leaves a failed batch to `follow`.
      if (!summary.ok || resultSetFingerprint(run) === resultSetFingerprint(set)) return;
      // Merged with the shown items, because `markSaved` may have marked some while the batch was
      // running.
      change(target, { ...set, items: mergeSavedResults(run.items, set.items) });
    }

    async function follow(target: ImageTarget, batchId: string): Promise<void> {
      const onProgress = (status: ImageBatchStatus) => takeProgress(target, status);
      const ended = summarizeImageBatch(await waitForImageBatch(batchId, { signal, onProgress }));
      const { startedAt, items } = runOf(target);
      // A batch resumed late can end well with images that have already expired; the saved ones
      // are kept and the error becomes the run's failure.
      if (ended.ok && haveImagesExpired(startedAt)) {
        change(target, { items: items.filter(({ saved }) => saved), meta: '' });
        throw new Error(EXPIRED);
      }
      // Set before the throw, since the results panel needs the number for a failed batch too.
      change(target, { missingCount: ended.failed_count });
      if (!ended.ok) throw new Error(ended.error_code || ended.message);
    }

    async function submit(target: ImageTarget, request: ImageBatchRequest): Promise<void> {
      const batchId = await submitImageBatch(request, signal);
      // Storing the id at once lets a reload follow this batch instead of sending the request a
      // second time.
      change(target, { batchId, request: null });
      await follow(target, batchId);
    }

    /** Repeats a request that a reload interrupted, unless it would be charged again. */
    async function resubmit(target: ImageTarget, request: ImageBatchRequest): Promise<void> {
      if (!(await isImageBatchOpen(request))) throw new Error(INTERRUPTED);
      await submit(target, request);
    }

    const markSaved: ImageRuns['markSaved'] = (target, itemId, permanentUrl) => {
      const items = runOf(target).items.map((item) =>
        item.itemId === itemId ? { ...item, saved: true, permanentUrl: permanentUrl ?? undefined } : item,
      );
      change(target, { items });
    };

    async function removeExpired(target: ImageTarget): Promise<void> {
      const { startedAt, items } = runOf(target);
      const unsaved = items.filter(({ saved }) => !saved);
      if (!haveImagesExpired(startedAt) || unsaved.length === 0) return;
      // An item without an id gives no image and counts as not found. One rejected lookup rejects
      // them all, and nothing is removed.
      const answers = await Promise.all(unsaved.map(({ itemId }) => itemId && findGeneratedImage(itemId)));
      // A new run may have started during the lookup; these answers are not about its images.
      if (runOf(target).startedAt !== startedAt) return;
      const found = answers.flatMap((image) => image || []);
      for (const { id, image_url, metadata } of found) {
        if (metadata.status === 'saved') markSaved(target, id, image_url);
      }
      const shown = runOf(target).items;
      // Of 4 images with 1 saved and 1 other still found, 2 are left, and the run is marked
      // expired. If all are found, it gets no such mark.
      const left = shown.filter(({ itemId, saved }) => saved || found.some(({ id }) => id === itemId));
      if (left.length < shown.length)
        change(target, { items: left, meta: '', missingCount: 0, failure: EXPIRED });
    }

    /** Runs one batch at a time for each target. */
    async function track(target: ImageTarget, started: Partial<ImageRun>, work: () => Promise<void>) {
      if (runOf(target).pending) return;
      change(target, { ...started, pending: true, failure: '' });
      try {
        await work();
        change(target, { batchId: '' });
      } catch (error) {
        const failure = failureCode(error);
        // The images may still arrive, so the next visit asks for them again.
        const isQueued = failure === TIMED_OUT && runOf(target).batchId !== '';
        // A queued run keeps its batch id for `resume`; any other failure clears the id and the
        // request, so that neither is taken up again.
        change(target, isQueued ? { failure: QUEUED } : { failure, batchId: '', request: null });
      } finally {
        change(target, { pending: false });
      }
    }

    return {
      runs: stored.read(userId) ?? {},
      change,

      start(target, request) {
        const { aspect_ratio: aspect, n, image_model: imageModel, subject_references: references } = request;
        const run = {
          ...emptyRun(n),
          startedAt: Date.now(),
          aspect,
          imageModel,
          hasReferences: Boolean(references?.length),
          request: JSON.stringify(request).length <= MAX_STORED_REQUEST_LENGTH ? request : null,
          open: true,
        };
        return track(target, run, () => submit(target, request));
      },

      async resume(target) {
        const { batchId, request } = runOf(target);
        if (batchId) await track(target, {}, () => follow(target, batchId));
        else if (request) await track(target, {}, () => resubmit(target, request));
        // The next return tries again.
        else await removeExpired(target).catch(() => {});
      },

      markSaved,
      remove: (target) => setRun(target),
    };
  });
}
