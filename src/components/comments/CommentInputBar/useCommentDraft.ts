import { type SetStateAction, useEffect } from 'react';
import { useStore } from 'zustand';
import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord } from '@/lib/values';
import { onceSender, type SendOnce } from '@/services/api/sendOnce';
import type { ReplyTarget } from '../CommentList/comments';

interface CommentDraft {
  text: string;
  replyTarget: ReplyTarget | null;
  sendOnce: SendOnce;
}

const newDraft = (): CommentDraft => ({ text: '', replyTarget: null, sendOnce: onceSender() });

const commentDrafts = userStore<Record<string, CommentDraft | undefined>>(
  () => ({}),
  userRecord({
    key: (profileId) => `vesaro_comment_drafts:${profileId}`,
    parse: (json) =>
      Object.fromEntries(
        Object.entries(asRecord(json)).flatMap(([thread, stored]) => {
          const draft = { ...newDraft(), ...asRecord(stored) };
          return draft.text ? [[thread, draft]] : [];
        }),
      ),
  }),
);

/** What somebody is writing on a thread. It outlives the screen, which can be closed at any time, and a reload. */
export function useCommentDraft(profileId: string | undefined, thread: string) {
  const drafts = commentDrafts(profileId ?? '');
  const draft = useStore(drafts, (all) => all[thread]);
  const read = (): CommentDraft => drafts.getState()[thread] ?? newDraft();
  const change = (patch: Partial<CommentDraft>) => drafts.setState({ [thread]: { ...read(), ...patch } });
  const setReplyTarget = (next: SetStateAction<ReplyTarget | null>) =>
    change({ replyTarget: typeof next === 'function' ? next(read().replyTarget) : next });

  // biome-ignore lint/correctness/useExhaustiveDependencies: an answer that was never begun ends with the visit.
  useEffect(() => {
    const { replyTarget, text } = read();
    if (replyTarget && !text.trim()) setReplyTarget(null);
  }, []);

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
