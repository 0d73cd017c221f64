import { type Charge, HttpError, type Queries } from '../contract';
import { type ActionKey, unitPoints } from './prices';

export const FREE_GENERATIONS_PER_DAY = 3;

export interface MembershipRow {
  points_balance: number;
  grid_capacity_units: number;
  grid_used_units: number;
  generations_used: number;
}

const dayOf = (time: number) => new Date(time).toISOString().slice(0, 10);

/**
 * The profile's account on that day, created if there is none. The row stays locked for the rest of the
 * transaction.
 */
export async function membershipOf(rows: Queries, profileId: string, now: number): Promise<MembershipRow> {
  const account = await rows.one<MembershipRow>(
    `insert into membership_accounts as account (profile_id, generations_day) values ($1, $2)
      on conflict (profile_id) do update set
        generations_used = case when account.generations_day = $2 then account.generations_used else 0 end,
        generations_day = $2
      returning *`,
    [profileId, dayOf(now)],
  );
  return account!;
}

/** Refuses an action that the balance doesn't cover, for a batch whose jobs are charged one by one. */
export async function requirePoints(
  rows: Queries,
  profileId: string,
  action: ActionKey,
  required: number,
  now: number,
): Promise<void> {
  const { points_balance: available } = await membershipOf(rows, profileId, now);
  if (available < required) {
    throw refusal('MEMBERSHIP_POINTS_INSUFFICIENT', '积分不足', { required, available, action_key: action });
  }
}

/** Charges the price of an action. Returns the points, which must be refunded when the action fails. */
export async function spendPoints(
  rows: Queries,
  profileId: string,
  action: ActionKey,
  quantity: number,
  now: number,
  unitPrice: number = unitPoints[action],
): Promise<number> {
  const required = Math.ceil(unitPrice * quantity);
  await requirePoints(rows, profileId, action, required, now);
  await changePoints(rows, profileId, -required);
  return required;
}

/** Adds to the balance; a negative number subtracts. */
export async function changePoints(rows: Queries, profileId: string, points: number): Promise<void> {
  await rows.query(
    'update membership_accounts set points_balance = points_balance + $2 where profile_id = $1',
    [profileId, points],
  );
}

/** Like `spendPoints` for music, but uses the day's free generations first. */
export async function spendGenerations(
  rows: Queries,
  profileId: string,
  action: ActionKey,
  quantity: number,
  now: number,
): Promise<Charge> {
  const { generations_used: used } = await membershipOf(rows, profileId, now);
  const free = Math.min(quantity, Math.max(0, FREE_GENERATIONS_PER_DAY - used));
  const points = free < quantity ? await spendPoints(rows, profileId, action, quantity - free, now) : 0;
  await rows.query(
    'update membership_accounts set generations_used = generations_used + $2 where profile_id = $1',
    [profileId, free],
  );
  return { points, freeGenerations: free };
}

/** Refunds a charge. Free generations are only returned on the day that they were granted for. */
export async function refund(
  rows: Queries,
  profileId: string,
  charge: Charge,
  chargedAt: number,
): Promise<void> {
  await changePoints(rows, profileId, charge.points);
  await rows.query(
    `update membership_accounts set generations_used = greatest(0, generations_used - $2)
      where profile_id = $1 and generations_day = $3`,
    [profileId, charge.freeGenerations, dayOf(chargedAt)],
  );
}

/** Refuses if the creative vault has no room for the units (100 for each slot). */
export async function requireGridUnits(
  rows: Queries,
  profileId: string,
  units: number,
  now: number,
): Promise<void> {
  const account = await membershipOf(rows, profileId, now);
  const available = account.grid_capacity_units - account.grid_used_units;
  if (units > 0 && units > available) {
    throw refusal('MEMBERSHIP_GRID_INSUFFICIENT', '创作仓库容量不足', { required: units, available });
  }
}

/** Uses capacity of the creative vault; a negative number frees it. */
export async function changeGridUsage(
  rows: Queries,
  profileId: string,
  units: number,
  now: number,
): Promise<void> {
  await requireGridUnits(rows, profileId, units, now);
  await rows.query(
    'update membership_accounts set grid_used_units = greatest(0, grid_used_units + $2) where profile_id = $1',
    [profileId, units],
  );
}

const refusal = (code: string, message: string, figures: object) =>
  new HttpError(402, { code, message, ...figures });
