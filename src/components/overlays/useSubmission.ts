import { useState } from 'react';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { showPassingTip } from './SimpleTip/showPassingTip';

/**
 * Submits a dialog or a form, one request at a time. If the user leaves it before the answer, `onDone` isn't
 * called, and a failure shows as a passing tip instead of through `tell`.
 */
export function useSubmission(tell: (text: string) => void, describe: (error: unknown) => string) {
  const [isSubmitting, setSubmitting] = useState(false);
  const visit = useLatestOnly();

  /** Resolves to whether the submission succeeded. */
  async function submit(send: () => Promise<unknown>, onDone?: () => void): Promise<boolean> {
    if (isSubmitting) return false;
    const isOpen = visit.watch();
    setSubmitting(true);
    try {
      await send();
      if (isOpen()) onDone?.();
      return true;
    } catch (error) {
      const text = describe(error);
      if (isOpen()) tell(text);
      else showPassingTip(text);
      return false;
    } finally {
      setSubmitting(false);
    }
  }

  return { isSubmitting, submit };
}
