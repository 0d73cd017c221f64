import { expect, it } from 'vitest';
import type { RowChange } from '../db';
import { createJudge } from './judge';
import type { Subscription } from './subscription';

it('asks once for all equal subscriptions of a caller', async () => {
  const asked: string[] = [];
  const subscription = (table: string): Subscription => ({
    id: Math.random(),
    wanted: { event: '*', schema: 'public', table },
    async covers(_change, caller) {
      asked.push(`${caller?.email} ${table}`);
      return caller?.email === 'ada';
    },
  });
  const judge = createJudge({} as RowChange, async (token) => {
    asked.push(token);
    return { authUid: '', profileId: null, email: token };
  });
  const questions = ['ada', 'ben'].flatMap((token) =>
    ['a', 'a', 'b', 'b'].map((table) => judge(subscription(table), token)),
  );
  expect(await Promise.all(questions)).toEqual([...Array(4).fill(true), ...Array(4).fill(false)]);
  expect(asked.sort()).toEqual(['ada', 'ada a', 'ada b', 'ben', 'ben a', 'ben b']);
});
