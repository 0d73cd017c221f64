import { type SetStateAction, useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { repeatIfCut } from '@/services/api/failures';
import { useAuth } from '@/state/auth';
import { keptStates, useKeptState } from '@/state/keptState';
import type { ReplyTarget } from '../CommentList/comments';

interface CommentDraft {
  text: string;
  replyTarget: ReplyTarget | null;
  /**
   * The last comment that was sent, until it is answered. A repeat uses the same id, so that it
   * is stored only once.
   */
  unanswered?: { content: string; id: string };
}

const EMPTY: CommentDraft = { text: '', replyTarget: null };

/** The comment that the user is writing in a thread. It outlives the page and a reload. */
export function useCommentDraft(thread: string) {
  const { t } = useTranslation('social');
  const place = `comment:${thread}`;
  const [draft, setDraft] = useKeptState(place, EMPTY);
  const kept = keptStates(useAuth().user?.id ?? '');
  const visit = useLatestOnly();
  const { text, replyTarget, unanswered } = draft;
  const setterOf =
    <Name extends keyof CommentDraft>(name: Name) =>
    (next: SetStateAction<CommentDraft[Name]>): void =>
      setDraft((now) => ({ ...now, [name]: next instanceof Function ? next(now[name]) : next }));
  const setReplyTarget = setterOf('replyTarget');

  // biome-ignore lint/correctness/useExhaustiveDependencies: an empty reply is only dropped at a new visit.
  useEffect(() => {
    if (replyTarget && !text.trim()) setReplyTarget(null);
  }, []);

  async function sendOnce<Result>(comment: unknown, write: (id: string) => Promise<Result>): Promise<Result> {
    const content = JSON.stringify(comment);
    const id = unanswered?.content === content ? unanswered.id : randomUuid();
    const setUnanswered = setterOf('unanswered');
    setUnanswered({ content, id });
    const isShown = visit.watch();
    const result = await repeatIfCut(() => write(id)).catch((error) => {
      // A user who has left the page assumes that the comment was sent, so they are told, unless a later
      // visit has sent it again.
      const { unanswered: latest } = kept.getState()[place] as CommentDraft;
      if (!isShown() && latest?.id === id) showPassingTip(t('error_comment_failed'));
      throw error;
    });
    setUnanswered((latest) => (latest?.id === id ? undefined : latest));
    return result;
  }

  return {
    text,
    setText: setterOf('text'),
    replyTarget,
    setReplyTarget,
    sendOnce,
    isUnanswered: unanswered !== undefined,
  };
}
