import { useState } from 'react';
import type { JsonRecord } from '@/lib/values';
import { detectDeviceTimeZone, isValidTimeZone } from '@/services/time/clientTimeZone';
import { type BirthForm, blankBirthForm, storedBirthFields } from './birthForm';

const FALLBACK_TIME_ZONE = 'Asia/Shanghai';

/** The form, filled from `profile`. A re-read that brings the same birth data leaves the user's choices alone. */
export function useBirthForm(profile: JsonRecord | null) {
  const [form, setForm] = useState(() => blankBirthForm(detectDeviceTimeZone() ?? FALLBACK_TIME_ZONE));
  const change = (fields: Partial<BirthForm>) => setForm((current) => ({ ...current, ...fields }));

  const stored = storedBirthFields(profile ?? {}, isValidTimeZone);
  const signature = JSON.stringify(stored);
  const [filledFrom, setFilledFrom] = useState('');
  if (filledFrom !== signature) {
    setFilledFrom(signature);
    change(stored);
  }

  return { form, change };
}
