/*
 * Checks direct messages through REST clients: who may write and when, how conversations are
 * summarised and marked as read, and who can see them. The fixture is opened once, but each test
 * gets three new people and a thread between Ada and Ben, so messages and follows of earlier tests
 * do not affect it. The helpers read these variables when called and use that thread unless told
 * otherwise.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { openRest, type Person, type RestFixture } from '../rest/fixture';

let rest: RestFixture;
let ada: Person;
let ben: Person;
let eve: Person;
let thread: string;

beforeAll(async () => {
  rest = await openRest();
});
afterAll(() => rest.close());

/**
 * Goes into the names, so that people of different tests differ.
 */
let round = 0;
beforeEach(async () => {
  round++;
  [ada, ben, eve] = [
    await rest.person(`A${round}`),
    await rest.person(`B${round}`),
    await rest.person(`E${round}`),
  ];
  // Needs the people assigned just above, so it cannot move before them.
  thread = await threadOf(ada, ben);
});

async function threadOf(one: Person, other: Person): Promise<string> {
  const row = await rest.db.one<{ id: string }>('select direct_thread_between($1, $2) as id', [
    one.profileId,
    other.profileId,
  ]);
  return row!.id;
}

/**
 * Follows in one direction only; a mutual follow takes two calls.
 */
const follow = (one: Person, other: Person) =>
  rest.db.query('insert into user_follows (follower_id, followee_id) values ($1, $2)', [
    one.profileId,
    other.profileId,
  ]);

/**
 * The default for `to` is evaluated on each call, so it is the thread of the current test. An
 * image also decides the type of the message.
 */
const say = (person: Person, body: string | null, image: string | null = null, to = thread) =>
  person.client
    .rpc('send_direct_message', {
      p_thread_id: to,
      p_message_type: image ? 'image' : 'text',
      p_body: body,
      p_attachment_url: image,
    })
    .maybeSingle<Record<string, unknown>>();

const stateOf = async (person: Person) =>
  (await person.client.rpc('get_direct_message_send_state', { p_thread_id: thread })).data;

const summariesOf = async (person: Person) =>
  (await person.client.rpc('get_my_direct_message_summaries')).data;

it('creates only one thread for two users, whoever starts it', async () => {
  expect(await threadOf(ben, ada)).toBe(thread);
});

it('lets a stranger send one message until the other one answers', async () => {
  expect([await stateOf(ada), await stateOf(ben)]).toEqual(['first_message', 'first_message']);
  const row = { thread_id: thread, sender_id: ada.profileId, body: 'hello' };
  // One message would be allowed, but two in a single insert are not. That the next one succeeds
  // shows that nothing of the refused insert was kept.
  expect((await ada.client.from('chat_messages').insert([row, row])).error?.code).toBe('42501');
  const sent = await say(ada, ' hello ');
  expect(sent.data).toMatchObject({ thread_id: thread, sender_id: ada.profileId, body: 'hello' });
  // The limit binds only the sender; the other side may answer at once.
  expect([await stateOf(ada), await stateOf(ben)]).toEqual(['waiting', 'open']);

  expect((await say(ada, 'still there?')).error?.message).toMatch('DIRECT_MESSAGE_LIMIT_REACHED');
  const pastTheProcedure = await ada.client
    .from('chat_messages')
    .insert({ thread_id: thread, sender_id: ada.profileId, body: 'still there?' });
  // A direct insert meets the same limit as the procedure, just with a general permission error.
  expect(pastTheProcedure.error?.code).toBe('42501');

  await say(ben, 'hi');
  expect(await stateOf(ada)).toBe('open');
  expect((await say(ada, 'how are you?')).error).toBeNull();
});

it('takes no messages for a deleted account, also from people who knew it', async () => {
  // Ben's message opens the thread for Ada, so her refusal below can only come from the deletion.
  await say(ben, 'hi');
  expect(await stateOf(ada)).toBe('open');
  // The profile stays and merely loses its login, which is what counts as deleted here.
  await rest.db.query('update user_profiles set auth_id = null where id = $1', [ben.profileId]);
  expect(await stateOf(ada)).toBe('deleted');
  expect((await say(ada, 'still there?')).error?.code).toBe('42501');
});

it('lets people who follow each other talk freely', async () => {
  await follow(ada, ben);
  // A follow in one direction does not lift the limit.
  expect(await stateOf(ada)).toBe('first_message');
  await follow(ben, ada);
  // Ada writes twice without an answer, which only the mutual follow permits.
  await say(ada, 'one');
  expect((await say(ada, 'two')).error).toBeNull();
  // Its reader would have to load all of it.
  expect((await say(ada, null, `https://example.com/${'a'.repeat(2300)}`)).error?.code).toBe('23514');
});

it('summarises the conversations by partner, newest first', async () => {
  const withEve = await threadOf(eve, ada);
  await follow(ada, ben);
  await follow(ben, ada);
  // Ben writes before and after Eve, so his conversation has to come first by its latest message,
  // not its first.
  await say(ben, 'one');
  await say(eve, 'hello', null, withEve);
  await say(ben, null, 'https://example.com/a.png');

  const second = await rest.db.one<{ id: string }>(
    "insert into chat_threads (thread_type) values ('direct') returning id",
  );
  // `threadOf` would return the existing thread, so a second one for the same pair is built by
  // hand.
  await rest.db.query('insert into chat_thread_members (thread_id, user_id) values ($1, $2), ($1, $3)', [
    second!.id,
    ada.profileId,
    ben.profileId,
  ]);

  // Both threads with Ben merge into one entry, led by the one that has messages. The unread 2 are
  // "one" and the image, which has no text and is previewed by a fixed label.
  expect(await summariesOf(ada)).toMatchObject([
    {
      thread_id: thread,
      thread_ids: [thread, second!.id],
      other_profile_id: ben.profileId,
      last_message_preview: '[图片]',
      unread_count: 2,
      is_mutual: true,
      has_incoming: true,
      has_outgoing: false,
    },
    {
      thread_id: withEve,
      last_message_preview: 'hello',
      unread_count: 1,
      is_mutual: false,
      has_incoming: true,
    },
  ]);
  // Eve's own message is not unread for her.
  expect(await summariesOf(eve)).toMatchObject([
    { unread_count: 0, has_incoming: false, has_outgoing: true },
  ]);
});

it('marks a thread as read only for the reader, and never as unread again', async () => {
  const sent = await say(ben, 'one');
  // The profile is Ada's whoever calls, so Ben's call tries to change her state.
  const mark = async (person: Person, readAt: unknown) =>
    (
      await person.client.rpc('mark_chat_thread_read', {
        p_profile_id: ada.profileId,
        p_thread_id: thread,
        p_read_at: readAt,
      })
    ).data;
  // Takes the first summary, which is enough because Ada has a single conversation in this test.
  const unread = async () => (await summariesOf(ada))[0].unread_count;

  expect([await mark(ben, null), await unread()]).toEqual([false, 1]);
  // A read time equal to that of the message already covers it. The elements are awaited in turn,
  // so the count is taken after the mark.
  expect([await mark(ada, sent.data!.created_at), await unread()]).toEqual([true, 0]);
  // The older time is accepted but does not move the mark back, or the count would be 1 again.
  expect([await mark(ada, '2020-01-01T00:00:00Z'), await unread()]).toEqual([true, 0]);
});

it('keeps the later of two read times of a category', async () => {
  const mark = (person: Person, at: string) =>
    person.client.rpc('mark_profile_message_category_read', {
      p_profile_id: ada.profileId,
      p_category: 'follow',
      p_read_at: at,
    });
  expect((await mark(ada, '2026-02-01T00:00:00Z')).data).toBe('2026-02-01T00:00:00+00:00');
  // The procedure returns the time that is stored, not the one it was given.
  expect((await mark(ada, '2026-01-01T00:00:00Z')).data).toBe('2026-02-01T00:00:00+00:00');
  expect((await mark(eve, '2026-03-01T00:00:00Z')).error?.code).toBe('42501');
  // Ada has a read time by now, so the empty list means that it is hidden from Eve.
  expect((await eve.client.from('profile_message_read_cursors').select()).data).toEqual([]);
});

it('hides conversations from everybody else', async () => {
  await say(ada, 'secret');
  for (const table of ['chat_threads', 'chat_thread_members', 'chat_messages']) {
    // The table name is passed as the message, so that a failure tells which one leaked.
    expect((await eve.client.from(table).select()).data, table).toEqual([]);
    expect((await rest.visitor.from(table).select()).data, table).toEqual([]);
  }
  // A member sees both memberships, the partner's as well as their own.
  expect(
    (await ben.client.from('chat_thread_members').select('user_id, chat_threads(thread_type)')).data,
  ).toHaveLength(2);
  expect((await say(eve, 'let me in')).error?.code).toBe('42501');
  // Ben belongs to the thread, so the refusal is about the forged sender.
  const asAda = { thread_id: thread, sender_id: ada.profileId, body: 'forged' };
  expect((await ben.client.from('chat_messages').insert(asAda)).error?.code).toBe('42501');
});
