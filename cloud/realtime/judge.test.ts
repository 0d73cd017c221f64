import { expect, it } from 'vitest';
import type { RowChange } from '../db';
import { createJudge } from './judge';
import type { Subscription } from './subscription';

it('checks equal subscriptions and callers only once', async () => {
  const asked: string[] = [];
  const subscription = (table: string): Subscription => ({
    id: Math.random(),
    wanted: { event: '*', schema: 'public', table },
    async covers() {
      asked.push(table);
      return table !== 'c';
    },
  });
  const judge = createJudge(
    {} as RowChange,
    async (token) => ({ authUid: '', profileId: null, email: token }),
    async (_change, caller) => {
      asked.push(caller!.email!);
      return caller!.email === 'ada';
    },
  );
  const questions = ['ada', 'ben'].flatMap((token) =>
    ['a', 'a', 'b', 'c', 'c'].map((table) => judge(subscription(table), token)),
  );
  const ofAda = [true, true, true, false, false];
  expect(await Promise.all(questions)).toEqual([...ofAda, ...ofAda.map(() => false)]);
  expect(asked.sort()).toEqual(['a', 'ada', 'b', 'ben', 'c']);
});
