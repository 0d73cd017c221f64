import { signInAsNewAccount, untilCalled, world } from '@testing/world';
import { expect, test, vi } from 'vitest';
import type { AuthContextValue } from '@/state/auth';
import { saveBirthData } from './saveBirthData';

const CALCULATE = '/api/bazi/calculate';

test('a late chart does not replace newer birth data, whose save needed a new token', async () => {
  await signInAsNewAccount();
  const updateProfile = vi.fn();
  const auth = { user: {}, updateProfile } as unknown as AuthContextValue;
  const save = (birth_year: number) =>
    saveBirthData(
      {
        birth_year,
        birth_month: 5,
        birth_day: 5,
        birth_hour: 8,
        birth_minute: 0,
        birth_calendar: 'solar',
        gender: 1,
      },
      auth,
    );

  await world.addFault({ path: CALCULATE, held: true, times: 1 });
  const late = save(1990);
  await untilCalled(CALCULATE);
  await world.addFault({ path: CALCULATE, status: 401, times: 1 });
  await save(1992);
  await world.letGo();
  await late;
  expect(updateProfile.mock.calls).toMatchObject([[{ birth_year: 1992 }]]);
});
