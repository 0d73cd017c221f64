/*
 * Checks through REST clients what the database counts in the community tables and whom it shows
 * their rows. The tests share one fixture and the people Ada and Ben, and rows stay from one test
 * to the next, so each test creates its own threads, works and circles. Setup mostly goes through
 * `insert`, directly on the database, while the behaviour under test goes through the client of a
 * person or of the visitor, who is nobody in particular. Hidden rows show up as shorter lists,
 * forbidden writes as error codes.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openRest, type Person, type RestFixture } from '../rest/fixture';

let rest: RestFixture;
let ada: Person;
let ben: Person;

beforeAll(async () => {
  rest = await openRest();
  [ada, ben] = [await rest.person('Ada'), await rest.person('Ben')];
});
afterAll(() => rest.close());

/**
 * Takes the text after "insert into" and adds "returning id", so it suits only tables with an `id`
 * column.
 */
const insert = async (sql: string, ...values: unknown[]) =>
  (await rest.db.one<{ id: string }>(`insert into ${sql} returning id`, values))!.id;

it('counts the comments of a thread and their likes', async () => {
  const thread = await insert("comment_threads (thread_type, thread_key) values ('song', 'one')");
  const write = (person: Person, body: string, parent: string | null = null) =>
    person.client
      .from('thread_comments')
      .insert({ thread_id: thread, author_id: person.profileId, body, parent_id: parent })
      .select('id, thread_id, author_id, parent_id, body, likes_count, created_at')
      .single();
  // Reads as the visitor, which also shows that the counts are public.
  const counts = async () =>
    (
      await rest.visitor
        .from('comment_threads')
        .select('comment_count, root_comment_count, last_commented_at')
        .match({ thread_type: 'song', thread_key: 'one' })
        .single()
    ).data;

  const root = await write(ada, 'first');
  const reply = await write(ben, 'second', root.data!.id);
  // The reply counts as a comment but not as a root comment, and it sets the time of the last one.
  expect(await counts()).toEqual({
    comment_count: 2,
    root_comment_count: 1,
    last_commented_at: reply.data!.created_at,
  });

  const like = { comment_id: root.data!.id, user_id: ben.profileId };
  const likes = async () =>
    (await rest.visitor.from('thread_comments').select('likes_count').eq('id', root.data!.id).single()).data!
      .likes_count;
  await ben.client.from('thread_comment_likes').insert(like);
  // The repeated like breaks a uniqueness rule, which is answered with 409, and must not raise the
  // count.
  expect((await ben.client.from('thread_comment_likes').insert(like)).status).toBe(409);
  expect(await likes()).toBe(1);
  // Ada tries to remove Ben's like. The unchanged count shows that it is still there.
  await ada.client.from('thread_comment_likes').delete().match(like);
  expect(await likes()).toBe(1);
  await ben.client.from('thread_comment_likes').delete().match(like);
  expect(await likes()).toBe(0);

  const forged = { thread_id: thread, author_id: ada.profileId, body: 'not mine' };
  expect((await ben.client.from('thread_comments').insert(forged)).error?.code).toBe('42501');
  // The author is now right, so the refusal can only concern the preset number of likes.
  const popular = { ...forged, author_id: ben.profileId, likes_count: 99 };
  expect((await ben.client.from('thread_comments').insert(popular)).error?.code).toBe('42501');
  const elsewhere = await insert("comment_threads (thread_type, thread_key) values ('song', 'two')");
  // Author, thread and parent are each valid, but the parent belongs to the other thread. The
  // foreign key error shows that a reply has to stay in the thread of its parent.
  const astray = { thread_id: elsewhere, author_id: ben.profileId, body: 'lost', parent_id: root.data!.id };
  expect((await ben.client.from('thread_comments').insert(astray)).error?.code).toBe('23503');
});

it('hides the thread of a work with the work', async () => {
  const work = await insert(
    "profile_works (owner_id, work_type, title, visibility) values ($1, 'image', 'Draft', 'private')",
    ada.profileId,
  );
  // The key of the thread is the id of the work, which ties their visibility together.
  const thread = await insert(
    "comment_threads (thread_type, thread_key, title) values ('profile_work', $1, 'Draft')",
    work,
  );
  const comment = { thread_id: thread, author_id: ada.profileId, body: 'to do' };
  // The owner's success shows that the row itself is acceptable, so Ben's refusal below is about
  // who he is.
  expect((await ada.client.from('thread_comments').insert(comment)).error).toBeNull();
  // Gives the number of visible threads and of visible comments. Both have to be 0 for others, as
  // the comments could otherwise leak past a hidden thread.
  const seenBy = async ({ client }: Pick<Person, 'client'>) => [
    (await client.from('comment_threads').select().eq('id', thread)).data?.length,
    (await client.from('thread_comments').select().eq('thread_id', thread)).data?.length,
  ];
  expect([await seenBy(ada), await seenBy(ben), await seenBy({ client: rest.visitor })]).toEqual([
    [1, 1],
    [0, 0],
    [0, 0],
  ]);
  const uninvited = { ...comment, author_id: ben.profileId };
  expect((await ben.client.from('thread_comments').insert(uninvited)).error?.code).toBe('42501');
});

it('hides private and circle posts from others, with everything that belongs to them', async () => {
  const circle = await insert("circles (creator_id, name) values ($1, 'Choir')", ada.profileId);
  await insert(
    "circle_members (circle_id, user_id, role) values ($1, $2, 'pathfinder')",
    circle,
    ada.profileId,
  );
  // `rest` is a text here and hides the fixture of that name. It holds columns and values around a
  // single `=`: "circle_id, circle_visibility=$3, 'circle_only'" adds two columns, with `$3` as
  // the first entry of `values`, since `$1` and `$2` are author and body.
  const post = (body: string, rest: string, ...values: unknown[]) =>
    insert(
      `user_posts (author_id, body, ${rest.split('=')[0]}) values ($1, $2, ${rest.split('=')[1]})`,
      ada.profileId,
      body,
      ...values,
    );
  const open = await post('open', "visibility='public'");
  const own = await post('own', "visibility='private'");
  const inner = await post('inner', "circle_id, circle_visibility=$3, 'circle_only'", circle);
  await post('shown', "circle_id, circle_visibility=$3, 'public'", circle);
  // The post "shown" gets no media, so the counts below are 3 for Ada and 1 for those who see only
  // the media of "open".
  for (const id of [open, own, inner]) await insert("post_media (post_id, public_url) values ($1, 'x')", id);

  const seenBy = async (client: Person['client']) => {
    const posts = await client
      .from('user_posts')
      .select('body, circle:circles(name), media:post_media(id)')
      .order('body');
    // Media are also read on their own, because hiding a post must hide them without a join to it.
    const media = await client.from('post_media').select('id');
    return [posts.data?.map(({ body }) => body), media.data?.length];
  };
  expect(await seenBy(ada.client)).toEqual([['inner', 'open', 'own', 'shown'], 3]);
  expect(await seenBy(ben.client)).toEqual([['open', 'shown'], 1]);
  expect(await seenBy(rest.visitor)).toEqual([['open', 'shown'], 1]);

  expect((await ben.client.rpc('ensure_circle_chat_thread', { p_circle_id: circle })).error?.code).toBe(
    '42501',
  );
  expect((await ben.client.rpc('dissolve_circle', { p_circle_id: circle })).error?.code).toBe('42501');
  // Membership opens "inner" and its media, while "own" stays with its author.
  await insert('circle_members (circle_id, user_id) values ($1, $2)', circle, ben.profileId);
  expect(await seenBy(ben.client)).toEqual([['inner', 'open', 'shown'], 2]);

  const chat = await ben.client.rpc('ensure_circle_chat_thread', { p_circle_id: circle });
  // Whichever member asks, the circle has one chat.
  expect((await ada.client.rpc('ensure_circle_chat_thread', { p_circle_id: circle })).data).toBe(chat.data);
  const message = { p_thread_id: chat.data, p_message_type: 'text', p_body: 'hi' };
  // Two messages in a row without an answer: the limit between strangers in direct threads does
  // not hold in a circle's chat.
  await ben.client.rpc('send_direct_message', message);
  expect((await ben.client.rpc('send_direct_message', message)).error).toBeNull();

  await ada.client.rpc('toggle_circle_featured', { p_post_id: inner, p_featured: true });
  const { data } = await rest.visitor
    .from('circles')
    .select('member_count, post_count, featured_count')
    .single();
  // The members are Ada and Ben, the posts "inner" and "shown". The visitor's count includes
  // "inner", which they cannot read. The query has no filter and needs exactly one visible circle,
  // so it would fail if an earlier test left another.
  expect(data).toEqual({ member_count: 2, post_count: 2, featured_count: 1 });

  // Leaving takes away the messages too, even those that Ben wrote himself.
  await rest.db.query('delete from circle_members where user_id = $1', [ben.profileId]);
  expect((await ben.client.from('chat_messages').select()).data).toEqual([]);
  expect((await ada.client.rpc('dissolve_circle', { p_circle_id: circle })).error).toBeNull();
  // With the circle dissolved, its public post "shown" is gone as well.
  expect(await seenBy(ben.client)).toEqual([['open'], 1]);
});

it('shows outsiders a private circle by its link only, not in lists or on its posts', async () => {
  const circle = await insert(
    "circles (creator_id, name, visibility, announcement) values ($1, 'Cellar', 'private', 'Bring cheese')",
    ada.profileId,
  );
  await insert('circle_members (circle_id, user_id) values ($1, $2)', circle, ada.profileId);
  // The post is public although its circle is private, so it may be seen but must not give the
  // circle away.
  await insert(
    "user_posts (author_id, circle_id, circle_visibility, body) values ($1, $2, 'public', 'from below')",
    ada.profileId,
    circle,
  );
  // The answers keep the order of `reads`, so the expected lists match by position. The second
  // read names an id only to exclude it, which must not count as knowing the link. The seventh
  // guesses the announcement, and the ninth filters on the circle of a visible post.
  const seenBy = async (client: Person['client']) => {
    const reads = [
      client.from('circles').select('name').eq('name', 'Cellar'),
      client
        .from('circles')
        .select('name, circle_members(id)')
        .neq('id', crypto.randomUUID())
        .eq('name', 'Cellar'),
      client.from('circle_members').select('id').eq('user_id', ada.profileId),
      client.from('post_categories').select('circles(name)').not('circles', 'is', null),
      client.from('circles').select('name').eq('id', circle),
      client.from('circle_members').select('id').eq('circle_id', circle),
      client.from('circles').select('name').match({ id: circle, announcement: 'Bring cheese' }),
      client.from('user_posts').select('circles!inner(name)').eq('body', 'from below'),
      client.from('user_posts').select('circle_id').not('circle_id', 'is', null).eq('body', 'from below'),
      client.from('user_posts').select('id').eq('body', 'from below'),
    ];
    // An empty list is 2 characters long and null is 4, so only a longer text means that rows came
    // back. A failed read has null data and counts as false.
    return (await Promise.all(reads)).map(({ data }) => JSON.stringify(data).length > 4);
  };
  // Only two reads succeed: the circle by its id, and the public post without any sign of its
  // circle.
  expect(await seenBy(rest.visitor)).toEqual([
    false,
    false,
    false,
    false,
    true,
    false,
    false,
    false,
    false,
    true,
  ]);
  // The fourth read yields nothing for Ada either; the other nine show that the rows exist and
  // that the queries can find them.
  expect(await seenBy(ada.client)).toEqual([true, true, true, false, true, true, true, true, true, true]);
});
