/*
 * Keeps the set of partner ids that a profile has promoted, in one device record per profile and
 * as rows on the server. Promoting writes to the server first and to the device second. Syncing
 * merges both sides, sends up what only the device knew and stores the merged set on the device.
 */
import { userRecord } from '@/lib/storage/userRecord';
import { asText } from '@/lib/values';
import { backendClient } from '@/platform/backendClient';
import { repeatIfCut } from '@/services/api/failures';
import { fetchPublicProfilesByIds } from '@/services/social/publicProfiles';

/** The people whose chats the user has moved from the message requests to the conversations. */
const promotedChats = userRecord({
  key: (profileId) => `vesaro:promoted-direct-chats:${profileId}`,
  parse: (json) => (Array.isArray(json) ? json.map(String) : null),
});

export const readPromotedDirectChats = (profileId: string): Set<string> =>
  new Set(promotedChats.read(profileId));

const writePromotedDirectChats = (profileId: string, partners: ReadonlySet<string>) =>
  promotedChats.write(profileId, [...partners]);

async function promoteOnServer(profileId: string, partnerIds: string[]): Promise<void> {
  const pairs = partnerIds.map((id) => ({ profile_id: profileId, other_profile_id: id }));
  // The upsert on the id pair lets the same rows be sent again without creating duplicates, which
  // a repeated call needs.
  await repeatIfCut(async () =>
    backendClient
      .from('profile_direct_chat_promotions')
      .upsert(pairs, { onConflict: 'profile_id,other_profile_id' })
      .throwOnError(),
  );
}

export async function promoteDirectChat(profileId: string, partnerId: string): Promise<void> {
  // If the server refuses, this throws and the device's set stays unchanged.
  await promoteOnServer(profileId, [partnerId]);
  writePromotedDirectChats(profileId, readPromotedDirectChats(profileId).add(partnerId));
}

/** Syncs the device's set with the server's and returns the result, without deleted accounts. */
export async function syncPromotedDirectChats(profileId: string): Promise<Set<string>> {
  // Taken before the first await, as the later comparison needs the state from before the sync.
  const heldBefore = readPromotedDirectChats(profileId);
  const { data } = await backendClient
    .from('profile_direct_chat_promotions')
    .select('other_profile_id')
    .eq('profile_id', profileId)
    .throwOnError();
  const promoted = new Set(data.map((row) => asText(row.other_profile_id)).filter(Boolean));

  const onlyHere = [...heldBefore].filter((id) => !promoted.has(id));
  // Device-only ids survive only if a public profile is found. With a and b here, b and c on the
  // server, and a profile for a, the result is b, c, a.
  const known = [...(await fetchPublicProfilesByIds(onlyHere)).keys()];
  if (known.length > 0) await promoteOnServer(profileId, known);
  // A promotion may have been stored during the awaits above; without this second read, the write
  // below would erase it.
  const promotedMeanwhile = [...readPromotedDirectChats(profileId)].filter((id) => !heldBefore.has(id));
  for (const id of [...known, ...promotedMeanwhile]) promoted.add(id);
  writePromotedDirectChats(profileId, promoted);
  return promoted;
}
