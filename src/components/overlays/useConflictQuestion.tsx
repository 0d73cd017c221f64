import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { userSignal } from '@/lib/state/userStore';
import { ConflictDialog } from './ConflictDialog';
import { showPassingTip } from './SimpleTip/showPassingTip';

/** As `useKeptEdit` returns it. */
interface CheckedEdit {
  isChangedElsewhere(stored?: unknown): boolean;
  isOutdated(): boolean;
  markSent(): void;
  forget(): void;
  /** Names it in the question, if the form has several. */
  label?: string;
}

const TIP_MS = 4000;

/**
 * For a form with edits of saved texts. Returns a function that saves them, but asks first if one would replace what was
 * saved elsewhere meanwhile, the dialog to render, and whether the stored values are being read. `readStored` reads them
 * for a page that may be stale, and shows them there while the form is open.
 */
export function useConflictQuestion<Name extends string>(
  edits: Partial<Record<Name, CheckedEdit>>,
  save: () => unknown,
  readStored?: (isOpen: () => boolean) => Promise<Record<Name, unknown>>,
): [() => void, ReactNode, boolean] {
  const { t } = useTranslation('common');
  const [isAsking, setAsking] = useState(false);
  const [isReading, setReading] = useState(false);
  const visit = useLatestOnly();
  const all = Object.entries(edits) as [Name, CheckedEdit][];
  const conflictsWith = (stored?: Record<Name, unknown> | null) =>
    all.filter(([name, edit]) => edit.isChangedElsewhere(stored?.[name])).map(([, edit]) => edit);

  function start(): void {
    setAsking(false);
    for (const [, edit] of all) edit.markSent();
    save();
  }

  async function confirm(): Promise<void> {
    if (isReading) return;
    const isOpen = visit.watch();
    const signal = userSignal();
    let stored: Record<Name, unknown> | null = null;
    if (readStored) {
      setReading(true);
      // A failed read is no reason not to save.
      stored = await readStored(isOpen).catch(() => null);
      setReading(false);
      // The next account must not save it.
      if (signal.aborted) return;
      // The form was opened again, and has saved or still shows a newer text.
      if (!isOpen() && all.some(([, edit]) => edit.isOutdated())) return;
    }
    if (conflictsWith(stored).length === 0) start();
    else if (isOpen()) setAsking(true);
    else showPassingTip(t('conflict.not_saved'), TIP_MS);
  }

  const question = isAsking && (
    <ConflictDialog
      differences={conflictsWith().flatMap(({ label }) => label ?? [])}
      onKeepLocal={start}
      onTakeOther={() => {
        setAsking(false);
        for (const { forget } of conflictsWith()) forget();
      }}
    />
  );
  return [() => void confirm(), question, isReading];
}
