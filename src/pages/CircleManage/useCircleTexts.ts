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
  /** The saved texts that the edits replace. */
  const [replaced, setReplaced] = useKeptState(`circle-replaced-texts:${circleId}`, NO_TEXTS);
  /** A text that was changed elsewhere since it was edited here. */
  const [conflict, setConflict] = useState<CircleText | null>(null);
  /** The texts that are being saved; they are kept until they have arrived. */
  const [sent, setSent] = useState(NO_TEXTS);

  const savedText = (field: CircleText) => circle?.[field] ?? '';
  const textOf = (field: CircleText) => edits[field] ?? savedText(field);

  async function isChangedElsewhere(field: CircleText, text: string): Promise<boolean> {
    const base = (edits[field] === undefined ? undefined : replaced[field]) ?? savedText(field);
    // A failed read is no reason not to save.
    const newest = await fetchCircle(circleId).catch(() => null);
    return newest !== null && ![base, sent[field], text].includes(newest[field] ?? '');
  }

  return {
    textOf,
    conflict,
    hasEdits: (Object.keys(edits) as CircleText[]).some(
      (field) => ![savedText(field), sent[field]].includes(textOf(field).trim()),
    ),
    discardEdits: () => setEdits(sent),

    editText(field: CircleText, text: string): void {
      if (edits[field] === undefined) setReplaced((old) => ({ ...old, [field]: savedText(field) }));
      setEdits({ ...edits, [field]: text === savedText(field) ? undefined : text });
    },

    /** Unless it `replacesOther`, a text that was changed elsewhere becomes the `conflict`, and isn't saved. */
    async saveText(field: CircleText, replacesOther: boolean): Promise<void> {
      const typed = textOf(field);
      // The service stores it so.
      const text = typed.trim();
      const isShown = lifetime.watch();
      setConflict(null);
      setSent((old) => ({ ...old, [field]: text }));
      try {
        if (!replacesOther && (await isChangedElsewhere(field, text))) {
          if (!isShown()) throw new Error(`The ${field} was changed elsewhere`);
          return setConflict(field);
        }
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
