import { HttpError, type Queries } from '../contract';
import { isUuid, type Owner } from '../requests';

/** The caller's role in an existing circle; null if the caller isn't a member. */
export async function roleInCircle(
  rows: Queries,
  circleId: string,
  { profileId }: Owner,
): Promise<string | null> {
  const circle =
    isUuid(circleId) &&
    (await rows.one<{ role: string | null }>(
      `select role from circles left join circle_members on circle_id = circles.id and user_id = $2
        where circles.id = $1`,
      [circleId, profileId],
    ));
  if (!circle) throw new HttpError(404, '圈子不存在');
  return circle.role;
}

export async function requirePathfinder(rows: Queries, circleId: string, caller: Owner): Promise<void> {
  const role = await roleInCircle(rows, circleId, caller);
  if (role !== 'pathfinder') throw new HttpError(403, '仅引路人可以管理圈子');
}

export async function addCircleMember(
  rows: Queries,
  circleId: string,
  profileId: string,
  role: 'pathfinder' | 'member',
): Promise<void> {
  await rows.query(
    `insert into circle_members (circle_id, user_id, role, joined_at) values ($1, $2, $3, clock_timestamp())
      on conflict do nothing`,
    [circleId, profileId, role],
  );
}
