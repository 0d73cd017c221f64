import { readText, writeText } from '@/lib/storage/storedRecord';
import { backendClient } from '@/platform/backendClient';

/**
 * The parts of the inbox with a read cursor, the time up to which the user has read them: new followers, and
 * interactions with the user's works.
 */
export type MessageCategory = 'follow' | 'interaction';

const LOCAL_KEYS: Record<MessageCategory, string> = {
  follow: 'vesaro_follow_notifications_last_read_',
  interaction: 'vesaro_profile_messages_last_read_',
};

/** The time in its ISO form, or null when it isn't one. */
function normalizeReadCursor(time: unknown): string | null {
  const moment = typeof time === 'string' && time.trim() ? Date.parse(time) : Number.NaN;
  return Number.isNaN(moment) ? null : new Date(moment).toISOString();
}

async function markMessageCategoryRead(
  profileId: string,
  category: MessageCategory,
  readAt: string,
): Promise<string> {
  const sent = normalizeReadCursor(readAt);
  if (!sent) throw new Error('Invalid profile message read cursor');
  const { data } = await backendClient
    .rpc('mark_profile_message_category_read', {
      p_profile_id: profileId,
      p_category: category,
      p_read_at: sent,
    })
    .throwOnError();
  const stored = normalizeReadCursor(data) ?? sent;
  writeText(LOCAL_KEYS[category] + profileId, stored);
  return stored;
}

/** The server's cursor, else the device's, which is then sent to the server. Null if nothing was read. */
export async function fetchMessageReadCursor(
  profileId: string,
  category: MessageCategory,
): Promise<string | null> {
  const { data } = await backendClient
    .from('profile_message_read_cursors')
    .select('read_at')
    .eq('profile_id', profileId)
    .eq('message_category', category)
    .maybeSingle()
    .throwOnError();
  const stored = normalizeReadCursor(data?.read_at);
  if (stored) {
    writeText(LOCAL_KEYS[category] + profileId, stored);
    return stored;
  }
  const local = normalizeReadCursor(readText(LOCAL_KEYS[category] + profileId));
  return local && markMessageCategoryRead(profileId, category, local);
}

/** True for times after the cursor, and for all times if there is no valid cursor. */
export function isAfterCursor(time: string, cursor: string | null | undefined): boolean {
  const readUntil = Date.parse(cursor ?? '');
  return !readUntil || Date.parse(time) > readUntil;
}

export const markFollowNotificationsRead = (profileId: string, readAt: string): Promise<string> =>
  markMessageCategoryRead(profileId, 'follow', readAt);

export const markInteractionMessagesRead = (profileId: string, readAt: string): Promise<string> =>
  markMessageCategoryRead(profileId, 'interaction', readAt);
