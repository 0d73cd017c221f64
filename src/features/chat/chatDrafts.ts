import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText } from '@/lib/values';

export interface ChatDraft {
  text: string;
  /** The last message, until an answer or its live copy tells that it has arrived. */
  unanswered: { id: string; text: string } | null;
}

export const NO_DRAFT: ChatDraft = { text: '', unanswered: null };

/** A message that was on its way when the app ended is given back: its id tells whether it has arrived. */
function restoredDraft(json: unknown): ChatDraft | null {
  const { text, unanswered } = asRecord(json);
  const { id, text: sent } = asRecord(unanswered);
  const draft = {
    text: asText(text) || asText(sent),
    unanswered: id ? { id: asText(id), text: asText(sent) } : null,
  };
  return draft.text ? draft : null;
}

/** What is being written in each chat. It outlives the page and a reload. */
export const chatDrafts = userStore<Record<string, ChatDraft | undefined>>(
  () => ({}),
  userRecord({
    key: (profileId) => `vesaro_chat_drafts:${profileId}`,
    parse: (json) =>
      Object.fromEntries(
        Object.entries(asRecord(json)).flatMap(([chat, stored]) => {
          const draft = restoredDraft(stored);
          return draft ? [[chat, draft]] : [];
        }),
      ),
  }),
);
