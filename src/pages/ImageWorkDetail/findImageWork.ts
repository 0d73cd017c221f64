import {
  getProfileWork,
  listMyProfileWorks,
  listPublicProfileWorks,
  listUserProfileWorks,
  type ProfileWork,
} from '@/services/works/profileWorks';

export const LOG_TAG = '[ImageWorkDetail]';
const LIST_LIMIT = 100;

/** Looks through the lists, which are often cached, before it asks for the work itself. */
export async function findImageWork(
  workId: string,
  { profileId, ownerHint }: { profileId?: string; ownerHint?: string },
  signal: AbortSignal,
): Promise<ProfileWork | undefined> {
  const mayBeOwn = profileId && (!ownerHint || ownerHint === profileId);
  const sources = [
    () => (mayBeOwn ? listMyProfileWorks(LIST_LIMIT) : []),
    () => (ownerHint ? listUserProfileWorks(ownerHint, LIST_LIMIT) : []),
    () => listPublicProfileWorks('image', LIST_LIMIT),
    async () => [await getProfileWork(workId)],
  ];
  for (const source of sources) {
    signal.throwIfAborted();
    try {
      const work = (await source()).find(({ id, work_type }) => id === workId && work_type === 'image');
      if (work) return work;
    } catch (error) {
      console.error(`${LOG_TAG} profile work lookup failed:`, error);
    }
  }
  return undefined;
}
