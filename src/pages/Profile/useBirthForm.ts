import { useState } from 'react';
import type { JsonRecord } from '@/lib/values';
import { birthDataOf } from '@/services/insight/birthData';
import { detectDeviceTimeZone, isValidTimeZone } from '@/services/time/clientTimeZone';
import { useKeptState } from '@/state/keptState';
import { type BirthForm, blankBirthForm, storedBirthFields } from './birthForm';

const FALLBACK_TIME_ZONE = 'Asia/Shanghai';

interface Entered {
  form: BirthForm;
  /** The profile's birth data at that time. */
  over: JsonRecord;
}

/**
 * The form, filled from `profile` (if `isFilled`) until the user changes something: an earlier save may still be
 * arriving there. What was entered is kept until `forget` is called.
 */
export function useBirthForm(profile: JsonRecord | null, isFilled = true) {
  const [entered, keep, forget] = useKeptState<Entered | null>('birth-form', null);
  const [form, setForm] = useState(
    () => entered?.form ?? blankBirthForm(detectDeviceTimeZone() ?? FALLBACK_TIME_ZONE),
  );
  const [isEdited, setEdited] = useState(entered !== null);
  const fill = (fields: Partial<BirthForm>) => setForm((current) => ({ ...current, ...fields }));

  const stored = storedBirthFields((isFilled && profile) || {}, isValidTimeZone);
  const signature = JSON.stringify(stored);
  const [filledFrom, setFilledFrom] = useState('');
  if (filledFrom !== signature) {
    setFilledFrom(signature);
    if (!isEdited) fill(stored);
  }

  const [isNewestShown, setNewestShown] = useState(false);
  const newest = birthDataOf(profile ?? {});
  const over = entered?.over ?? newest;

  return {
    form,
    /** The stored birth data that the user knows. A save must not replace newer ones unnoticed. */
    seen: isNewestShown ? newest : over,
    /** What another device has stored since the user began, once it is to be shown. */
    replacement:
      isNewestShown && JSON.stringify(over) !== JSON.stringify(newest)
        ? { ...form, ...storedBirthFields(newest, isValidTimeZone) }
        : null,
    showNewest: () => setNewestShown(true),
    change(fields: Partial<BirthForm>): void {
      setEdited(true);
      fill(fields);
      keep((earlier) => ({
        form: { ...(earlier?.form ?? form), ...fields },
        over: earlier?.over ?? newest,
      }));
    },
    forget: () => forget(),
  };
}
