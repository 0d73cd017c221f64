/*
 * Lays out a detail view as a scroll body with a footer for the error, the back button and the
 * caller's actions. Closing goes through the discard question, which depends on `hasUnsavedText`,
 * before `onClose` is reached. The small text and tag components are content for the body.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { Dialog } from '@/components/overlays/Dialog';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { ActionButton } from './ActionButton';
import './DetailDialog.css';

interface DetailDialogProps {
  label: string;
  portrait: boolean;
  hasUnsavedText: boolean;
  /** Shown above the actions, so that it is visible however long the text is. */
  error: string;
  /** Shown beside the back button. */
  actions: ReactNode;
  children: ReactNode;
  onClose(): void;
}

/** The full-screen dialog of a script or a storyboard. */
export function DetailDialog({
  label,
  portrait,
  hasUnsavedText,
  error,
  actions,
  children,
  onClose,
}: DetailDialogProps) {
  const { t } = useTranslation('aiMvVideo');
  // The dialog and the back button both get this `close`; calling `onClose` directly from either
  // would skip the question and lose unsaved text.
  const [close, discardQuestion] = useDiscardQuestion(hasUnsavedText, onClose);
  return (
    <Dialog label={label} classNames={{ overlay: 'mv-detail-overlay', panel: 'mv-detail' }} onClose={close}>
      <div className="mv-detail-body" data-portrait={portrait}>
        {children}
      </div>
      <footer className="mv-detail-foot">
        <ErrorLine text={error} />
        <div className="mv-detail-actions">
          <ActionButton small onClick={close}>
            {t('back')}
          </ActionButton>
          {actions}
        </div>
      </footer>
      {discardQuestion}
    </Dialog>
  );
}

export const DetailText = ({ title, text }: { title: string; text: string }) => (
  <>
    <h2 className="mv-detail-title">{title}</h2>
    <p className="mv-detail-text">{text}</p>
  </>
);

/**
 * Repeated tags are shown once, since the tag is also the React key: "a", "b", "a" gives "a", "b".
 */
export const DetailTags = ({ tags }: { tags: readonly string[] }) => (
  <ul className="mv-detail-tags">
    {[...new Set(tags)].map((tag) => (
      <li key={tag}>{tag}</li>
    ))}
  </ul>
);
