/*
 * Provides the shared frame of the inbox's full screens, and what to show in place of an empty
 * list. The frame puts a back button and the caller's header above a scrolling body, with an alert
 * between them after a failed read mark. The empty state tells loading, failure and true emptiness
 * apart.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { BouncingDots } from '@/components/layout/BouncingDots/BouncingDots';
import { GlyphNotice } from '@/components/layout/GlyphNotice/GlyphNotice';
import { Dialog } from '@/components/overlays/Dialog';
import type { useScrollMemory } from '@/features/works/useScrollMemory';
import './InboxScreen.css';

interface InboxScreenProps {
  label: string;
  header: ReactNode;
  hasReadFailed: boolean;
  /** Names the list, if the screen has several: each begins at its top. */
  view?: string;
  /** Keeps the list's position for the user's return. */
  scroll?: Pick<ReturnType<typeof useScrollMemory>, 'list' | 'save'>;
  /**
   * Called by the back button as well as by the dialog itself.
   */
  onClose: () => void;
  children: ReactNode;
}

/**
 * The body is keyed by the view, so a change of view mounts a new element that starts at the top
 * instead of keeping the old scroll offset. Without scroll, no position is reported or restored.
 */
export function InboxScreen({
  label,
  header,
  hasReadFailed,
  view,
  scroll,
  onClose,
  children,
}: InboxScreenProps) {
  const { t } = useTranslation('my');
  return (
    <Dialog
      label={label}
      classNames={{ overlay: 'inbox-screen-overlay', panel: 'inbox-screen' }}
      closeOnBackdrop={false}
      onClose={onClose}
    >
      <header className="inbox-screen-header">
        <BackButton label={t('message_back')} icon="←" onClick={onClose} />
        {header}
      </header>
      {hasReadFailed && (
        <p className="error-box" role="alert">
          {t('messages_mark_read_failed')}
        </p>
      )}
      <div key={view} ref={scroll?.list} className="inbox-screen-body" onScroll={scroll?.save}>
        {children}
      </div>
    </Dialog>
  );
}

interface EmptyListProps {
  state: 'loading' | 'failed' | 'loaded';
  glyph: string;
  text: string;
  /**
   * Used only in the failed state, by the retry control.
   */
  onRetry: () => unknown;
}

/** Stands in place of a list without rows, which may only be missing. */
export function EmptyList({ state, glyph, text, onRetry }: EmptyListProps) {
  const { t } = useTranslation('common');
  if (state === 'loading') return <BouncingDots label={t('player.loading')} />;
  if (state === 'failed') return <LoadFailed onRetry={onRetry} />;
  return <GlyphNotice glyph={glyph}>{text}</GlyphNotice>;
}
