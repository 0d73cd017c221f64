/*
 * Lays out one module: the showcase and its texts on a card, and below it a foldable area with
 * actions and comments. The title button leads into the module, while the fold button switches the
 * notes. The content of the notes is first rendered when they are opened and then stays mounted,
 * so folding keeps its state.
 */
import { type ReactNode, type Ref, Suspense, useId, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { lazyComponent } from '@/lib/react/lazyComponent';
import type { CommentThreadRef } from '@/services/social/commentThreads';
import type { ModuleKey } from './definitions';
import { ModuleActions } from './ModuleActions';
import './DiscoverModuleCard.css';

/**
 * Loaded apart from the card, at the first opening of notes that have a comment thread.
 */
const ModuleComments = lazyComponent(() => import('./ModuleComments'));

/**
 * The thread's type and key come from `CommentThreadRef`; comments appear only if both are set.
 */
interface DiscoverModuleCardProps extends CommentThreadRef {
  id: ModuleKey;
  title: string;
  subtitle: readonly string[];
  description: string;
  dividerGlyph?: string;
  /**
   * Receives the outer section, so that the showcase can be given the same element through the
   * caller.
   */
  moduleRef?: Ref<HTMLElement>;
  navigateTo: () => void;
  isPinned?: boolean;
  /** Absent while nobody is signed in. */
  onTogglePin?: (id: ModuleKey) => void;
  /** The showcase. */
  children: ReactNode;
}

export function DiscoverModuleCard(props: DiscoverModuleCardProps) {
  const { id, title, subtitle, dividerGlyph, threadType, threadKey, isPinned = false } = props;
  const { t } = useTranslation('discover');
  // Ties the fold button to the area it controls; it must differ between the cards on a page.
  const notesId = useId();
  // `unseen` differs from `folded` in that nothing has been rendered yet. No step leads back to
  // it, which is what keeps a draft comment alive while the notes are folded.
  const [notes, setNotes] = useState<'unseen' | 'open' | 'folded'>('unseen');
  const isOpen = notes === 'open';
  // The leading space belongs to the value, as it is appended directly to a class name.
  const openClass = isOpen ? ' open' : '';
  // Also serves as the collapse action of the comments. Folded notes are inert, so that button
  // can't be reached while this would open them.
  const toggleNotes = () => setNotes(isOpen ? 'folded' : 'open');

  return (
    <section
      ref={props.moduleRef}
      className={`dv2-module ${id}${isPinned ? ' pinned-on' : ''}`}
      aria-label={title}
    >
      <div className="dv2-module-marker" aria-hidden="true" />
      <div className="dv2-card">
        {isPinned && <span className="dv2-pinned-badge">· {t('pinned_badge')}</span>}
        <div className="dv2-canvas-area">{props.children}</div>
        <div className="dv2-card-text">
          <h2 className="dv2-card-title">
            <button type="button" onClick={props.navigateTo}>
              {title}
            </button>
          </h2>
          <ul className="dv2-card-subtitle">
            {subtitle.map((word) => (
              <li key={word}>{word}</li>
            ))}
          </ul>
          <p className="dv2-card-description">{props.description}</p>
          <svg className="dv2-card-arrow" viewBox="0 0 24 24" aria-hidden="true">
            <path d="M8 16 16 8M9.5 8H16v6.5" />
          </svg>
        </div>
      </div>

      <button
        type="button"
        className={`dv2-fold${openClass}`}
        aria-expanded={isOpen}
        aria-controls={notesId}
        onClick={toggleNotes}
      >
        {t('fold_label')}
        <span className="dv2-fold-line" />
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d="m6 9 6 6 6-6" />
        </svg>
      </button>

      <div id={notesId} className={`dv2-notes${openClass}`} inert={!isOpen}>
        {notes !== 'unseen' && (
          <div className="dv2-notes-content">
            <ModuleActions id={id} isPinned={isPinned} onTogglePin={props.onTogglePin} />
            {threadType && threadKey && (
              <Suspense fallback={<p className="dv2-notes-hint">{t('loading')}</p>}>
                <ModuleComments
                  threadType={threadType}
                  threadKey={threadKey}
                  title={title}
                  isOpen={isOpen}
                  onCollapse={toggleNotes}
                />
              </Suspense>
            )}
            {dividerGlyph && <div className="dv2-divider">{dividerGlyph}</div>}
          </div>
        )}
      </div>
    </section>
  );
}
