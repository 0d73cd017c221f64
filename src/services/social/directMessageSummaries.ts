import { asList, asText, finiteNumber, type JsonRecord } from '@/lib/values';
import { backendClient } from '@/platform/backendClient';
import { fetchRowsByIds } from '@/services/api/allRows';
import { ifProcedureExists } from '@/services/api/missingProcedure';
import { fetchMutualAmong } from './follows';
import { attachAuthors, fetchPublicProfilesByIds, type PublicProfile } from './publicProfiles';

/** One person's conversation in the inbox. */
export interface DirectMessageSummary {
  thread_id: string;
  /** Every direct thread with this person; at least `thread_id`. */
  thread_ids: string[];
  other_user: PublicProfile;
  last_message_preview: string | null;
  last_message_at: string | null;
  unread_count: number;
  is_mutual: boolean;
  has_incoming: boolean;
  has_outgoing: boolean;
}

/** The inbox of the signed-in profile, latest conversation first. */
export function fetchDirectMessageSummaries(profileId: string): Promise<DirectMessageSummary[]> {
  return ifProcedureExists(readSummaries(), () => fetchDirectMessageSummariesFromTables(profileId));
}

async function readSummaries(): Promise<DirectMessageSummary[]> {
  const { data } = await backendClient.rpc('get_my_direct_message_summaries').throwOnError();
  const rows: JsonRecord[] = Array.isArray(data) ? data : data ? [data] : [];
  const idOf = (row: JsonRecord) => String(row.other_profile_id ?? '');
  const profiles = await fetchPublicProfilesByIds(rows.map(idOf));

  return rows.flatMap((row) => {
    const other_user = profiles.get(idOf(row));
    const threadIds = asList(row.thread_ids).map(asText).filter(Boolean);
    const thread_id = asText(row.thread_id) || threadIds[0];
    if (!other_user || !thread_id) return [];
    return {
      thread_id,
      thread_ids: threadIds.length > 0 ? threadIds : [thread_id],
      other_user,
      last_message_preview: asText(row.last_message_preview) || null,
      last_message_at: asText(row.last_message_at) || null,
      unread_count: finiteNumber(row.unread_count) ?? 0,
      is_mutual: Boolean(row.is_mutual),
      has_incoming: Boolean(row.has_incoming),
      has_outgoing: Boolean(row.has_outgoing),
    };
  });
}

interface Membership {
  thread_id: string;
  last_read_at: string | null;
  chat_threads: {
    thread_type: string;
    last_message_at: string | null;
    last_message_preview: string | null;
  } | null;
}

const momentOf = (time: string | null): number => (time ? Date.parse(time) || 0 : 0);

/** The same records from the plain tables, for servers without the procedure. */
async function fetchDirectMessageSummariesFromTables(profileId: string): Promise<DirectMessageSummary[]> {
  const memberships = await directThreadsOf(profileId);
  const threadIds = memberships.map((membership) => membership.thread_id);
  if (threadIds.length === 0) return [];

  const [members, messages] = await Promise.all([
    fetchRowsByIds(threadIds, (group) =>
      backendClient
        .from('chat_thread_members')
        .select('thread_id, user_id')
        .in('thread_id', group)
        .neq('user_id', profileId)
        .order('id'),
    ),
    fetchRowsByIds(threadIds, (group) =>
      backendClient
        .from('chat_messages')
        .select('thread_id, sender_id, created_at')
        .in('thread_id', group)
        .order('id'),
    ),
  ]);
  const profiles = await fetchPublicProfilesByIds(members.map((member) => member.user_id));
  const partners = new Map(
    attachAuthors(members, profiles, 'user_id', 'user').flatMap(({ thread_id, user }) =>
      user ? [[thread_id as string, user] as const] : [],
    ),
  );
  const mutual = await fetchMutualAmong(
    profileId,
    [...partners.values()].map((partner) => partner.id),
  );

  const summaries = memberships.flatMap(({ thread_id, last_read_at, chat_threads }) => {
    const other_user = partners.get(thread_id);
    if (!other_user) return [];
    const inThread = messages.filter((message) => message.thread_id === thread_id);
    const received = inThread.filter((message) => message.sender_id !== profileId);
    return {
      thread_id,
      thread_ids: [thread_id],
      other_user,
      last_message_preview: chat_threads?.last_message_preview ?? null,
      last_message_at: chat_threads?.last_message_at ?? null,
      unread_count: received.filter(({ created_at }) => momentOf(created_at) > momentOf(last_read_at)).length,
      is_mutual: mutual.has(other_user.id),
      has_incoming: received.length > 0,
      has_outgoing: received.length < inThread.length,
    };
  });
  return mergeByPartner(summaries).sort((a, b) => momentOf(b.last_message_at) - momentOf(a.last_message_at));
}

async function directThreadsOf(profileId: string): Promise<Membership[]> {
  const { data } = await backendClient
    .from('chat_thread_members')
    .select(
      'thread_id, last_read_at, chat_threads(id, thread_type, last_message_at, last_message_preview, created_at)',
    )
    .eq('user_id', profileId)
    .throwOnError();
  return (data as unknown as Membership[]).filter(
    ({ thread_id, chat_threads }) => thread_id && chat_threads?.thread_type === 'direct',
  );
}

/** Two people may have several threads: keeps one summary for each person, that of the latest message. */
function mergeByPartner(summaries: readonly DirectMessageSummary[]): DirectMessageSummary[] {
  const merged = new Map<string, DirectMessageSummary>();
  for (const next of summaries) {
    const known = merged.get(next.other_user.id);
    if (!known) {
      merged.set(next.other_user.id, next);
      continue;
    }
    const isLater = momentOf(next.last_message_at) > momentOf(known.last_message_at);
    merged.set(next.other_user.id, {
      ...(isLater ? next : known),
      thread_ids: [...new Set([...known.thread_ids, ...next.thread_ids])],
      unread_count: known.unread_count + next.unread_count,
      has_incoming: known.has_incoming || next.has_incoming,
      has_outgoing: known.has_outgoing || next.has_outgoing,
    });
  }
  return [...merged.values()];
}
