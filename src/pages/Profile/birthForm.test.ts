/*
 * Checks both directions of the conversion between form and profile: the request gets an existing
 * day and noon for an unknown time, and the form takes over just usable stored values.
 */
import { expect, it } from 'vitest';
import { type BirthForm, blankBirthForm, calculationRequest, storedBirthFields } from './birthForm';

it.each<[Partial<BirthForm>, object]>([
  [{ year: 2024, month: 2, day: 31 }, { birth_day: 29 }],
  [{ year: 2023, month: 2, day: 29 }, { birth_day: 28 }],
  [{ calendar: 'lunar', month: 2, day: 31 }, { birth_day: 30 }],
  [
    { hour: 3, minute: 45, isTimeUnknown: true },
    { birth_hour: 12, birth_minute: 0 },
  ],
])('sends %o as %o', (fields, sent) => {
  expect(calculationRequest({ ...blankBirthForm('Asia/Tokyo'), ...fields })).toMatchObject(sent);
});

it('takes over midnight and the female gender, but no unset value or unknown zone', () => {
  // Zero is a real hour and a real gender here, so it must not be dropped like the null month.
  const profile = { birth_year: 1930, birth_month: null, birth_hour: 0, gender: 0, birth_timezone: 'Mars' };
  expect(storedBirthFields(profile, () => false)).toEqual({ year: 1930, hour: 0, gender: 0 });
});
