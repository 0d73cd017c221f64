/*
 * Keeps each thread's started comment in a store per user, apart from the components that show it.
 * Rendering follows the store through a subscription, while each change merges a patch into the
 * entry as it is at that moment.
 */
import { type SetStateAction, useEffect } from 'react';
import { useStore } from 'zustand';
import { userStore } from '@/lib/state/userStore';
import { onceSender, type SendOnce } from '@/services/api/sendOnce';
import type { ReplyTarget } from '../CommentList/comments';

interface CommentDraft {
  text: string;
  replyTarget: ReplyTarget | null;
  sendOnce: SendOnce;
}

const commentDrafts = userStore<Record<string, CommentDraft | undefined>>(() => ({}));

/** What somebody is writing on a thread. It outlives the screen, which can be closed at any time. */
export function useCommentDraft(profileId: string | undefined, thread: string) {
  const drafts = commentDrafts(profileId ?? '');
  const draft = useStore(drafts, (all) => all[thread]);
  // Reads the store instead of the rendered `draft`, so two changes in one event build on each
  // other.
  const read = (): CommentDraft =>
    drafts.getState()[thread] ?? { text: '', replyTarget: null, sendOnce: onceSender() };
  const change = (patch: Partial<CommentDraft>) => drafts.setState({ [thread]: { ...read(), ...patch } });
  const setReplyTarget = (next: SetStateAction<ReplyTarget | null>) =>
    change({ replyTarget: typeof next === 'function' ? next(read().replyTarget) : next });

  // biome-ignore lint/correctness/useExhaustiveDependencies: an answer that was never begun ends with the visit.
  useEffect(() => {
    // Even with no target to clear, this stores an entry. Later reads then share its `sendOnce`
    // instead of each making a new one.
    if (!read().text.trim()) setReplyTarget(null);
  }, []);

  // Looks up the stored sender at the time of the call.
  const sendOnce: SendOnce = (content, write) => read().sendOnce(content, write);
  return {
    text: draft?.text ?? '',
    setText: (next: SetStateAction<string>) =>
      change({ text: typeof next === 'function' ? next(read().text) : next }),
    replyTarget: draft?.replyTarget ?? null,
    setReplyTarget,
    sendOnce,
  };
}
