import type { TFunction } from 'i18next';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLatest } from '@/lib/react/useLatest';
import { getPreferredDownloadDomain } from '@/services/media/deviceFiles/downloadMirror';
import type { ImageBatchRequest } from '@/services/media/model/imageBatch';
import { useAuth } from '@/state/auth';
import {
  emptyResultSet,
  type ImageResultItem,
  type ImageResultMirror,
  type ImageResultSet,
  type ImageTarget,
  mergeSavedResults,
} from '../model/imageResults';
import { type ImageTaskFailure, imageTaskErrorText } from './imageTaskErrorText';
import { type ImageTaskSlot, subscribeImageTask } from './imageTasks';

interface Results extends ImageResultSet {
  open: boolean;
  failure: ImageTaskFailure | null;
}

interface ImageGenerationOptions {
  /** Must stay the same while the page is mounted. */
  target?: ImageTarget;
  /** Which of the shown images keep their URL when a newer set names them again. By default all do. */
  keepsUrl?(item: ImageResultItem): boolean;
}

const NO_TARGET: ImageTarget = {};

function restore(
  mirror: ImageResultMirror | null,
  isRunning: boolean,
  t: TFunction<'developImage'>,
): Results {
  const preferredDomain = getPreferredDownloadDomain();
  if (!mirror) return { ...emptyResultSet(1), preferredDomain, open: false, failure: null };
  const { items, meta, requestedCount, open, error, pending } = mirror;
  const storedFailure = error ? imageTaskErrorText(error, t) : null;
  const failure = pending && !isRunning ? { code: '', text: t('result_interrupted') } : storedFailure;
  const degraded = mirror.degraded && t('msg_degraded');
  return { items, meta, requestedCount, degraded, preferredDomain, open, failure };
}

/** A page's view of its slot: restores the last results, attaches to a running task, and starts new ones. */
export function useImageGeneration(
  slot: ImageTaskSlot,
  { target = NO_TARGET, keepsUrl = () => true }: ImageGenerationOptions = {},
) {
  const { t } = useTranslation('developImage');
  const userId = useAuth().user?.id ?? '';
  const [task, setTask] = useState(() => slot.running(userId, target));
  const [results, setResults] = useState(() => {
    const restored = restore(slot.readMirror(target), task !== null, t);
    return task && !task.dismissed ? { ...restored, open: true } : restored;
  });
  const latest = useLatest({ t, keepsUrl });

  useEffect(() => {
    if (!task) return;
    let isAttached = true;
    const show = (set: ImageResultSet) => {
      if (!isAttached || task.dismissed) return;
      setResults((shown) => ({
        ...shown,
        ...set,
        items: mergeSavedResults(shown.items.filter(latest.current.keepsUrl), set.items),
        preferredDomain: set.preferredDomain ?? shown.preferredDomain,
        open: true,
      }));
    };
    const showFailure = (error: unknown) => {
      if (isAttached)
        setResults((shown) => ({ ...shown, failure: imageTaskErrorText(error, latest.current.t) }));
    };
    const unsubscribe = subscribeImageTask(task, show);
    void task.promise.then(show, showFailure).then(() => isAttached && setTask(null));
    return () => {
      isAttached = false;
      unsubscribe();
    };
  }, [task, latest]);

  const busy = task !== null;
  const { type, id } = target;
  useEffect(() => {
    const { items, meta, requestedCount, degraded, open, failure } = results;
    const error = failure?.code || failure?.text || '';
    slot.writeMirror({ type, id, items, meta, requestedCount, degraded, open, error, pending: busy });
  }, [slot, type, id, results, busy]);

  return {
    results,
    busy,

    generate(request: ImageBatchRequest): void {
      if (busy) return;
      setResults((shown) => ({ ...shown, ...emptyResultSet(request.n), open: true, failure: null }));
      setTask(
        slot.start(userId, {
          target,
          request,
          resultCountText: (n) => t('result_count', { n }),
          resultWithRefsText: t('result_with_ref'),
          genericErrorText: t('err_generic'),
          degradedText: t('msg_degraded'),
        }),
      );
    },

    closeResults(): void {
      if (task) task.dismissed = true;
      setResults((shown) => ({ ...shown, open: false }));
    },

    markSaved(itemId: string, permanentUrl: string | null): void {
      const saved = (item: ImageResultItem) =>
        item.itemId === itemId ? { ...item, saved: true, permanentUrl: permanentUrl ?? undefined } : item;
      setResults((shown) => ({ ...shown, items: shown.items.map(saved) }));
    },
  };
}

export type ImageGeneration = ReturnType<typeof useImageGeneration>;
