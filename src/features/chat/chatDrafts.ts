import { userStore } from '@/lib/state/userStore';

export interface ChatDraft {
  text: string;
  /** The last message, until an answer or its live copy tells that it has arrived. */
  unanswered: { id: string; text: string } | null;
}

export const NO_DRAFT: ChatDraft = { text: '', unanswered: null };

/** What is being written in each chat, also while another page is open. */
export const chatDrafts = userStore<Record<string, ChatDraft | undefined>>(() => ({}));
