import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText } from '@/lib/values';

export interface SentText {
  id: string;
  text: string;
  /** After a failure, the text was restored into the draft, before anything typed since. */
  isGivenBack?: boolean;
}

export interface ChatDraft {
  text: string;
  /** The last message, until the server's answer or the live copy confirms that it has arrived. */
  unanswered: SentText | null;
}

export const NO_DRAFT: ChatDraft = { text: '', unanswered: null };

export const withGivenBack = (typedSince: string, sent: SentText): ChatDraft => ({
  text: typedSince ? `${sent.text}\n${typedSince}` : sent.text,
  unanswered: { ...sent, isGivenBack: true },
});

/** Removes the restored text of a message that has arrived after all. */
export function withoutGivenBack(text: string, sent: SentText): string {
  if (!sent.isGivenBack) return text;
  if (text === sent.text) return '';
  return text.startsWith(`${sent.text}\n`) ? text.slice(sent.text.length + 1) : text;
}

/**
 * If the app was closed while a message was being sent, its text is restored into the draft. Its id shows
 * later whether it had arrived.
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

/** The drafts of all chats. They outlive the page and a reload. */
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
