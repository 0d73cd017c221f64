/*
 * Runs the chat hook against a backend with real accounts, a second person and faults in the
 * network. The first two tests cover how live messages, history and earlier pages join into one
 * list. The others hold back or cut the sending call, and check that a text ends up either in the
 * chat or in the draft. Drafts live in a store per user, outside the hook, so they connect one
 * visit with the next.
 */
import { meetPerson, writeManyMessages } from '@testing/otherPerson';
import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { expect, test, vi } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { createDirectThread, fetchThreadMessages, sendDirectMessage } from '@/services/social/directMessages';
import { chatDrafts } from './chatDrafts';
import { useChatThread } from './useChatThread';

const SENDING = '/rest/v1/rpc/send_direct_message';

test('a message missing in both the slow history and the channel still shows, in order', async () => {
  const { profileId } = await signInAsNewAccount();
  const ada = await meetPerson('Ada');
  const threadId = await createDirectThread(ada.profileId);
  const adaSays = (body: string) =>
    ada.client.rpc('send_direct_message', { p_thread_id: threadId, p_message_type: 'text', p_body: body });
  await sendDirectMessage(threadId, profileId, 'in the history');
  // Read before the next message is sent, so this page is already out of date when it is shown
  // below.
  const history = await fetchThreadMessages(threadId);
  await adaSays('in between');

  // The poll below must see only the hook's own read of the messages, not the one above.
  await world.forgetCalls();
  const { result } = renderHook(useChatThread, {
    threadId,
    profileId,
    draftKey: threadId,
    onSendFailure() {},
  });
  // The updates come from the network, outside `act`, and React would warn about them.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  const shown = () => result.current.messages.map(({ body }) => body);
  // Waits until the subscription has read its starting point.
  await expect
    .poll(world.calls)
    .toContainEqual(
      expect.objectContaining({ path: expect.stringContaining('/chat_messages'), status: 200 }),
    );
  // The channel starts after `in between`, so it delivers only this one.
  await adaSays('live');
  await expect.poll(shown).toEqual(['live']);

  // Sets the end of the history, which makes the hook fetch what was stored after it. That brings
  // `in between`, and the server's time puts it before `live`.
  result.current.showHistory(history);
  await expect.poll(shown).toEqual(['in the history', 'in between', 'live']);
});

test('all messages of a long thread can be read, without counting as new ones', async () => {
  const { profileId } = await signInAsNewAccount();
  const ada = await meetPerson('Ada');
  const threadId = await createDirectThread(ada.profileId);
  await ada.client.rpc('send_direct_message', {
    p_thread_id: threadId,
    p_message_type: 'text',
    p_body: '0',
  });
  await sendDirectMessage(threadId, profileId, '1');
  const bodies = Array.from({ length: 120 }, (_, index) => String(index));
  // The first two bodies were sent above, one by each person.
  await writeManyMessages(ada, threadId, bodies.slice(2));

  const onArrival = vi.fn();
  const { result } = renderHook(useChatThread, {
    threadId,
    profileId,
    draftKey: threadId,
    isLive: false,
    onArrival,
    onSendFailure() {},
  });
  const shown = () => result.current.messages.map(({ body }) => body);
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false);
  result.current.showHistory(await fetchThreadMessages(threadId));
  // A page has 50 messages, so the newest one is 70 to 119 and the next 20 to 69. The last has
  // only 20, fewer than a full page, which removes `loadEarlier`. Polling in between matters: each
  // call starts from the first message of the latest render.
  await expect.poll(shown).toEqual(bodies.slice(70));
  await result.current.loadEarlier!();
  await expect.poll(shown).toEqual(bodies.slice(20));
  await result.current.loadEarlier!();
  await expect.poll(shown).toEqual(bodies);
  expect(result.current.loadEarlier).toBeUndefined();
  expect(onArrival).not.toHaveBeenCalled();
});

async function openConversation() {
  const { profileId } = await signInAsNewAccount();
  const ada = await meetPerson('Ada');
  const threadId = await createDirectThread(ada.profileId);
  await ada.client.rpc('send_direct_message', {
    p_thread_id: threadId,
    p_message_type: 'text',
    p_body: 'hi',
  });
  await world.forgetCalls();
  const failures: unknown[] = [];
  return {
    threadId,
    failures,
    // Every visit is a new hook with its own guard against double sending, so a second visit can
    // send while the first one's call is still running.
    visit: () =>
      renderHook(useChatThread, {
        threadId,
        profileId,
        draftKey: threadId,
        isLive: false,
        onSendFailure: (error) => failures.push(error),
      }),
    // Reads the store itself, so it also works when no visit is mounted.
    draft: () => chatDrafts(profileId).getState()[threadId]?.text,
    // Counts calls that are still held, too, which lets a test act while an answer is outstanding.
    async untilSent(count: number): Promise<void> {
      const sendings = async () => (await world.calls()).filter(({ path }) => path.startsWith(SENDING));
      await expect.poll(sendings).toHaveLength(count);
    },
  };
}

// Each fault is used up by one call, in order: the first message, the second, then the repeat of
// whichever was cut. The message that is cut twice fails, and the other one gets its answer.
test.each([
  ['first', [{ held: true, cut: true }, { held: true }, { cut: true }]],
  ['second', [{ held: true }, { held: true, cut: true }, { cut: true }]],
] as const)(
  'of two messages from two visits, the %s is given back when it fails',
  async (failing, faults) => {
    const { failures, visit, draft, untilSent } = await openConversation();
    for (const fault of faults) await world.addFault({ path: SENDING, times: 1, ...fault });

    const earlier = visit();
    const first = earlier.result.current.send('first');
    await untilSent(1);
    // The send goes on after its page is gone, and still reports its failure and restores its
    // text.
    earlier.unmount();
    const second = visit().result.current.send('second');
    await untilSent(2);
    await world.letGo();
    await Promise.all([first, second]);
    expect(failures).toHaveLength(1);
    expect(draft()).toBe(failing);
  },
);

test('a message that two visits fail to send is restored into the draft once', async () => {
  const { failures, visit, draft, untilSent } = await openConversation();
  // Two held calls and their two repeats are all cut, so both visits fail.
  await world.addFault({ path: SENDING, times: 2, cut: true, held: true });
  await world.addFault({ path: SENDING, times: 2, cut: true });
  const earlier = visit();
  const first = earlier.result.current.send('hello');
  await untilSent(1);
  earlier.unmount();
  const { result } = visit();
  // The draft still has the same text as unanswered, so this send reuses its id. The failure that
  // comes second then finds that id already given back, and doesn't make the draft `hello\nhello`.
  const second = result.current.send('hello');
  await untilSent(2);
  await world.letGo();
  await Promise.all([first, second]);
  expect(failures).toHaveLength(2);
  expect(draft()).toBe('hello');
  await expect.poll(() => result.current.messages).toEqual([]);
});

test('an unanswered message is in the draft after a restart, until it shows in the chat', async () => {
  const { threadId, visit, draft, untilSent } = await openConversation();
  await world.addFault({ path: SENDING, held: true });
  const { result } = visit();
  // Not awaited, because the answer is held until the test ends.
  void result.current.send('sent');
  await untilSent(1);
  result.current.setDraft('typed since');

  // Stands for the restart: the store is read again from storage, where the unanswered text is put
  // before what was typed since.
  disposeUserStores();
  expect(draft()).toBe('sent\ntyped since');
  visit().result.current.showHistory(await fetchThreadMessages(threadId));
  // No polling, since `showHistory` settles the draft at once: it finds the sent id in the history
  // and cuts `sent` and the line break off the front.
  expect(draft()).toBe('typed since');
});
