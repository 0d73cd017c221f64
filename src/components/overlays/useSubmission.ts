import { useState } from 'react';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { showPassingTip } from './SimpleTip/showPassingTip';

/**
 * Sends what a dialog or a form holds, one request at a time. It may be left before the answer: then `onDone` isn't
 * called, and a failure is told by a passing tip in place of `tell`.
 */
export function useSubmission(tell: (text: string) => void, describe: (error: unknown) => string) {
  const [isSubmitting, setSubmitting] = useState(false);
  const visit = useLatestOnly();

  /** Resolves to whether it was accepted. */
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
