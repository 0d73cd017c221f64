/*
 * Checks that saving birth data neither overwrites what another device has stored nor lets a slow
 * calculation undo a later save. The first test runs a real account against the test server, while
 * the second replaces `updateProfile` to record what would be written.
 */
import { signInAsNewAccount, untilCalled, world } from '@testing/world';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createAccount } from '@/app/account/account';
import { type AuthContextValue, ProfileChangedError } from '@/state/auth';
import { saveBirthData } from './saveBirthData';

const CALCULATE = '/api/bazi/calculate';

const birth = (birth_year: number) =>
  ({
    birth_year,
    birth_month: 5,
    birth_day: 5,
    birth_hour: 8,
    birth_minute: 0,
    birth_calendar: 'solar',
    gender: 1,
  }) as const;

test('birth data of another device are not replaced unnoticed', async () => {
  const me = await signInAsNewAccount();
  const account = createAccount();
  onTestFinished(account.start());
  await vi.waitFor(() => expect(account.state().profile).not.toBeNull());
  const auth = { ...account.state(), ...account } as unknown as AuthContextValue;
  // Taken before the other change, so it stands for what the user still sees on this device.
  const seen = account.state().profile!;
  await world.updateProfile(me, birth(1990));
  await expect(saveBirthData(birth(1995), seen, auth)).rejects.toThrow(ProfileChangedError);

  await account.reloadProfile();
  // The answer to the next write is cut off. The save must still succeed and not mistake its own
  // change for that of another device.
  await world.addFault({ method: 'PATCH', path: '/rest/v1/user_profiles', cut: 'answer', times: 1 });
  await saveBirthData(birth(1995), account.state().profile!, auth);
  expect(account.state().profile).toMatchObject({ birth_year: 1995 });
});

test('a late chart does not replace newer birth data, whose save needed a new token', async () => {
  await signInAsNewAccount();
  const updateProfile = vi.fn<AuthContextValue['updateProfile']>(async () => {});
  // `saveBirthData` reads just these two members, hence the cast.
  const auth = { user: {}, updateProfile } as unknown as AuthContextValue;
  const save = (birth_year: number) => saveBirthData(birth(birth_year), {}, auth);

  await world.forgetCalls();
  await world.addFault({ path: CALCULATE, held: true, times: 1 });
  const late = save(1990);
  // The first request has to be under way before the next fault is set, or the 401 could hit it
  // instead of the second save.
  await untilCalled(CALCULATE);
  await world.addFault({ path: CALCULATE, status: 401, times: 1 });
  await save(1992);
  // The chart for 1990 arrives after 1992 was saved, and must be dropped without a write.
  await world.letGo();
  await late;
  expect(updateProfile.mock.calls.map(([fields]) => fields.birth_year)).toEqual([1992]);
});
