import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText } from '@/lib/values';

export interface SentText {
  id: string;
  text: string;
  /** Its text was put back into the draft, before what was typed since. */
  isGivenBack?: boolean;
}

export interface ChatDraft {
  text: string;
  /** The last message, until an answer or its live copy tells that it has arrived. */
  unanswered: SentText | null;
}

export const NO_DRAFT: ChatDraft = { text: '', unanswered: null };

export const withGivenBack = (typedSince: string, sent: SentText): ChatDraft => ({
  text: typedSince ? `${sent.text}\n${typedSince}` : sent.text,
  unanswered: { ...sent, isGivenBack: true },
});

/** For a message that has arrived after all. */
export function withoutGivenBack(text: string, sent: SentText): string {
  if (!sent.isGivenBack) return text;
  if (text === sent.text) return '';
  return text.startsWith(`${sent.text}\n`) ? text.slice(sent.text.length + 1) : text;
}

/**
 * A message that was being sent when the app ended is put back into the draft. Its id shows later whether it has
 * arrived.
 */
function restoredDraft(json: unknown): ChatDraft | null {
  const { text: stored, unanswered: storedMessage } = asRecord(json);
  const { id, text: sent, isGivenBack } = asRecord(storedMessage);
  const text = asText(stored);
  const unanswered = id ? { id: asText(id), text: asText(sent), isGivenBack: isGivenBack === true } : null;
  const draft =
    unanswered && !unanswered.isGivenBack ? withGivenBack(text, unanswered) : { text, unanswered };
  return draft.text ? draft : null;
}

/** The draft of each chat. It outlives the page and a reload. */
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
