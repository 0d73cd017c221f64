import { useState } from 'react';
import type { JsonRecord } from '@/lib/values';
import { detectDeviceTimeZone, isValidTimeZone } from '@/services/time/clientTimeZone';
import { useKeptState } from '@/state/keptState';
import { type BirthForm, blankBirthForm, storedBirthFields } from './birthForm';

const FALLBACK_TIME_ZONE = 'Asia/Shanghai';

/**
 * The form, filled from `profile` until the user changes something: an earlier save may still be arriving there. What
 * was entered is kept until `forget` is called.
 */
export function useBirthForm(profile: JsonRecord | null) {
  const [entered, keep, forget] = useKeptState<BirthForm | null>('birth-data', null);
  const [form, setForm] = useState(
    () => entered ?? blankBirthForm(detectDeviceTimeZone() ?? FALLBACK_TIME_ZONE),
  );
  const [isEdited, setEdited] = useState(entered !== null);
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
      keep((earlier) => ({ ...(earlier ?? form), ...fields }));
    },
    forget: () => forget(),
  };
}
