import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useConflictQuestion } from '@/components/overlays/useConflictQuestion';
import { updateCircle } from '@/services/social/circleRequests';
import { type Circle, fetchCircle } from '@/services/social/circles';
import { useKeptEdit } from '@/state/keptState';

export type CircleText = 'slogan' | 'announcement' | 'description';

interface CirclePage {
  circleId: string;
  /** Null until it has been read. */
  circle: Circle | null;
  onRead: (circle: Circle) => void;
  /** Called when a save begins; the returned function reports its failure. */
  watchFailure: () => (error: unknown) => void;
}

/** The edit of one of a circle's texts, which outlives the page until it is saved. */
export function useCircleText(field: CircleText, { circleId, circle, onRead, watchFailure }: CirclePage) {
  const { t } = useTranslation('circles');
  const saved = circle && (circle[field] ?? '');
  const [value, setText, forget, edit] = useKeptEdit(`circle-text:${circleId}:${field}`, saved);
  const text = value ?? '';
  const isEdited = text.trim() !== (saved ?? '');

  async function send(): Promise<void> {
    const report = watchFailure();
    try {
      // Otherwise it would replace a text that another device has saved meanwhile.
      if (isEdited || edit.wasSent) await updateCircle(circleId, { [field]: text });
      forget(text);
      showPassingTip(t('manage_saved'));
    } catch (error) {
      report(error);
    }
  }

  const [save, conflictQuestion, isSaving] = useConflictQuestion(
    { text: { ...edit, label: t(`manage_section_${field}`) } },
    send,
    async (isOpen) => {
      const stored = await fetchCircle(circleId);
      // A circle that was dissolved meanwhile has no other text: the save itself fails, and says so.
      if (!stored) return { text: undefined };
      if (isOpen()) onRead(stored);
      return { text: stored[field] ?? '' };
    },
  );

  return {
    text,
    setText,
    save,
    conflictQuestion,
    isSaving,
    isUnsaved: isEdited && !isSaving,
    discard: () => forget(),
  };
}
