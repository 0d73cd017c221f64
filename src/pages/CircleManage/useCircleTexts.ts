import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { updateCircle } from '@/services/social/circleRequests';
import { type Circle, fetchCircle } from '@/services/social/circles';
import { useKeptState } from '@/state/keptState';

export type CircleText = 'slogan' | 'announcement' | 'description';

const NO_TEXTS: Partial<Record<CircleText, string>> = {};

/** The edits of a circle's texts, which outlive the page until they are saved. */
export function useCircleTexts(circleId: string, circle: Circle | null) {
  const { t } = useTranslation('circles');
  const lifetime = useLatestOnly();
  /** Only the texts that the user has changed, so that a reload of the circle doesn't overwrite them. */
  const [edits, setEdits] = useKeptState(`circle-texts:${circleId}`, NO_TEXTS);
  /** The saved texts that the edits may replace: those that they were typed over, and those that were sent since. */
  const [replaced, setReplaced] = useKeptState<Partial<Record<CircleText, string | string[]>>>(
    `circle-replaced-texts:${circleId}`,
    NO_TEXTS,
  );
  /** A text that was changed elsewhere since it was edited here. */
  const [conflict, setConflict] = useState<{ field: CircleText; newest: string } | null>(null);
  /** The texts that are being saved; they are kept until they have arrived. */
  const [sent, setSent] = useState(NO_TEXTS);

  const savedText = (field: CircleText) => circle?.[field] ?? '';
  const textOf = (field: CircleText) => edits[field] ?? savedText(field);

  const mayReplace = (field: CircleText, text: string) =>
    setReplaced((old) => ({ ...old, [field]: [...new Set([old[field] ?? [], text].flat())] }));

  /** What another device has saved since the text was edited here, else null. */
  async function textFromElsewhere(field: CircleText, text: string): Promise<string | null> {
    const known =
      edits[field] === undefined
        ? [replaced[field], savedText(field)].flat()
        : (replaced[field] ?? savedText(field));
    // A failed read is no reason not to save.
    const circle = await fetchCircle(circleId).catch(() => null);
    const newest = circle && (circle[field] ?? '');
    return [known, sent[field], text, null].flat().includes(newest) ? null : newest;
  }

  return {
    textOf,
    conflict: conflict?.field ?? null,
    hasEdits: (Object.keys(edits) as CircleText[]).some(
      (field) => ![savedText(field), sent[field]].includes(textOf(field).trim()),
    ),
    discardEdits: () => setEdits(sent),

    editText(field: CircleText, text: string): void {
      // Keeps what was sent before: it may have arrived without an answer.
      if (edits[field] === undefined) mayReplace(field, savedText(field));
      setEdits({ ...edits, [field]: text === savedText(field) ? undefined : text });
    },

    /** Unless it `replacesOther`, a text that was changed elsewhere becomes the `conflict`, and isn't saved. */
    async saveText(field: CircleText, replacesOther: boolean): Promise<void> {
      const typed = textOf(field);
      // The service stores it so.
      const text = typed.trim();
      const isShown = lifetime.watch();
      setConflict(null);
      if (replacesOther && conflict) mayReplace(field, conflict.newest);
      setSent((old) => ({ ...old, [field]: text }));
      try {
        const newest = replacesOther ? null : await textFromElsewhere(field, text);
        if (newest !== null) {
          if (!isShown()) throw new Error(`The ${field} was changed elsewhere`);
          return setConflict({ field, newest });
        }
        // If the answer is lost, the text is no change from elsewhere.
        mayReplace(field, text);
        await updateCircle(circleId, { [field]: text });
        setReplaced((old) => ({ ...old, [field]: text }));
        showPassingTip(t('manage_saved'));
        setEdits((old) => (old[field] === typed ? { ...old, [field]: undefined } : old));
      } finally {
        setSent((old) => (old[field] === text ? { ...old, [field]: undefined } : old));
      }
    },

    takeOtherText(field: CircleText): void {
      setConflict(null);
      setEdits((old) => ({ ...old, [field]: undefined }));
    },

    /** An edit may have arrived although its answer was lost. */
    dropArrived(newest: Circle): void {
      setEdits((old) =>
        Object.fromEntries(
          Object.entries(old).filter(([field, text]) => text?.trim() !== (newest[field as CircleText] ?? '')),
        ),
      );
    },
  };
}
