/*
 * Checks that an old entry is dated by its id first, then by its date, and otherwise keeps the
 * unreadable date.
 */
import { expect, test } from 'vitest';
import { withCreationTime } from './diaryEntry';

// 4102444800000 is the last id that counts as a time; one more, and `date` decides.
test.each([
  [{ id: '1700000000000' }, { createdAt: '2023-11-14T22:13:20.000Z' }],
  [{ id: '4102444800000', date: '2020-01-02' }, { createdAt: '2100-01-01T00:00:00.000Z' }],
  [{ id: '4102444800001', date: '2020-01-02' }, { createdAt: '2020-01-02T00:00:00.000Z' }],
  [
    { id: '999999999999', date: '那年春天' },
    { legacyDate: '那年春天', legacyDateUnresolved: true },
  ],
  [{ id: 'a', date: ' ' }, {}],
  [{ id: '1700000000000', createdAt: '2001-01-01T00:00:00.000Z' }, {}],
])('the old entry %j gains %j', (entry, gained) => {
  expect(withCreationTime({ ...entry, hasCover: false })).toEqual({ ...entry, hasCover: false, ...gained });
});
