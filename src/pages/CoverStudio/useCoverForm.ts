import { useEffect, useState } from 'react';
import { targetKey } from '@/features/generation/model/imageResults';
import { storedRecord } from '@/lib/storage/storedRecord';
import { isRecord } from '@/lib/values';
import { DEFAULT_IMAGE_QUEUE } from '@/services/media/model/imageQueues';
import type { CoverForm, CoverTarget } from './model/cover';

const NEW_FORM: CoverForm = {
  prompt: '',
  fromLyrics: false,
  n: 1,
  imageModel: DEFAULT_IMAGE_QUEUE,
  showTitle: true,
};

/** The form for one target, kept for the session. */
export function useCoverForm(target: CoverTarget) {
  const [stored] = useState(() =>
    storedRecord<CoverForm>(
      `vesaro_cover_form:${targetKey(target)}`,
      (json) => (isRecord(json) ? { ...NEW_FORM, ...json } : null),
      () => sessionStorage,
    ),
  );
  const [form, setForm] = useState(() => stored.read() ?? NEW_FORM);
  useEffect(() => void stored.write(form), [stored, form]);
  const change = (patch: Partial<CoverForm>) => setForm((current) => ({ ...current, ...patch }));
  return [form, change] as const;
}
