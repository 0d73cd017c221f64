import { meetPerson, type OtherPerson, writeManyMessages } from '@testing/otherPerson';
import { signInAsNewAccount, world } from '@testing/world';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { backendClient } from '@/platform/backendClient';
import {
  promoteDirectChat,
  readPromotedDirectChats,
  syncPromotedDirectChats,
} from '@/services/inbox/promotedChats';
import { i18next } from '@/texts/setup';
import type { TestAccount } from '../../../cloud/controls/client';
import { fetchDirectMessageSummaries } from './directMessageSummaries';
import {
  type ChatMessage,
  createDirectThread,
  fetchDirectMessageSendState,
  fetchThreadMembers,
  fetchThreadMessages,
  markThreadRead,
  sendDirectMessage,
  subscribeIncomingDirectMessages,
  subscribeThreadMessages,
} from './directMessages';

let me: TestAccount;
let ada: OtherPerson;
let thread: string;

beforeEach(async () => {
  await world.clearFaults();
  me = await signInAsNewAccount();
  ada = await meetPerson('Ada');
  thread = await createDirectThread(ada.profileId);
});

const adaSays = async (body: string) => {
  const { error } = await ada.client.rpc('send_direct_message', {
    p_thread_id: thread,
    p_message_type: 'text',
    p_body: body,
  });
  if (error) throw error;
};
/** Both users send a message, after which the conversation is open. */
const breakTheIce = async () => {
  await adaSays('hello');
  await sendDirectMessage(thread, me.profileId, 'hi');
};
const missing = (procedure: string) =>
  world.addFault({
    path: `/rest/v1/rpc/${procedure}`,
    status: 404,
    body: { code: 'PGRST202', message: `Could not find the function public.${procedure}` },
  });

test('two people write to each other and see it live, in order', async () => {
  expect(await createDirectThread(ada.profileId)).toBe(thread);
  expect((await fetchThreadMembers(thread)).map((member) => member.user?.display_name).sort()).toEqual([
    'Ada',
    me.displayName,
  ]);
  const heard: ChatMessage[] = [];
  const incoming: string[] = [];
  // Unsubscribing and subscribing again at once must not stop the messages.
  subscribeThreadMessages(thread, () => {})();
  const stops = [
    subscribeThreadMessages(thread, (message) => heard.push(message)),
    subscribeIncomingDirectMessages(me.profileId, (row) => incoming.push(row.sender_id)),
    subscribeIncomingDirectMessages(me.profileId, () => {}),
  ];
  await breakTheIce();
  // Waits until the channels have connected.
  await vi.waitFor(async () => {
    await adaSays('are you there?');
    expect(incoming).not.toHaveLength(0);
  });

  await adaSays('one');
  await adaSays('two');
  const sent = await sendDirectMessage(thread, me.profileId, '  three ');
  expect(sent).toMatchObject({ body: 'three', message_type: 'text', sender: { id: me.profileId } });
  await vi.waitFor(() => expect(heard.at(-1)?.body).toBe('three'));
  expect(heard.slice(-3).map((message) => [message.sender?.display_name, message.body])).toEqual([
    ['Ada', 'one'],
    ['Ada', 'two'],
    [me.displayName, 'three'],
  ]);
  expect(new Set(incoming)).toEqual(new Set([ada.profileId]));

  for (const stop of stops) stop();
  const heardLater = vi.fn();
  const stopLater = subscribeThreadMessages(thread, heardLater);
  await vi.waitFor(async () => {
    await adaSays('four');
    expect(heardLater).toHaveBeenCalled();
  });
  stopLater();
  expect(heard.at(-1)?.body).toBe('three');
});

test('messages missed while the connection is away arrive, older ones do not, even on a slow clock', async () => {
  await breakTheIce();
  vi.setSystemTime(Date.now() - 120_000);
  onTestFinished(() => void vi.useRealTimers());
  await world.forgetCalls();
  const heard: (string | null)[] = [];
  const stop = subscribeThreadMessages(thread, (message) => heard.push(message.body));
  await expect
    .poll(world.calls)
    .toContainEqual(
      expect.objectContaining({ path: expect.stringContaining('/chat_messages'), status: 200 }),
    );
  await adaSays('before the first word');
  await vi.waitFor(() => expect(heard).toEqual(['before the first word']));
  await backendClient.realtime.disconnect();
  const missed = Array.from({ length: 60 }, (_, index) => `in a tunnel ${index}`);
  await writeManyMessages(ada, thread, missed);
  backendClient.realtime.connect();
  await vi.waitFor(() => expect(heard.slice(1)).toEqual(missed));
  stop();
});

test('a message that could not be read arrives with the next one', async () => {
  await breakTheIce();
  const lastRead = await sendDirectMessage(thread, me.profileId, 'in the history');
  await adaSays('one');
  const heard: (string | null)[] = [];
  const historyEnd = () => lastRead.created_at;
  onTestFinished(subscribeThreadMessages(thread, (message) => heard.push(message.body), historyEnd));
  await vi.waitFor(() => expect(heard).toEqual(['one']));
  await world.addFault({ method: 'GET', path: '/rest/v1/chat_messages', times: 1, status: 400 });
  await adaSays('two');
  await expect.poll(world.calls).toContainEqual(expect.objectContaining({ status: 400 }));
  await adaSays('three');
  await vi.waitFor(() => expect(heard).toEqual(['one', 'two', 'three']));
});

test('a message between the read of the history and the subscription arrives', async () => {
  await breakTheIce();
  const lastRead = await sendDirectMessage(thread, me.profileId, 'in the history');
  await adaSays('just after');
  const heard: (string | null)[] = [];
  const historyEnd = () => lastRead.created_at;
  onTestFinished(subscribeThreadMessages(thread, (message) => heard.push(message.body), historyEnd));
  await vi.waitFor(() => expect(heard).toEqual(['just after']));
});

test('a message arrives that was sent after the channel had opened, but before it got changes', async () => {
  await breakTheIce();
  const join = { method: 'JOIN', path: `realtime:chat:${thread}` };
  await world.addFault({ ...join, held: true });
  await world.forgetCalls();
  const heard: (string | null)[] = [];
  onTestFinished(subscribeThreadMessages(thread, (message) => heard.push(message.body)));
  const reads = async () => (await world.calls()).filter(({ path }) => path.includes('/chat_messages'));
  // The starting point, and what was missed when the channel has opened.
  await expect.poll(reads).toHaveLength(2);
  await adaSays('early');
  await world.letGo();
  await vi.waitFor(() => expect(heard).toEqual(['early']));
});

test('a message that could not be read when the channel opened arrives when the user returns', async () => {
  await breakTheIce();
  const lastRead = await sendDirectMessage(thread, me.profileId, 'in the history');
  await adaSays('early');
  await world.addFault({ method: 'GET', path: '/rest/v1/chat_messages', status: 400 });
  await world.forgetCalls();
  const heard: (string | null)[] = [];
  const historyEnd = () => lastRead.created_at;
  onTestFinished(subscribeThreadMessages(thread, (message) => heard.push(message.body), historyEnd));
  const refusals = async () => (await world.calls()).filter(({ status }) => status === 400);
  // The starting point, and what was missed when the channel has opened and when its changes begin.
  await expect.poll(refusals).toHaveLength(3);
  await world.clearFaults();
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(heard).toEqual(['early']));
});

test('a channel that the service has closed opens again when the user returns', async () => {
  await breakTheIce();
  const heard: (string | null)[] = [];
  onTestFinished(subscribeThreadMessages(thread, (message) => heard.push(message.body)));
  await vi.waitFor(async () => {
    await adaSays('hello?');
    expect(heard).not.toEqual([]);
  });
  await world.addFault({ method: 'CHANGE', path: `realtime:chat:${thread}`, times: 1, cut: true });
  await adaSays('unheard');
  await vi.waitFor(() => {
    window.dispatchEvent(new Event('online'));
    expect(heard.at(-1)).toBe('unheard');
  });
  await adaSays('live again');
  await vi.waitFor(() => expect(heard.at(-1)).toBe('live again'));
});

test('a stranger has one message until the other one answers', async () => {
  expect(await fetchDirectMessageSendState(thread)).toBe('first_message');
  // A stored message counts as sent, even if its sender's profile can't be loaded.
  await world.addFault({ path: '/rest/v1/public_profiles', times: 1, status: 500 });
  expect(await sendDirectMessage(thread, me.profileId, 'hi')).toMatchObject({ body: 'hi', sender: null });
  expect(await fetchDirectMessageSendState(thread)).toBe('waiting');
  await expect(sendDirectMessage(thread, me.profileId, 'hi?')).rejects.toThrow(
    'DIRECT_MESSAGE_LIMIT_REACHED',
  );
  await adaSays('hello');
  expect(await fetchDirectMessageSendState(thread)).toBe('open');

  await missing('get_direct_message_send_state');
  await missing('send_direct_message');
  expect(await fetchDirectMessageSendState(thread)).toBe('open');
  const image = await sendDirectMessage(thread, me.profileId, ' ', 'https://pictures.invalid/a.png');
  expect(image).toMatchObject({ body: null, message_type: 'image', sender: { id: me.profileId } });
});

test('a long thread is read page by page, the newest first', async () => {
  await breakTheIce();
  for (let number = 0; number < 12; number++) await adaSays(String(number));
  const newest = await fetchThreadMessages(thread, 5);
  expect(newest.map((message) => message.body)).toEqual(['7', '8', '9', '10', '11']);
  const before = await fetchThreadMessages(thread, 5, newest[0]);
  expect(before.map((message) => message.body)).toEqual(['2', '3', '4', '5', '6']);
});

test('the inbox counts what is unread, also on a server without its procedure', async () => {
  await breakTheIce();
  await markThreadRead(thread, me.profileId);
  await adaSays('one');
  await adaSays('two');
  await world.callAs(ada, 'POST', `/api/social/follows/${me.profileId}`);
  const summary = {
    thread_id: thread,
    thread_ids: [thread],
    other_user: { id: ada.profileId, display_name: 'Ada' },
    last_message_preview: 'two',
    unread_count: 2,
    is_mutual: false,
    has_incoming: true,
    has_outgoing: true,
  };
  expect(await fetchDirectMessageSummaries(me.profileId)).toMatchObject([summary]);
  const one = (await fetchThreadMessages(thread)).at(-2);
  await markThreadRead(thread, me.profileId, one?.created_at);
  const fromProcedure = await fetchDirectMessageSummaries(me.profileId);
  expect(fromProcedure).toMatchObject([{ ...summary, unread_count: 1 }]);
  await missing('get_my_direct_message_summaries');
  expect(await fetchDirectMessageSummaries(me.profileId)).toEqual(fromProcedure);

  await expect(markThreadRead(thread, ada.profileId)).rejects.toThrow('Failed to update');
});

test('a refused thread says why', async () => {
  const refuse = (detail: unknown) =>
    world.addFault({ path: '/api/social/threads/direct/', times: 1, status: 403, body: { detail } });
  await refuse({ message: 'Mutual Follow required' });
  await expect(createDirectThread(ada.profileId)).rejects.toThrow(
    i18next.t('alert_dm_mutual_required', { ns: 'social' }),
  );
  await refuse('blocked');
  await expect(createDirectThread(ada.profileId)).rejects.toThrow('blocked');
  await refuse(undefined);
  await expect(createDirectThread(ada.profileId)).rejects.toThrow('Failed to create thread');
});

test('promoted chats of the device and the server become one set', async () => {
  const ben = await meetPerson('Ben');
  await world.addFault({ path: '/rest/v1/profile_direct_chat_promotions', cut: 'answer', times: 1 });
  await promoteDirectChat(me.profileId, ada.profileId);
  const gone = crypto.randomUUID();
  localStorage.setItem(`vesaro:promoted-direct-chats:${me.profileId}`, JSON.stringify([ben.profileId, gone]));
  const both = new Set([ada.profileId, ben.profileId]);
  expect(await syncPromotedDirectChats(me.profileId)).toEqual(both);
  expect(readPromotedDirectChats(me.profileId)).toEqual(both);
  localStorage.clear();
  await signInAsNewAccount();
  expect(await syncPromotedDirectChats(me.profileId)).toEqual(new Set());
});
