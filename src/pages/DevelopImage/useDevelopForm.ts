import { clamp } from '@/lib/numbers';
import { asList, asRecord, asText, finiteNumber } from '@/lib/values';
import {
  AUTO_ASPECT_RATIO,
  DEVELOP_ASPECT_RATIOS,
  type ImageAspect,
  MAX_IMAGES_PER_BATCH,
} from '@/services/media/model/imageBatch';
import { type ImageQueue, normalizeImageQueue } from '@/services/media/model/imageQueues';
import { useKeptState } from '@/state/keptState';
import type { Reference } from './references';

export interface DevelopForm {
  prompt: string;
  /** In the order of their mention numbers. */
  references: Reference[];
  aspect: ImageAspect;
  n: number;
  imageModel: ImageQueue;
}

function normalizeForm(stored: unknown): DevelopForm {
  const { prompt, references, aspect, n, imageModel } = asRecord(stored);
  return {
    prompt: asText(prompt),
    references: asList(references) as Reference[],
    aspect: DEVELOP_ASPECT_RATIOS.find((known) => known === aspect) ?? AUTO_ASPECT_RATIO,
    n: clamp(Math.round(finiteNumber(n) ?? 1), 1, MAX_IMAGES_PER_BATCH),
    imageModel: normalizeImageQueue(imageModel),
  };
}

export function useDevelopForm() {
  const [kept, keep] = useKeptState<unknown>('develop-image', null);
  const update = (edit: (form: DevelopForm) => DevelopForm) =>
    keep((now: unknown) => edit(normalizeForm(now)));
  const change = (patch: Partial<DevelopForm>) => update((form) => ({ ...form, ...patch }));
  return { form: normalizeForm(kept), change, update };
}
