/*
 * Tests useCircleText in a browser against a test world whose requests can be held or made to
 * fail. openAnnouncement signs in, creates a circle, mounts the hook for its announcement and
 * returns helpers for typing, saving and answering the conflict question. Direct calls of
 * updateCircle and dissolveCircle play the other device. The tests then look at the question, the
 * reported failures and the stored text.
 */
import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { createElement, type ReactElement, useState } from 'react';
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import { createCircle, updateCircle } from '@/services/social/circleRequests';
import { dissolveCircle, fetchCircle } from '@/services/social/circles';
import { AuthContext, type AuthContextValue } from '@/state/auth';
import { useCircleText } from './useCircleText';

async function openAnnouncement() {
  const { profileId } = await signInAsNewAccount();
  const circleId = await createCircle({ name: '灯塔', tags: [], visibility: 'public' });
  const stored = await fetchCircle(circleId);
  const onFailure = vi.fn();
  const { result } = renderHook(
    () => {
      // Stands for the page around the hook: what the hook passes to onRead comes back to it as
      // circle.
      const [circle, onRead] = useState(stored);
      return useCircleText('announcement', { circleId, circle, onRead, watchFailure: () => onFailure });
    },
    null,
    (content) =>
      createElement(AuthContext, { value: { user: { id: profileId } } as AuthContextValue }, content),
  );
  // Updates here are flushed or polled for, not wrapped in act, so React is told not to expect
  // act.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);

  // The start is rendered synchronously, so that the poll sees the running save. Otherwise it
  // could take the false from before the save for its end.
  async function finish(start: () => void): Promise<void> {
    flushSync(start);
    await expect.poll(() => result.current.isSaving).toBe(false);
  }
  return {
    circleId,
    onFailure,
    type: (text: string) => flushSync(() => result.current.setText(text)),
    save: () => finish(result.current.save),
    question: () => result.current.conflictQuestion,
    replaceOther: () =>
      finish((result.current.conflictQuestion as ReactElement<{ onKeepLocal(): void }>).props.onKeepLocal),
  };
}

test("a text that ends with a space and is continued while it is saved isn't taken for another phone's", async () => {
  const { circleId, type, save, question } = await openAnnouncement();
  await world.addFault({ method: 'PATCH', path: '/api/circles/*', held: true, times: 1 });
  type('今晚 ');
  const first = save();
  // Waits until the PATCH has been made; only then does the next text count as typed during the
  // save.
  await expect.poll(async () => (await world.calls()).map(({ method }) => method)).toContain('PATCH');
  type('今晚 八点');
  await world.letGo();
  await first;
  await save();
  expect(question()).toBe(false);
  expect(await fetchCircle(circleId)).toMatchObject({ announcement: '今晚 八点' });
});

test('the choice to replace a text holds after a failed save, until another one is saved elsewhere', async () => {
  const { circleId, onFailure, type, save, question, replaceOther } = await openAnnouncement();
  const saveElsewhere = (announcement: string) => updateCircle(circleId, { announcement });
  type('今晚八点');
  // The stored text now differs from the one the hook was given, so the next save has to ask.
  await saveElsewhere('明天见');
  await save();
  expect(question()).toBeTruthy();

  await world.addFault({ method: 'PATCH', path: '/api/circles/*', status: 403, times: 1 });
  await replaceOther();
  await world.addFault({ method: 'PATCH', path: '/api/circles/*', cut: 'answer', times: 2 });
  await save();
  // As it was before the first edit.
  type('');
  type('今晚八点，灯塔下');
  await world.addFault({ method: 'PATCH', path: '/api/circles/*', status: 403, times: 1 });
  await save();
  // Three saves met a fault: the replacement, the one with cut answers and the last one. Each is
  // reported once, even though the cut was set for two requests.
  expect(onFailure).toHaveBeenCalledTimes(3);
  expect(question()).toBe(false);

  // The user agreed to replace 明天见, not this newer text, so the question must come back.
  await saveElsewhere('后天见');
  await save();
  expect(question()).toBeTruthy();
});

test("a circle that was dissolved elsewhere isn't taken for one with another text", async () => {
  const { circleId, onFailure, type, save, question } = await openAnnouncement();
  type('今晚八点');
  await dissolveCircle(circleId);
  await save();
  // There is no other text to choose from, so the save must end as a single failure and not in a
  // question.
  expect(question()).toBe(false);
  expect(onFailure).toHaveBeenCalledOnce();
});
