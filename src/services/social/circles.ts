import { anonBackendClient, backendClient } from '@/platform/backendClient';
import { fetchAllRows } from '@/services/api/allRows';
import { repeatIfCut } from '@/services/api/failures';
import type { CategorySummary } from './posts';
import { type PublicProfile, withProfiles } from './publicProfiles';

/** The role of a circle's creator, the only member who manages it. */
export const PATHFINDER = 'pathfinder';

export interface Circle {
  id: string;
  name: string;
  slogan: string | null;
  description: string | null;
  announcement: string | null;
  avatar_url: string | null;
  cover_url: string | null;
  tags: string[] | null;
  /** A private circle is unlisted, and opens by its link. */
  visibility: 'public' | 'private';
  theme: string | null;
  category_id: string | null;
  category: CategorySummary | null;
  creator_id: string;
  creator: PublicProfile | null;
  member_count: number;
  post_count: number;
  featured_count: number;
  created_at: string;
  updated_at: string;
}

export interface CircleMember {
  id: string;
  user_id: string;
  role: string;
  joined_at: string;
  user: PublicProfile | null;
}

export interface CircleMembership {
  isMember: boolean;
  role: string | null;
}

type CircleRow = Omit<Circle, 'creator'>;

/** The database's code for a malformed id, as in a mistyped link. */
const NOT_AN_ID = '22P02';
const LISTED_CIRCLES = 50;
const COLUMNS = `id, name, slogan, description, announcement, avatar_url, cover_url, tags, visibility, theme,
  category_id, creator_id, member_count, post_count, featured_count, created_at, updated_at,
  category:post_categories(id, name, slug, icon)`;

function withCreators(rows: CircleRow[]): Promise<Circle[]> {
  return withProfiles(rows, 'creator_id', 'creator');
}

/** The newest public circles. */
export async function fetchCircles(): Promise<Circle[]> {
  const { data } = await anonBackendClient
    .from('circles')
    .select<string, CircleRow>(COLUMNS)
    .eq('visibility', 'public')
    .order('created_at', { ascending: false })
    .range(0, LISTED_CIRCLES - 1)
    .throwOnError();
  return withCreators(data);
}

/** The circles that the user belongs to, the last joined first. */
export async function fetchOwnCircles(profileId: string): Promise<Circle[]> {
  const memberships = await fetchAllRows(() =>
    backendClient
      .from('circle_members')
      .select<string, { circle: CircleRow }>(`circle:circles(${COLUMNS})`)
      .eq('user_id', profileId)
      .order('joined_at', { ascending: false })
      .order('id'),
  );
  return withCreators(memberships.map(({ circle }) => circle));
}

/** Null if the circle doesn't exist. Throws if it can't be read. Outsiders get no announcement of a private one. */
export async function fetchCircle(circleId: string): Promise<Circle | null> {
  const { data, error } = await backendClient
    .from('circles')
    .select<string, CircleRow>(COLUMNS)
    .eq('id', circleId)
    .maybeSingle();
  if (error?.code === NOT_AN_ID) return null;
  if (error) throw error;
  const [circle = null] = await withCreators(data ? [data] : []);
  return circle;
}

export async function fetchCircleMembership(circleId: string, profileId: string): Promise<CircleMembership> {
  const { data } = await backendClient
    .from('circle_members')
    .select('role')
    .match({ circle_id: circleId, user_id: profileId })
    .maybeSingle()
    .throwOnError();
  return { isMember: Boolean(data), role: data?.role ?? null };
}

/** Whether the user has an unanswered request to join. */
export async function hasJoinRequest(circleId: string, profileId: string): Promise<boolean> {
  const { data } = await backendClient
    .from('circle_join_requests')
    .select('id')
    .match({ circle_id: circleId, user_id: profileId })
    .maybeSingle()
    .throwOnError();
  return data !== null;
}

/** In the order of joining. */
export async function fetchCircleMembers(circleId: string): Promise<CircleMember[]> {
  const members = await fetchAllRows(() =>
    backendClient
      .from('circle_members')
      .select<string, Omit<CircleMember, 'user'>>('id, user_id, role, joined_at')
      .eq('circle_id', circleId)
      .order('joined_at')
      .order('id'),
  );
  return withProfiles(members, 'user_id', 'user');
}

/** For idempotent procedures, which are called again if the connection breaks. */
const callProcedure = (name: string, parameters: object): Promise<unknown> =>
  repeatIfCut(async () => (await backendClient.rpc(name, parameters).throwOnError()).data);

export async function toggleCircleFeatured(postId: string, featured: boolean): Promise<void> {
  await callProcedure('toggle_circle_featured', { p_post_id: postId, p_featured: featured });
}

export async function dissolveCircle(circleId: string): Promise<void> {
  try {
    await callProcedure('dissolve_circle', { p_circle_id: circleId });
  } catch (error) {
    // After a lost answer, the repeated call is refused because the circle no longer exists.
    if (await fetchCircle(circleId)) throw error;
  }
}

/** The id of the circle's chat thread, which is created if there is none. */
export async function ensureCircleChatThread(circleId: string): Promise<string> {
  const threadId = await callProcedure('ensure_circle_chat_thread', { p_circle_id: circleId });
  if (typeof threadId !== 'string' || !threadId) throw new Error('创建圈子聊天室失败');
  return threadId;
}
