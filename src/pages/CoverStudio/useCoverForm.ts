/*
 * Holds a cover form in React state and mirrors it to session storage, under a key made from the
 * account and the target. The stored copy is read once on mount; an effect writes the form back
 * after each change.
 */
import { useEffect, useState } from 'react';
import { targetKey } from '@/features/generation/model/imageResults';
import { userRecord } from '@/lib/storage/userRecord';
import { isRecord } from '@/lib/values';
import { accountScopeId } from '@/platform/storedSession';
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
  // User and store are fixed at mount, so another target needs a fresh mount.
  const [userId] = useState(accountScopeId);
  const [stored] = useState(() =>
    userRecord<CoverForm>({
      key: (id) => `vesaro_cover_form:${id}:${targetKey(target)}`,
      parse: (json) => (isRecord(json) ? { ...NEW_FORM, ...json } : null),
      storage: () => sessionStorage,
    }),
  );
  const [form, setForm] = useState(() => stored.read(userId) ?? NEW_FORM);
  useEffect(() => void stored.write(userId, form), [stored, userId, form]);
  // Patches merge into the latest state, so two changes in one event both survive.
  const change = (patch: Partial<CoverForm>) => setForm((current) => ({ ...current, ...patch }));
  return [form, change] as const;
}
