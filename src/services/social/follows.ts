import { backendClient } from '@/platform/backendClient';

/** Those of the people whom the profile follows. */
export async function fetchFollowedAmong(profileId: string, people: string[]): Promise<Set<string>> {
  if (people.length === 0) return new Set();
  const { data } = await backendClient
    .from('user_follows')
    .select('followee_id')
    .eq('follower_id', profileId)
    .in('followee_id', people)
    .throwOnError();
  return new Set(data.map((row) => row.followee_id));
}

/** Those of the people whom the profile follows and who follow it back. */
export async function fetchMutualAmong(profileId: string, people: string[]): Promise<Set<string>> {
  if (people.length === 0) return new Set();
  const [followed, { data }] = await Promise.all([
    fetchFollowedAmong(profileId, people),
    backendClient
      .from('user_follows')
      .select('follower_id')
      .eq('followee_id', profileId)
      .in('follower_id', people)
      .throwOnError(),
  ]);
  return new Set(data.map((row) => row.follower_id).filter((id) => followed.has(id)));
}
