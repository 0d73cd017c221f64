import { useEffect } from 'react';
import { type StoreApi, useStore } from 'zustand';
import { PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { useOnWake } from '@/lib/react/useOnWake';
import type { ImageBatchRequest } from '@/services/media/model/imageBatch';
import { useAuth } from '@/state/auth';
import { emptyRun, type ImageTarget, targetKey } from '../model/imageResults';
import type { ImageRuns } from './imageRuns';

const NO_TARGET: ImageTarget = {};
const NO_RUN = emptyRun();

/** The state of the last batch for one target. The target must not change while the page is mounted. */
export function useImageGeneration(
  runsOf: (userId: string) => StoreApi<ImageRuns>,
  target: ImageTarget = NO_TARGET,
) {
  const userId = useAuth().user?.id ?? '';
  const { runs, start, resume, change, markSaved, remove } = useStore(runsOf(userId));
  const results = runs[targetKey(target)] ?? NO_RUN;

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once for each visit.
  useEffect(() => void resume(target), [resume]);
  useOnWake(PAGE_RETURN, () => void resume(target));

  return {
    results,
    busy: results.pending,
    hasResults: results.items.length > 0 || results.failure !== '',
    generate: (request: ImageBatchRequest) => void start(target, request),
    openResults: () => change(target, { open: true }),
    /** The batch continues, and its images are stored in the vault. */
    closeResults: () => change(target, { open: false }),
    markSaved: (itemId: string, permanentUrl: string | null) => markSaved(target, itemId, permanentUrl),
    forget: () => remove(target),
  };
}

export type ImageGeneration = ReturnType<typeof useImageGeneration>;
