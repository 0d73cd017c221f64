/*
 * Sends five timed messages from a second user into a conversation that already holds 50, and
 * reports the slowest delivery against a budget of 500 ms. `path` has to run before `interact`: it
 * opens the thread, fills it and leaves the second user's sender in `otherSays`, which `interact`
 * calls.
 */
import type { Scenario } from '../scenario';

const HISTORY_LENGTH = 50;
const TIMED_MESSAGES = 5;
const DELIVERY_BUDGET_MS = 500;

let otherSays: (body: string) => Promise<unknown>;

/** Resolves with the wall-clock time at which the text is painted. Runs in the page. */
async function whenPainted(text: string): Promise<number> {
  while (!document.querySelector('.dm-page')!.textContent.includes(text))
    await new Promise(requestAnimationFrame);
  // The loop resumes inside a frame callback, before that frame is painted, so the time is read in
  // a later task.
  await new Promise((resolve) => setTimeout(resolve));
  return Date.now();
}

/**
 * Measures the time from another user's send request until the message shows below a full page of history.
 */
export default {
  async path(world, account) {
    const other = await world.createAccount();
    const { thread_id } = await world.callAs<{ thread_id: string }>(
      account,
      'POST',
      `/api/social/threads/direct/${other.profileId}`,
    );
    const say = (sender: typeof account, body: string) =>
      world.callAs(sender, 'POST', '/rest/v1/rpc/send_direct_message', {
        p_thread_id: thread_id,
        p_message_type: 'text',
        p_body: body,
      });
    for (let index = 0; index < HISTORY_LENGTH; index++)
      await say(index % 2 ? other : account, `第 ${index} 句`);
    otherSays = (body) => say(other, body);
    return `/dm/${thread_id}`;
  },
  content: '.thread-row-bubble',

  async interact(page, report) {
    let slowestMs = 0;
    for (let index = 0; index < TIMED_MESSAGES; index++) {
      const text = `新消息 ${index}`;
      const sentAt = Date.now();
      // The watcher runs alongside the request, so a late reply to the sender doesn't delay the
      // painted time. Both times come from `Date.now()`, one in Node and one in the page, so the
      // two must share a clock.
      const [paintedAt] = await Promise.all([page.evaluate(whenPainted, text), otherSays(text)]);
      slowestMs = Math.max(slowestMs, paintedAt - sentAt);
    }
    report({
      name: 'from sending to the other side',
      value: slowestMs,
      unit: 'ms',
      budget: DELIVERY_BUDGET_MS,
    });
  },
} satisfies Scenario;
