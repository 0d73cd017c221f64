import { useState } from 'react';
import type { JsonRecord } from '@/lib/values';
import { detectDeviceTimeZone, isValidTimeZone } from '@/services/time/clientTimeZone';
import { type BirthForm, blankBirthForm, storedBirthFields } from './birthForm';

const FALLBACK_TIME_ZONE = 'Asia/Shanghai';

/** The form, filled from `profile` until the user changes something: an earlier save may still be arriving there. */
export function useBirthForm(profile: JsonRecord | null) {
  const [form, setForm] = useState(() => blankBirthForm(detectDeviceTimeZone() ?? FALLBACK_TIME_ZONE));
  const [isEdited, setEdited] = useState(false);
  const fill = (fields: Partial<BirthForm>) => setForm((current) => ({ ...current, ...fields }));

  const stored = storedBirthFields(profile ?? {}, isValidTimeZone);
  const signature = JSON.stringify(stored);
  const [filledFrom, setFilledFrom] = useState('');
  if (filledFrom !== signature) {
    setFilledFrom(signature);
    if (!isEdited) fill(stored);
  }

  return {
    form,
    change(fields: Partial<BirthForm>): void {
      setEdited(true);
      fill(fields);
    },
  };
}
