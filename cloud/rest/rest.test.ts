/*
 * Tests the routes from the outside, mostly through the published client and with plain requests
 * where the exact text of a query, header or body matters. The tests share one database and two
 * signed-in people, created once before all of them, and what a test writes stays for the later
 * ones. Reading comes first, on known rows; then come writes, requests meant to overload the
 * server, and access rights. Expected codes starting with PGRST belong to the REST interface,
 * while codes such as 42703 are PostgreSQL's own.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { openRest, type Person, type RestFixture } from './fixture';

let rest: RestFixture;
let ada: Person;
let ben: Person;

// The tables have to exist before the first request, since that is when the routes read their
// catalogue.
beforeAll(async () => {
  rest = await openRest();
  await rest.db.query(`
    create table shelves (id int primary key, name text not null unique);
  `);
  // Two foreign keys lead from books to shelves, so a request that embeds one in the other has to
  // say which key it means.
  await rest.db.query(`
    create table books (
      id int primary key, title text not null, pages int, tags text[] not null default '{}', facts jsonb,
      shelf_id int references shelves, lent_to int constraint books_lent_to_fkey references shelves
    )`);
  // Visitors may only read these two tables; signed-in people may also write.
  await rest.db.query('grant select on books, shelves to anon, authenticated');
  await rest.db.query('grant insert, update, delete on books, shelves to authenticated');
  // The first name contains a comma and quotes to test how embedded values are written. No book
  // refers to the third shelf, so it shows what an embed without matches looks like.
  await rest.db.query(`insert into shelves values (1, 'Sea, and "sky"'), (2, 'Earth'), (3, 'Empty')`);
  // The brackets in the third title need quoting inside a list. The fourth book has no pages,
  // facts or shelf, which shows how null behaves in comparisons, orders and embeds.
  await rest.db.query(`insert into books values
    (1, 'Tides', 120, '{blue,wet}', '{"year": 1990}', 1, null),
    (2, 'Clouds', 80, '{blue}', '{"year": 2001}', 1, 2),
    (3, 'Roots (and stems)', 300, '{green}', null, 2, null),
    (4, 'Nothing', null, '{}', null, null, null)`);
  ada = await rest.person('Ada');
  ben = await rest.person('Ben');
});
afterAll(() => rest.close());

describe('reading', () => {
  // Gives the ids of the rows, or the status and error code if the request fails, so that one
  // table of cases can cover both outcomes.
  const ids = async (query: string) => {
    const response = await rest.request(`books?select=id&order=id&${query}`);
    const body = await response.json();
    return response.ok ? body.map((row: { id: number }) => row.id) : [response.status, body.code];
  };

  // Book 4 has null pages and therefore fits no comparison of pages, but its empty tags are
  // contained in any list. In the nested "and" case, book 2 passes because its id isn't above 2,
  // book 3 fails because both inner conditions hold, and book 4 passes because its pages are null.
  it.each([
    ['title=eq.Tides', [1]],
    ['title=neq.Tides', [2, 3, 4]],
    ['pages=gt.80&pages=lte.300', [1, 3]],
    ['pages=gte.80&pages=lt.300', [1, 2]],
    ['title=like.*s', [1, 2]],
    ['title=ilike.*CLOUD*', [2]],
    ['pages=is.null', [4]],
    ['pages=not.is.null', [1, 2, 3]],
    ['id=in.(1,3)', [1, 3]],
    ['id=in.()', []],
    ['title=in.("Roots (and stems)","Tides")', [1, 3]],
    ['title=not.in.(Tides,Clouds)', [3, 4]],
    ['tags=cs.{blue}', [1, 2]],
    ['tags=cd.{blue,green}', [2, 3, 4]],
    ['tags=ov.{wet,green}', [1, 3]],
    ['facts=cs.{"year":2001}', [2]],
    ['or=(id.eq.1,and(pages.gt.200,title.like.Roots*))', [1, 3]],
    ['or=(title.eq."Roots (and stems)",tags.cs.{wet,blue})', [1, 3]],
    ['not.or=(id.eq.1,pages.is.null)', [2, 3]],
    ['and=(id.gt.1,not.and(id.gt.2,pages.not.is.null))', [2, 4]],
    ['limit=2&offset=1', [2, 3]],
    // No part of a request is interpreted as SQL.
    ["title=eq.' or true --", []],
    ['title"; drop table books; --=eq.1', [400, '42703']],
    ['pages=eq.many', [400, '22P02']],
    ['pages=near.80', [400, 'PGRST100']],
    ['pages=is.80', [400, 'PGRST100']],
    ['or=(id.eq.1', [400, 'PGRST100']],
    ['limit=1;drop', [400, 'PGRST100']],
    ['shelf.name=eq.Sea', [400, 'PGRST100']],
  ])('%s', async (query, expected) => {
    // Only spaces and # are encoded here, as # would cut off the rest of the query. The other
    // characters are left as the case spells them.
    expect(await ids(query.replaceAll(' ', '%20').replaceAll('#', '%23'))).toEqual(expected);
  });

  // The pages are 120, 80, 300 and null. PostgreSQL sorts null as the largest value, so it comes
  // first in a descending order unless the request says otherwise.
  it.each([
    ['pages.desc', [4, 3, 1, 2]],
    ['pages.desc.nullslast', [3, 1, 2, 4]],
    ['pages.asc.nullsfirst,id', [4, 2, 1, 3]],
  ])('orders by %s', async (order, expected) => {
    const rows = await (await rest.request(`books?select=id&order=${order}`)).json();
    expect(rows.map((row: { id: number }) => row.id)).toEqual(expected);
  });

  // From a book, a key leads to one shelf, so the embed is an object or null. From a shelf, the
  // same key leads to many books, so it is a list, which may be empty.
  it('embeds tables in both directions of a foreign key, with aliases', async () => {
    // Both embeds read the same table. One hint is a column and the other a constraint, and the
    // aliases keep the two results apart.
    const { data } = await rest.visitor
      .from('books')
      .select('name:title, shelf:shelves!shelf_id(name), lent:shelves!books_lent_to_fkey(id)')
      .lte('id', 3)
      .order('id');
    expect(data).toEqual([
      { name: 'Tides', shelf: { name: 'Sea, and "sky"' }, lent: null },
      { name: 'Clouds', shelf: { name: 'Sea, and "sky"' }, lent: { id: 2 } },
      { name: 'Roots (and stems)', shelf: { name: 'Earth' }, lent: null },
    ]);

    // Order and limit apply to the books of each shelf, not to all books together. Shelf 1 holds
    // Tides with 120 pages and Clouds with 80, so its first book is Clouds.
    const shelves = await rest.visitor
      .from('shelves')
      .select('id, books!shelf_id(*)')
      .order('id')
      .order('pages', { referencedTable: 'books' })
      .limit(1, { referencedTable: 'books' });
    expect(shelves.data?.map((shelf) => shelf.books.map((book) => book.title))).toEqual([
      ['Clouds'],
      ['Roots (and stems)'],
      [],
    ]);
  });

  // Over 100 pages, shelf 1 keeps only book 1 and shelf 2 keeps book 3. Shelf 3 has no match and
  // disappears, so the count is 2 and not 3.
  it('excludes rows without a match for an inner embed, also from the count', async () => {
    const { data, count } = await rest.visitor
      .from('shelves')
      .select('id, books!shelf_id!inner(id)', { count: 'exact' })
      .gt('books.pages', 100);
    expect(data).toEqual([
      { id: 1, books: [{ id: 1 }] },
      { id: 2, books: [{ id: 3 }] },
    ]);
    expect(count).toBe(2);
  });

  it('asks for a hint when two keys lead to the embedded table', async () => {
    // No hint is given, and both shelf_id and lent_to would fit.
    const { error, status } = await rest.visitor.from('books').select('shelves(id)');
    expect([status, error?.code]).toEqual([300, 'PGRST201']);
  });

  it('counts all rows beside a range of them', async () => {
    // Both ends of the range are included, so 1 to 2 means the second and third of four rows. That
    // is a part of the total, hence 206.
    const part = await rest.visitor.from('books').select('id', { count: 'exact' }).order('id').range(1, 2);
    expect(part).toMatchObject({ status: 206, count: 4, data: [{ id: 2 }, { id: 3 }] });

    // A HEAD request has no body, so the count can only come from the Content-Range header. Both
    // books of shelf 1 match and none is left out, hence 200.
    const head = await rest.visitor
      .from('books')
      .select('*', { count: 'exact', head: true })
      .eq('shelf_id', 1);
    expect(head).toMatchObject({ status: 200, count: 2, data: null });

    // Sends the range as a header, which the server turns into offset 0 and limit 2.
    const byHeader = await rest.request('books?select=id&order=id', {
      headers: { Range: '0-1', Prefer: 'count=exact' },
    });
    expect([byHeader.status, byHeader.headers.get('Content-Range')]).toEqual([206, '0-1/4']);
  });

  // Asking for a single object turns both zero and several rows into an error with the same code.
  it('returns one object, or an error if there is none or more than one', async () => {
    const one = await rest.visitor.from('books').select('title').eq('id', 1).single();
    expect(one.data).toEqual({ title: 'Tides' });
    const none = await rest.visitor.from('books').select().eq('id', 9).single();
    expect([none.status, none.error?.code]).toEqual([406, 'PGRST116']);
    // Without a condition, all four books match.
    const many = await rest.visitor.from('books').select().single();
    expect([many.status, many.error?.code]).toEqual([406, 'PGRST116']);
    // For maybeSingle, no row is a valid answer and not an error.
    expect(await rest.visitor.from('books').select().eq('id', 9).maybeSingle()).toMatchObject({
      data: null,
      error: null,
    });
  });

  it('reports unknown tables, procedures and columns', async () => {
    // The database has both pg_class and a function version(), but requests reach only what the
    // catalogue lists.
    const table = await rest.visitor.from('pg_class').select();
    expect([table.status, table.error?.code]).toEqual([404, 'PGRST205']);
    const procedure = await rest.visitor.rpc('version');
    expect([procedure.status, procedure.error?.code]).toEqual([404, 'PGRST202']);
    // The parser accepts any column name, so this error is PostgreSQL's code for an undefined
    // column.
    const column = await rest.visitor.from('books').select('secret');
    expect([column.status, column.error?.code]).toEqual([400, '42703']);
  });
});

describe('writing', () => {
  it('inserts, changes and deletes rows, and returns them when asked', async () => {
    const { client } = ada;
    // The second row leaves out facts, which become null. Tags are a PostgreSQL array and facts
    // are JSON, so the two lists in the first row have to be stored in different ways.
    const made = await client
      .from('books')
      .insert([
        { id: 10, title: 'One', tags: ['a', 'b'], facts: { deep: [1, null] } },
        { id: 11, title: 'Two', tags: [] },
      ])
      .select('id, tags, facts')
      .order('id');
    expect(made).toMatchObject({
      status: 201,
      data: [
        { id: 10, tags: ['a', 'b'], facts: { deep: [1, null] } },
        { id: 11, tags: [], facts: null },
      ],
    });

    const changed = await client
      .from('books')
      .update({ title: 'Three' })
      .eq('title', 'One')
      .select('id, title')
      .single();
    expect(changed.data).toEqual({ id: 10, title: 'Three' });
    // A change that matches no row succeeds, and without a request for the rows the answer is 204.
    expect(await client.from('books').update({ title: 'Four' }).eq('id', 99)).toMatchObject({
      status: 204,
      error: null,
    });

    // Also leaves the table with its four initial books again.
    const removed = await client.from('books').delete().in('id', [10, 11]).select('id');
    expect(removed.data).toHaveLength(2);
  });

  it('refuses duplicates, or merges or skips them when told to', async () => {
    const { client } = ada;
    // The id is new, but the name belongs to shelf 2, which violates the unique constraint.
    const again = await client.from('shelves').insert({ id: 4, name: 'Earth' });
    expect([again.status, again.error?.code]).toEqual([409, '23505']);

    // Without a named column, the primary key decides what a duplicate is, so shelf 3 is renamed.
    const merged = await client.from('shelves').upsert({ id: 3, name: 'Filled' }).select().single();
    expect(merged.data).toEqual({ id: 3, name: 'Filled' });
    // Depends on the step before: the name "Filled" now belongs to shelf 3, so this row is changed
    // to id 5 instead of a new one being added. No book refers to shelf 3, so its key can change.
    const byName = await client
      .from('shelves')
      .upsert({ id: 5, name: 'Filled' }, { onConflict: 'name' })
      .select();
    expect(byName.data).toEqual([{ id: 5, name: 'Filled' }]);
    // Id 1 exists, so nothing is written, and a skipped row isn't returned either.
    const skipped = await client
      .from('shelves')
      .upsert({ id: 1, name: 'Other' }, { ignoreDuplicates: true })
      .select();
    expect(skipped.data).toEqual([]);
  });

  it('rolls back a write whose response is refused', async () => {
    // The change matches several books, so the request for a single object fails after the update
    // has run.
    const { error } = await ada.client.from('books').update({ pages: 1 }).gt('id', 0).select().single();
    expect(error?.code).toBe('PGRST116');
    // No book had one page before, so a count of 0 shows that the update was undone.
    const { count } = await ada.client
      .from('books')
      .select('*', { count: 'exact', head: true })
      .eq('pages', 1);
    expect(count).toBe(0);
  });

  // The unknown column is reported with a code of the REST interface, although its name contains
  // SQL. The other two codes are PostgreSQL's, for a null in a required column and for a foreign
  // key without a target.
  it.each([
    ['an unknown column', { id: 20, title: 'x', 'id") values (1); --': 1 }, 'PGRST204'],
    ['a missing value', { id: 20 }, '23502'],
    ['a row that points nowhere', { id: 20, title: 'x', shelf_id: 77 }, '23503'],
  ])('refuses %s', async (_name, row, code) => {
    expect((await ada.client.from('books').insert(row)).error?.code).toBe(code);
  });

  it('refuses a body that contains no row', async () => {
    // Broken JSON, JSON that is neither object nor list, and a list whose member isn't an object.
    // These are sent as plain requests because the client would serialize a value itself.
    for (const body of ['{', '5', '[1]']) {
      const response = await rest.request('books', { method: 'POST', body }, ada);
      expect([response.status, (await response.json()).code]).toEqual([400, 'PGRST102']);
    }
  });
});

describe('a request that could stop the database for everybody', () => {
  // 8000 nested lists are only 16000 characters, so a limit on size alone wouldn't catch this.
  const deep = '['.repeat(8000) + ']'.repeat(8000);

  // The nested conditions and the three levels of embeds exceed the limits of the parsers. Books
  // within shelves within books is only two levels deep and passes that limit, yet has to be
  // refused too. The deep value isn't split as a list, so the bracket limit doesn't apply to it.
  it.each([
    ['a name that would end the statement', 'books?select=a%00b:id', undefined],
    ['a deep condition', `books?and=${'(and'.repeat(1500)}(id.is.null${')'.repeat(1501)}`, undefined],
    ['a deep value to compare with', `books?facts=cs.${deep}`, undefined],
    ['a table embedded in itself', 'books?select=shelves!shelf_id(books!shelf_id(id))', undefined],
    [
      'three levels of embedded tables',
      'post_likes?select=user_posts(circles(circle_members(*)))',
      undefined,
    ],
    ['a deep body', 'books', `{"id": 30, "title": "x", "facts": ${deep}}`],
  ])('refuses %s', async (_name, path, body) => {
    const refused = await rest.request(path, { method: body ? 'POST' : 'GET', body }, ada);
    // The PGRST prefix tells a refusal by the REST interface from a PostgreSQL error code.
    expect([refused.status, (await refused.json()).code]).toEqual([400, expect.stringMatching(/^PGRST/)]);
    // An ordinary read must still work after each refusal.
    expect((await rest.visitor.from('books').select('id').eq('id', 1)).data).toHaveLength(1);
  });

  it('does not block others while a slow body arrives', async () => {
    // The stream sends the start of an object and is never closed, so its request can't finish.
    const body = new ReadableStream({
      start: (stream) => stream.enqueue(new TextEncoder().encode('{"id":')),
    });
    // Not awaited, because that would wait forever. The fetch standard requires "duplex" for a
    // streamed body, and the cast is there because the type may not know it.
    void rest.request('books', { method: 'POST', body, duplex: 'half' } as RequestInit, ada);
    // Succeeds only if the unfinished request isn't holding the database, which is why bodies are
    // read before the transaction begins.
    expect((await rest.visitor.from('books').select('id').eq('id', 1)).data).toHaveLength(1);
  });
});

describe('access rights', () => {
  it('shows a profile in full to its owner, and its public side to everybody', async () => {
    const birth = { birth_year: 1990, birth_month: 3, birth_day: 21, phone_number: '+1 555' };
    expect((await ada.client.from('user_profiles').update(birth).eq('auth_id', ada.authUid)).status).toBe(
      204,
    );
    // The query has no condition and Ben has a profile too, so a list of exactly one row shows
    // that Ada sees only her own.
    expect((await ada.client.from('user_profiles').select()).data).toMatchObject([birth]);
    // Rows that the caller may not see are left out without an error, as if they didn't exist.
    expect((await ben.client.from('user_profiles').select().eq('id', ada.profileId)).data).toEqual([]);

    // The public relation shows the month and day of birth under other names, but neither the year
    // nor the phone number.
    const { data } = await rest.visitor.from('public_profiles').select().eq('id', ada.profileId).single();
    expect(data).toMatchObject({ display_name: 'Ada', zodiac_month: 3, zodiac_day: 21 });
    expect(Object.keys(data)).not.toEqual(expect.arrayContaining(['phone_number']));
    expect(data).not.toHaveProperty('birth_year');
  });

  it('lets nobody change or take over rows of others', async () => {
    // The owner of a note is given by profile id, not by account id.
    const note = { user_id: ada.profileId, body: 'mine', content_hash: 'h', char_count: 4 };
    const { data } = await ada.client.from('vault_text_notes').insert(note).select().single();

    expect((await ben.client.from('vault_text_notes').select()).data).toEqual([]);
    // Neither this change nor the deletion is expected to report an error, since Ben's conditions
    // match no row that he can see. The proof is that Ada still reads her note unchanged.
    await ben.client.from('vault_text_notes').update({ body: 'yours' }).eq('id', data.id);
    await ben.client.from('vault_text_notes').delete().eq('id', data.id);
    expect((await ada.client.from('vault_text_notes').select('body')).data).toEqual([{ body: 'mine' }]);

    // Ben may add notes, but this one names Ada as its owner. The new hash keeps it from being a
    // copy of the note that is already stored.
    const forged = await ben.client.from('vault_text_notes').insert({ ...note, content_hash: 'other' });
    expect([forged.status, forged.error?.code]).toEqual([403, '42501']);
    // The same refusal has status 401 for a visitor and 403 for somebody who is signed in.
    const unsigned = await rest.visitor.from('vault_text_notes').insert(note);
    expect([unsigned.status, unsigned.error?.code]).toEqual([401, '42501']);
    // Even in their own profile, people can't change which account it belongs to or when it was
    // created.
    for (const change of [{ auth_id: ada.authUid }, { created_at: '2030-01-01' }]) {
      const { error } = await ben.client.from('user_profiles').update(change).eq('auth_id', ben.authUid);
      expect(error?.code).toBe('42501');
    }
  });
});
