import { useEffect, useState } from 'react';
import { clamp } from '@/lib/numbers';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText, finiteNumber } from '@/lib/values';
import { accountScopeId } from '@/platform/storedSession';
import {
  AUTO_ASPECT_RATIO,
  DEVELOP_ASPECT_RATIOS,
  type ImageAspect,
  MAX_IMAGES_PER_BATCH,
} from '@/services/media/model/imageBatch';
import { type ImageQueue, normalizeImageQueue } from '@/services/media/model/imageQueues';

interface DevelopForm {
  prompt: string;
  aspect: ImageAspect;
  n: number;
  imageModel: ImageQueue;
}

function normalizeForm(stored: unknown): DevelopForm {
  const { prompt, aspect, n, imageModel } = asRecord(stored);
  return {
    prompt: asText(prompt),
    aspect: DEVELOP_ASPECT_RATIOS.find((known) => known === aspect) ?? AUTO_ASPECT_RATIO,
    n: clamp(Math.round(finiteNumber(n) ?? 1), 1, MAX_IMAGES_PER_BATCH),
    imageModel: normalizeImageQueue(imageModel),
  };
}

const storedForm = userRecord({
  key: (userId) => `vesaro_develop_image_form:${userId}`,
  parse: normalizeForm,
  storage: () => sessionStorage,
});

/** The form, kept for the session. */
export function useDevelopForm() {
  const [userId] = useState(accountScopeId);
  const [form, setForm] = useState(() => storedForm.read(userId) ?? normalizeForm({}));
  useEffect(() => void storedForm.write(userId, form), [userId, form]);
  const change = (patch: Partial<DevelopForm>) => setForm((current) => ({ ...current, ...patch }));
  return [form, change] as const;
}
