/*
 * Builds a user's contact list from both directions of `user_follows`, then adds public profiles
 * and previews of direct chats. `fetchContacts` reads the two directions together, merges their
 * ids and looks for previews only among people who have a profile. A preview needs a direct thread
 * that both sides belong to; without a last message, a sentence about the follows takes its place.
 * If reading the follows fails, the whole call fails, while a failed preview read costs only the
 * previews.
 */
import { cutText } from '@/lib/cutText';
import { backendClient } from '@/platform/backendClient';
import { fetchAllRows, fetchRowsByIds } from '@/services/api/allRows';
import { fetchPublicProfilesByIds } from './publicProfiles';

/** Somebody whom the user follows, or who follows the user. */
export interface SocialContact {
  id: string;
  display_name: string | null;
  avatar_url: string | null;
  i_follow: boolean;
  they_follow: boolean;
  is_mutual: boolean;
  /** The last direct message, else a sentence on who follows whom. */
  preview_text: string;
  preview_time: string | null;
  /**
   * It is 'status' also for a direct thread without a message preview, in which case
   * `preview_time` may still be set.
   */
  preview_source: 'chat' | 'status';
  /** The user and the contact have a direct thread. */
  can_continue_chat: boolean;
}

interface DirectChatPreview {
  text: string | null;
  time: string | null;
}

interface MemberRow {
  thread_id: string;
  user_id: string;
  thread: { thread_type: string; last_message_preview: string | null; last_message_at: string | null } | null;
}

const PREVIEW_LENGTH = 24;

const shortenPreview = (text: string): string =>
  cutText(text.replace(/\s+/g, ' ').trim(), PREVIEW_LENGTH, '....');

/** The previews by the other person's id. A failed read counts as no threads. */
async function fetchDirectChatPreviews(profileId: string, otherIds: string[]) {
  const previews = new Map<string, DirectChatPreview>();
  if (otherIds.length === 0) return previews;
  const members = (people: string[]) =>
    backendClient
      .from('chat_thread_members')
      .select<string, MemberRow>(
        'thread_id, user_id, thread:chat_threads(thread_type, last_message_preview, last_message_at)',
      )
      .in('user_id', people)
      .order('id');
  const [own, others] = await Promise.all([
    fetchRowsByIds([profileId], members),
    fetchRowsByIds(otherIds, members),
  ]).catch(() => [[], []]);

  // The other people's rows can include group threads and threads without the user, so a row
  // counts only if its thread is direct and also among the user's own.
  const ownThreads = new Set(own.map((row) => row.thread_id));
  for (const { thread_id, user_id, thread } of others) {
    if (thread?.thread_type !== 'direct' || !ownThreads.has(thread_id)) continue;
    const text = thread.last_message_preview && shortenPreview(thread.last_message_preview);
    previews.set(user_id, { text, time: thread.last_message_at });
  }
  return previews;
}

type FollowSide = 'follower_id' | 'followee_id';

/**
 * The two sides must differ: wanting `followee_id` where `follower_id` is the profile gives those
 * whom the profile follows.
 */
async function fetchFollowIds(wanted: FollowSide, ownSide: FollowSide, profileId: string) {
  const follows = await fetchAllRows(() =>
    backendClient
      .from('user_follows')
      .select<string, Record<FollowSide, string>>(wanted)
      .eq(ownSide, profileId)
      .order('created_at')
      .order('id'),
  );
  return new Set(follows.map((row) => row[wanted]));
}

/** Shown if there is no last message. */
export function followSentence(iFollow: boolean, theyFollow: boolean): string {
  // Expects at least one direction to be true, so if they don't follow, the user does.
  if (!theyFollow) return '你已关注对方';
  return iFollow ? '你们已互相关注' : '对方关注了你';
}

/** Those whom the user follows first, then the other followers. */
export async function fetchContacts(profileId: string): Promise<SocialContact[]> {
  const [followed, followers] = await Promise.all([
    fetchFollowIds('followee_id', 'follower_id', profileId),
    fetchFollowIds('follower_id', 'followee_id', profileId),
  ]);
  // A Set keeps the first place of a repeated id: followed [A] and followers [B, A] give [A, B],
  // with A listed once.
  const ids = [...new Set([...followed, ...followers])];
  const profiles = await fetchPublicProfilesByIds(ids);
  // Ids without a public profile are dropped here.
  const people = ids.flatMap((id) => profiles.get(id) ?? []);
  const previews = await fetchDirectChatPreviews(
    profileId,
    people.map(({ id }) => id),
  );

  return people.map(({ id, display_name, avatar_url }) => {
    const i_follow = followed.has(id);
    const they_follow = followers.has(id);
    const preview = previews.get(id);
    return {
      id,
      display_name,
      avatar_url,
      i_follow,
      they_follow,
      is_mutual: i_follow && they_follow,
      preview_text: preview?.text || followSentence(i_follow, they_follow),
      preview_time: preview?.time ?? null,
      preview_source: preview?.text ? 'chat' : 'status',
      can_continue_chat: preview !== undefined,
    };
  });
}
