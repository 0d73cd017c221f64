import { errorStatus } from '@/services/api/replies';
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
  let failure: unknown = null;
  for (const source of sources) {
    signal.throwIfAborted();
    try {
      const work = (await source()).find(({ id, work_type }) => id === workId && work_type === 'image');
      if (work) return work;
      failure = null;
    } catch (error) {
      failure = errorStatus(error) === 404 ? null : error;
      console.error(`${LOG_TAG} profile work lookup failed:`, error);
    }
  }
  // The last source is the work itself, so only its failure matters.
  if (failure) throw failure;
  return undefined;
}
