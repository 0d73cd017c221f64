import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { type DatabaseHandle, openDatabase } from '../db';
import { changeGridUsage, changePoints, membershipOf, spendGenerations, spendPoints } from './points';

const now = Date.UTC(2026, 4, 1, 12);
let db: DatabaseHandle;
let profileId: string;
beforeAll(async () => {
  db = await openDatabase();
});
beforeEach(async () => {
  const profile = await db.one<{ id: string }>(
    `with account as (insert into auth.users default values returning id)
      insert into user_profiles (auth_id) select id from account returning id`,
  );
  profileId = profile!.id;
});
afterAll(() => db.close());

it('charges points for an action, and refuses what the balance does not cover', async () => {
  const spent = await db.transaction((rows) =>
    spendPoints(rows, profileId, 'mv.video.clip.generate', 30, now),
  );
  expect(spent).toBe(900);
  const refused = db.transaction((rows) => spendPoints(rows, profileId, 'mv.video.clip.generate', 4, now));
  await expect(refused).rejects.toMatchObject({
    status: 402,
    detail: {
      code: 'MEMBERSHIP_POINTS_INSUFFICIENT',
      required: 120,
      available: 100,
      action_key: 'mv.video.clip.generate',
    },
  });
  await changePoints(db, profileId, spent);
  expect((await membershipOf(db, profileId, now)).points_balance).toBe(1000);
});

it("uses up the day's free generations before points", async () => {
  const generate = async (quantity: number, at = now) =>
    (await db.transaction((rows) => spendGenerations(rows, profileId, 'music.generate', quantity, at)))
      .points;
  expect([await generate(2), await generate(2), await generate(1)]).toEqual([0, 10, 10]);
  expect(await generate(3, now + 86_400_000)).toBe(0);
});

it('accepts vault items up to the capacity', async () => {
  await changeGridUsage(db, profileId, 9_900, now);
  await expect(changeGridUsage(db, profileId, 200, now)).rejects.toMatchObject({
    detail: { code: 'MEMBERSHIP_GRID_INSUFFICIENT', required: 200, available: 100 },
  });
  await changeGridUsage(db, profileId, -300, now);
  await changeGridUsage(db, profileId, 200, now);
  expect((await membershipOf(db, profileId, now)).grid_used_units).toBe(9_800);
});
