/*
 * Lays out a work's page: the top bar, the media with its caption, further sections, the comments
 * and the action bar. The calling page supplies the media and texts, while `page` supplies the
 * state that the bars, the comments and the toast share. Both bars are rendered even without a
 * work, and only the middle switches between content and a notice. The comment list reports its
 * count to `page`, from which the action bar reads it.
 */
import { type ReactNode, useRef } from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { ThreadComments } from '@/components/comments/ThreadComments/ThreadComments';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { LongText } from '@/components/controls/LongText';
import { trimmedText } from '@/lib/values';
import type { WorkAuthor } from '../profileWorkToTrack';
import type { WorkNamespace, WorkPage } from './useWorkPage';
import { WorkActionBar } from './WorkActionBar';
import { WorkTopBar } from './WorkTopBar';
import './WorkPageShell.css';

interface WorkPageShellProps {
  page: WorkPage;
  namespace: WorkNamespace;
  /**
   * Matters only while there is no work and `failed` is false; it chooses between the loading and
   * the not-found text.
   */
  loading: boolean;
  /** The work couldn't be loaded, which doesn't mean that it doesn't exist. */
  failed: boolean;
  onRetry(): unknown;
  /**
   * Used for the heading and also passed to the comment thread.
   */
  title: string;
  author: WorkAuthor;
  ownerAction?: ReactNode;
  media: ReactNode;
  /** Shown below the description. */
  summary?: ReactNode;
  /** Sections between the caption and the prompt. */
  children?: ReactNode;
}

/** The layout of a published work's page, around its media. */
export function WorkPageShell({
  page,
  namespace,
  loading,
  failed,
  onRetry,
  title,
  author,
  ownerAction,
  media,
  summary,
  children,
}: WorkPageShellProps) {
  const { t } = useTranslation(namespace);
  // The comments section exists only once there is a work; before that the ref is null and a
  // request to scroll does nothing. The section is kept when comments are disabled, with a notice
  // in it.
  const comments = useRef<HTMLElement>(null);
  const { work, toast } = page;
  // Only the boolean `true` releases the prompt: a missing flag or the string "true" keeps it
  // hidden. The result is false or the trimmed text, and the section below needs a non-empty one.
  const prompt = work?.metadata?.prompt_public === true && trimmedText(work.metadata.prompt);

  // A work that is at hand wins over `failed`, so a failed reload doesn't take the page away from
  // the reader. Without one, the failure with its retry button comes before the loading text, and
  // that before the not-found text.
  return (
    <div className="work-page">
      <WorkTopBar page={page} namespace={namespace} author={author} ownerAction={ownerAction} />
      {work ? (
        <main className="work-page-content">
          {media}
          <div className="work-page-caption">
            <h1>{title}</h1>
            <p className="work-page-text">
              <LongText text={trimmedText(work.description) ?? t('emptyDescription')} />
            </p>
            {summary}
          </div>
          {children}
          {prompt && (
            <WorkSection title={t('promptTitle')}>
              <p className="work-page-text">
                <LongText text={prompt} />
              </p>
            </WorkSection>
          )}
          <section ref={comments} className="work-page-comments">
            {page.commentsEnabled ? (
              <ThreadComments
                threadType="profile_work"
                threadKey={work.id}
                title={title}
                onCountChange={page.setCommentCount}
              />
            ) : (
              <p className="work-page-notice">{t('commentsDisabled')}</p>
            )}
          </section>
        </main>
      ) : (
        <main className="work-page-notice">
          {failed ? <LoadFailed onRetry={onRetry} /> : t(loading ? 'loading' : 'notFound')}
        </main>
      )}
      <WorkActionBar
        page={page}
        namespace={namespace}
        onShowComments={() => comments.current?.scrollIntoView({ behavior: 'smooth', block: 'start' })}
      />
      {toast &&
        // Rendered in the body, so that it is visible and announced above a dialog, too.
        createPortal(
          <div className="work-page-toast" role="status">
            {toast.message}
          </div>,
          document.body,
        )}
    </div>
  );
}

/**
 * Its h2 puts a section one level below the page's h1.
 */
export function WorkSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="work-page-section">
      <h2>{title}</h2>
      {children}
    </section>
  );
}

/** Short facts in a single row. */
export function WorkSummary({ entries }: { entries: string[] }) {
  // Empty entries are dropped first, so that no separator is left over: `['a', '', 'b']` becomes
  // "a · b".
  const line = entries.filter(Boolean).join(' · ');
  // Without any facts, the empty string is returned, which React renders as nothing, so no empty
  // paragraph takes up space.
  return line && <p className="work-page-summary">{line}</p>;
}
