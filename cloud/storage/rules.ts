import type { Caller, Database } from '../contract';

/** Objects are in a folder named after the account, the profile or the circle that owns them. */
export async function ownsPath(db: Database, caller: Caller | null, path: string): Promise<boolean> {
  if (!caller) return false;
  const [folder, circleId, file] = path.split('/');
  if (folder !== 'circles') return folder === caller.authUid || folder === caller.profileId;
  if (!circleId || !file || !caller.profileId) return false;
  const managed = await db.one('select id from circles where id::text = $1 and creator_id = $2', [
    circleId,
    caller.profileId,
  ]);
  return managed !== null;
}
