import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { within } from '@/lib/async/timeLimit';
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
const READ_LIMIT_MS = 3000;

/**
 * For a form with edits of saved texts. Returns a function that saves them, but asks first if one would replace what was
 * saved elsewhere meanwhile, the dialog to render, and whether the form is busy. `readStored` reads the stored values for
 * a page that may be stale, and shows them there while the form is open and waits for them.
 */
export function useConflictQuestion<Name extends string>(
  edits: Partial<Record<Name, CheckedEdit>>,
  save: () => unknown,
  readStored?: (isOpen: () => boolean) => Promise<Record<Name, unknown>>,
): [() => void, ReactNode, boolean] {
  const { t } = useTranslation('common');
  const [isAsking, setAsking] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const visit = useLatestOnly();
  const all = Object.entries(edits) as [Name, CheckedEdit][];
  const conflictsWith = (stored?: Record<Name, unknown> | null) =>
    all.filter(([name, edit]) => edit.isChangedElsewhere(stored?.[name])).map(([, edit]) => edit);

  function start(): unknown {
    setAsking(false);
    for (const [, edit] of all) edit.markSent();
    return save();
  }

  /** Null after a failure or a long wait, which are no reason not to save. */
  async function readInTime(isOpen: () => boolean): Promise<Record<Name, unknown> | null> {
    if (!readStored) return null;
    let isLate = false;
    const reading = readStored(() => !isLate && isOpen());
    return within(READ_LIMIT_MS, reading, () => {
      isLate = true;
      return null;
    }).catch(() => null);
  }

  async function check(): Promise<void> {
    const isOpen = visit.watch();
    const signal = userSignal();
    const stored = await readInTime(isOpen);
    // The next account must not save it.
    if (signal.aborted) return;
    // The form was opened again, and has saved or still shows a newer text.
    if (!isOpen() && all.some(([, edit]) => edit.isOutdated())) return;
    if (conflictsWith(stored).length === 0) await start();
    else if (isOpen()) setAsking(true);
    else showPassingTip(t('conflict.not_saved'), TIP_MS);
  }

  async function run(step: () => unknown): Promise<void> {
    if (isBusy) return;
    setBusy(true);
    await step();
    setBusy(false);
  }

  const question = isAsking && (
    <ConflictDialog
      differences={conflictsWith().flatMap(({ label }) => label ?? [])}
      onKeepLocal={() => void run(start)}
      onTakeOther={() => {
        setAsking(false);
        for (const { forget } of conflictsWith()) forget();
      }}
    />
  );
  return [() => void run(check), question, isBusy];
}
