/*
 * Checks over real requests and SQL that one account's private data stays out of reach of visitors
 * and other accounts, through the own API, the REST tables, the stored procedures and the storage
 * buckets. The rule modules hold the expected access, and each suite first compares their names
 * with the routes or database objects that exist, so nothing goes without a rule. All tests share
 * one set of services and its database, while each test gets new accounts and new belongings for
 * the owner. Outcomes are judged mainly by whether a reply contains `SECRET` and whether stored
 * rows differ from a snapshot taken before the requests.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { BUCKETS, procedureRules, TABLES } from './access/backendRules';
import { type Belongings, createBelongings, SECRET } from './access/belongings';
import { type Attempt, OPEN_WITH_IDS, routeRules } from './access/routeRules';
import { LOCAL_ANON_KEY } from './auth/anonKey';
import type { TestAccount } from './controls/client';
import { openServices, type Services } from './services';

/**
 * As a null caller, it makes `send` leave out the `authorization` header and makes the privilege
 * queries ask about `anon` instead of `authenticated`.
 */
const VISITOR = null;
/**
 * Postgres raises this code both for a missing grant and for a new row that a row policy rejects.
 */
const INSUFFICIENT_PRIVILEGE = '42501';

/**
 * Opened once for the whole run. Nothing here clears the rows between tests, so tests compare with
 * a snapshot instead of expecting exact contents.
 */
let services: Services;
let owner: TestAccount;
let stranger: TestAccount;
let own: Belongings;

/**
 * Sends one request and reduces the reply to status and text, so that two replies to the same
 * request can be compared with `toEqual`. Without a body, any method but GET sends `{}`.
 */
async function send(
  caller: TestAccount | null,
  method: string,
  path: string,
  body?: object,
  type = 'application/json',
) {
  // A GET request must not have a body, so one given for it is dropped. For `URLSearchParams` the
  // content type is left out, because the request then sets the form type itself. `x-upsert` asks
  // the storage to overwrite, so an upload to an existing name isn't refused just because the name
  // is taken.
  const reply = await services.routes.request(path, {
    method,
    body: method === 'GET' ? undefined : body instanceof URLSearchParams ? body : JSON.stringify(body ?? {}),
    headers: {
      host: 'app.localhost',
      apikey: LOCAL_ANON_KEY,
      'x-upsert': 'true',
      ...(!(body instanceof URLSearchParams) && { 'content-type': type }),
      ...(caller && { authorization: `Bearer ${caller.session.access_token}` }),
    },
  });
  // Reading the text of an open stream would wait for its end, so a successful one is cancelled
  // and only its status counts. A refused stream call is read like any other reply.
  if (!path.endsWith('/stream') || !reply.ok) return { status: reply.status, text: await reply.text() };
  await reply.body!.cancel();
  return { status: reply.status, text: '' };
}

const create = async (caller: TestAccount | null, path: string, body?: object) =>
  JSON.parse((await send(caller, 'POST', path, body)).text);

/**
 * Each query must call its result column `name`; this is why the queries below all select
 * something `as name`.
 */
const names = async (sql: string, ...params: unknown[]) =>
  (await services.db.query<{ name: string }>(sql, params)).map(({ name }) => name);

/**
 * Takes a snapshot of all stored rows. The returned function reports the rows that were changed or deleted
 * since, and the new ones.
 */
async function watchRows() {
  // Only tables listed in `TABLES` are watched, besides the stored objects. A table without a rule
  // would escape, which is one more reason for the test that demands a rule for each.
  const tables = [...Object.values(TABLES).flat(), 'storage.objects'];
  // Each row becomes its table's name plus a hash of its whole content. An update therefore shows
  // up twice: the old hash as lost and the new one as added. A plain insert shows up as added
  // only.
  const sql = tables.map((table) => `select '${table} ' || md5(stored::text) as name from ${table} stored`);
  // One statement reads all tables, so the snapshot shows them at a single moment.
  const read = async () => new Set(await names(sql.join(' union all ')));
  // Read at once, not when the returned function is called: await `watchRows` before sending the
  // requests to be checked.
  const before = await read();
  return async () => {
    const after = await read();
    return {
      lost: [...before].filter((row) => !after.has(row)),
      added: [...after].filter((row) => !before.has(row)),
    };
  };
}

const NO_CHANGES = { lost: [], added: [] };

beforeAll(async () => {
  services = await openServices({ controls: true });
});
afterAll(() => services.close());

// New accounts for each test are needed because tests also act as the owner and delete belongings.
// The third account is the friend, who is known to the tests only through the ids in `own`.
beforeEach(async () => {
  const createAccount = () => create(VISITOR, '/cloud-controls/accounts');
  [owner, stranger] = [await createAccount(), await createAccount()];
  own = await createBelongings(services.db, owner, await createAccount());
});

describe('the own API', () => {
  // Entries for `ALL` methods answer whatever the method is, so they are no single calls and need
  // no rule.
  const routes = () =>
    services.routes.routes.filter(({ method, path }) => method !== 'ALL' && path.startsWith('/api/'));
  // Turns a path such as `/x/:id{[0-9]+}` into `/x/:id`, the form that the keys of the rules have.
  const withoutPatterns = (path: string) => path.replace(/\{[^/]+\}/g, '');

  // Sends a rule's request, where `call` is the rule's key: a method, a space and a path with
  // named parameters.
  function attempt(caller: TestAccount | null, call: string, { params = [], query, json, form }: Attempt) {
    const [method, pattern] = call.split(' ') as [string, string];
    // Copied because `shift` empties the array, while the same attempt is sent again by the owner
    // and may be shared by several calls.
    const values = [...params];
    // Parameters without a value get the owner's profile id. So a call that has no attempts, such
    // as the one that lists a user's works, still asks about the owner.
    const path = pattern.replace(/:\w+/g, () => values.shift() ?? own.profile);
    const search = query ? `?${new URLSearchParams(query)}` : '';
    return send(caller, method, path + search, form ? new URLSearchParams(form) : json);
  }

  // Creates a playlist of the stranger, since one rule combines it with the owner's song. This
  // adds rows, so call it before `watchRows`, or the snapshot reports the new playlist.
  async function rules() {
    const { playlist } = await create(stranger, '/api/role/playlist/create', { name: 'Loot' });
    // Rules given as a word yield no attempts; a single attempt and a list of them both end up as
    // a flat list.
    return Object.entries(routeRules(own, playlist.id)).map(([call, rule]) => ({
      call,
      needsSession: rule !== 'everybody' && !OPEN_WITH_IDS.includes(call),
      attempts: typeof rule === 'string' ? [] : [rule].flat(),
    }));
  }

  it('has a rule for each call', async () => {
    const calls = routes().map(({ method, path }) => `${method} ${withoutPatterns(path)}`);
    // Fails in both directions: for a route that has no rule and for a rule whose route is gone.
    expect((await rules()).map(({ call }) => call).sort()).toEqual(calls.sort());
  });

  it('lets no route shadow another one', () => {
    for (const { method, path } of routes()) {
      // Fills in ":id", ":id{<pattern>}" and ":source{one|other}", which gets its first option.
      const address = path.replace(/:\w+(?:\{(\w+)\|[^/]+\}|\{[^/]+\})?/g, (_, word) => word ?? own.profile);
      // If `/x/:id` were registered before `/x/list`, the address `/x/list` would match both, and
      // the first path found would be `/x/:id`. Wildcard paths are skipped because they may match
      // ahead of the route itself.
      const [matches] = services.routes.router.match(method, address);
      const found = matches.map(([[, route]]) => route.path).find((match) => !match.endsWith('*'));
      expect(found, `${method} ${path}`).toBe(path);
    }
  });

  it('lets visitors make only the public calls', async () => {
    const calls = await rules();
    const changes = await watchRows();
    for (const { call, needsSession, attempts } of calls) {
      // One attempt is enough here, as the reply must be 401 whatever the ids are. Public calls
      // may still fail with another status, for example for their empty body.
      const { status, text } = await attempt(VISITOR, call, attempts[0] ?? {});
      expect.soft(status === 401, call).toBe(needsSession);
      expect.soft(text, call).not.toContain(SECRET);
    }
    expect(await changes()).toEqual(NO_CHANGES);
  });

  it('lists no private data of other accounts', async () => {
    for (const { call, attempts } of await rules()) {
      // Calls with attempts are left to the next test, and writes reveal nothing by listing.
      if (attempts.length > 0 || !call.startsWith('GET')) continue;
      expect.soft((await attempt(stranger, call, {})).text, call).not.toContain(SECRET);
    }
  });

  it('ignores or refuses the ids of other accounts', async () => {
    // One entry per attempt, so a call with three attempts is tried three times.
    const attempts = (await rules()).flatMap(({ call, attempts }) =>
      attempts.map((request) => ({ call, request })),
    );
    const refused = attempts.filter(({ request }) => !request.ignored);
    const ignored = attempts.filter(({ request }) => request.ignored);
    // Keyed by the entry object itself, since one call can have several attempts. Filtering and
    // sorting keep the same objects, so the owner's pass finds the stranger's reply to each.
    const replies = new Map<object, Awaited<ReturnType<typeof send>>>();

    async function tryAsStranger(some: typeof attempts, statuses: number[]) {
      const changes = await watchRows();
      for (const entry of some) {
        const reply = await attempt(stranger, entry.call, entry.request);
        // Reads the wrong way round so that the allowed statuses form the list that is searched;
        // the message shows the reply that didn't fit.
        expect.soft(statuses, `${entry.call}: ${reply.text}`).toContain(reply.status);
        expect.soft(reply.text, entry.call).not.toContain(SECRET);
        replies.set(entry, reply);
      }
      return changes();
    }
    expect(await tryAsStranger(refused, [403, 404])).toEqual(NO_CHANGES);
    // An ignored request may store something for the stranger, so added rows are fine. Lost rows
    // would mean that an existing one was changed or deleted.
    expect((await tryAsStranger(ignored, [200])).lost).toEqual([]);

    // The owner gets other replies to the same requests, so these weren't refused for being malformed.
    // Deletions come last.
    const isRemoval = ({ call }: { call: string }) => Number(call.startsWith('DELETE'));
    // The sort is stable: deletions move to the end, and otherwise the order of the rules stays.
    // So a song is taken out of the playlist before the playlist itself is deleted.
    for (const entry of attempts.toSorted((a, b) => isRemoval(a) - isRemoval(b))) {
      if (entry.call.endsWith('/audio')) continue;
      const changes = entry.request.ignored ? await watchRows() : null;
      const reply = await attempt(owner, entry.call, entry.request);
      // A refused attempt has no snapshot, so the owner's reply must differ from the stranger's.
      // An ignored one may answer both alike; then a row that the owner's request changed or
      // deleted is proof enough.
      if (!(await changes?.())?.lost.length) expect.soft(reply, entry.call).not.toEqual(replies.get(entry));
    }
  });
});

describe('the tables', () => {
  const read = (caller: TestAccount | null, table: string) =>
    send(caller, 'GET', `/rest/v1/${table}?select=*`);

  it('each have a rule', async () => {
    // This view of the catalog lists views as well as tables, so `public_profiles` needs a rule,
    // too.
    const tables = await names(
      "select table_name as name from information_schema.tables where table_schema = 'public'",
    );
    expect(Object.values(TABLES).flat().sort()).toEqual(tables.sort());
  });

  it('are closed to apps if only the own API uses them', async () => {
    // Closed means row security without any policy, and no right to read, insert or update even
    // one column. Deletion can't be asked for by column, but without a policy no row can be
    // deleted either.
    const closed = await names(`
      select relname as name from pg_class
      where relnamespace = 'public'::regnamespace and relrowsecurity
        and not has_any_column_privilege('authenticated', oid, 'select, insert, update')
        and not exists (select from pg_policy where polrelid = pg_class.oid)`);
    // The expected list isn't sorted here, so `TABLES.nobody` must stay in alphabetical order.
    expect(closed.sort()).toEqual(TABLES.nobody);
  });

  it('grant apps no right that passes by the row policies, and new ones grant none at all', async () => {
    // Expands the access lists into one line per right, for example `circles: SELECT`. The grantee
    // `-` is how Postgres writes PUBLIC. Default privileges, which apply to tables created later,
    // join in as `new ones` with row security false, so any of them is reported.
    const rights = `
      with rights as (
        select relname, relkind, relrowsecurity, relacl as acl from pg_class
          where relnamespace = 'public'::regnamespace
        union all select 'new ones', defaclobjtype, false, defaclacl from pg_default_acl
      )
      select distinct relname || ': ' || privilege_type as name from rights, aclexplode(acl)
      where grantee::regrole::text in ('-', 'anon', 'authenticated')`;
    // Row policies govern these four rights only; others, such as TRUNCATE, would bypass them.
    // Views have no row security of their own, so they may grant nothing but reading.
    const governed = `
      relrowsecurity and privilege_type = any ('{SELECT,INSERT,UPDATE,DELETE}')
      or relkind = 'v' and privilege_type = 'SELECT'`;
    expect(await names(`${rights} and not (${governed})`)).toEqual([]);
    // Proves that the query finds grants at all; otherwise a mistake in it could make the empty
    // list above pass.
    expect(await names(rights)).toContain('public_profiles: SELECT');
  });

  it('show private rows only to their owner', async () => {
    for (const table of TABLES.owner) {
      const rowsOf = async (caller: TestAccount | null) => JSON.parse((await read(caller, table)).text);
      // Without this check, a table that is empty for everybody would pass the checks below.
      expect.soft(await rowsOf(owner), table).not.toEqual([]);
      expect.soft(await rowsOf(VISITOR), table).toEqual([]);
      expect
        .soft(await rowsOf(stranger), table)
        .toMatchObject(table === 'user_profiles' ? [{ id: stranger.profileId }] : []);
    }
  });

  it('show who liked or collected a post only to accounts that can see the post', async () => {
    for (const table of TABLES.accounts) {
      const markersOf = async (caller: TestAccount | null) =>
        JSON.parse((await read(caller, table)).text).map((row: { user_id: string }) => row.user_id);
      expect.soft(await markersOf(VISITOR), table).toEqual([]);
      expect.soft(await markersOf(owner), table).toContain(owner.profileId);
      // The seeded people's likes and other marks are on public posts, the owner's are on a hidden one.
      expect.soft(await markersOf(stranger), table).not.toEqual([]);
      // Means something only together with the line above: the stranger does get rows, just not
      // the owner's.
      expect.soft(await markersOf(stranger), table).not.toContain(owner.profileId);
    }
  });

  it('never show hidden content to others', async () => {
    for (const table of TABLES.everybody) {
      for (const caller of [VISITOR, stranger]) {
        const { status, text } = await read(caller, table);
        // An error reply wouldn't contain the secret either, so the read has to succeed.
        expect.soft(status, table).toBe(200);
        expect.soft(text, table).not.toContain(SECRET);
      }
    }
  });

  it('let nobody forge, change or delete rows of others', async () => {
    const changes = await watchRows();
    const asOwner = await services.callerOf(owner.session.access_token);
    for (const caller of [VISITOR, await services.callerOf(stranger.session.access_token)]) {
      // Turns a database error into its code, so that a result is either a list of rows or a
      // string such as `42501`.
      const run = (sql: string, ...params: unknown[]) =>
        services.db.as(caller, (rows) => rows.query(sql, params)).catch((error) => error.code);
      const granted = (table: string, privilege: string) =>
        names(
          `select attname as name from pg_attribute
            where attrelid = $1::regclass and attnum > 0 and has_column_privilege($2, attrelid, attnum, $3)`,
          table,
          caller ? 'authenticated' : 'anon',
          privilege,
        );

      for (const table of [...TABLES.everybody, ...TABLES.accounts, ...TABLES.owner]) {
        // The stranger may update their own profile, so that row is left out to aim at rows of
        // others.
        const others = table === 'user_profiles' ? `where id <> '${stranger.profileId}'` : '';
        // Some tables allow updates of certain columns only. Picking a granted column makes sure
        // that the row policy stops the update, not a missing right. Policies hide rows silently,
        // so the expected result is an empty list, not an error.
        const [column] = await granted(table, 'update');
        if (column)
          expect
            .soft(await run(`update ${table} set ${column} = ${column} ${others} returning 1`), table)
            .toEqual([]);
        // May be refused or may just match no row. Either is fine, so only the snapshot at the end
        // judges it.
        await run(`delete from ${table} ${others}`);

        const columns = (await granted(table, 'insert')).join();
        if (!columns) continue;
        const sample = await services.db.as(asOwner, (rows) => rows.one(`select * from ${table}`));
        // Builds a typed row from the sample and inserts only the columns that the role may fill,
        // so a refusal comes from the row policy. Any other error, such as a duplicate key, would
        // mean that the policy let the copy through.
        const copy = `insert into ${table} (${columns}) select ${columns} from jsonb_populate_record(null::${table}, $1)`;
        expect.soft(await run(copy, sample), table).toBe(INSUFFICIENT_PRIVILEGE);
      }
    }
    expect(await changes()).toEqual(NO_CHANGES);
  });
});

describe('the procedures', () => {
  const callableBy = (role: string) =>
    names(
      `select proname as name from pg_proc
        where pronamespace = 'public'::regnamespace and has_function_privilege($1, oid, 'execute') order by 1`,
      role,
    );

  it('each have a rule, and none is for visitors', async () => {
    const rules = procedureRules(own);
    const procedures = Object.keys(rules).sort();
    expect(await callableBy('postgres')).toEqual(procedures);
    // Keeps names whose rule isn't null. An empty object counts as a rule with no arguments, so
    // its procedure stays callable.
    expect(await callableBy('authenticated')).toEqual(procedures.filter((name) => rules[name]));
    expect(await callableBy('anon')).toEqual([]);
  });

  it('do nothing with the ids of other accounts', async () => {
    for (const [name, args] of Object.entries(procedureRules(own))) {
      if (!args) continue;
      // Taken anew for each procedure, because the owner's call at the end of each round may
      // change rows.
      const changes = await watchRows();
      const reply = await send(stranger, 'POST', `/rest/v1/rpc/${name}`, args);
      // Accepts exactly `false`, exactly `[]`, or an error text that contains the code for a
      // missing privilege.
      expect.soft(reply.text, name).toMatch(new RegExp(`^(false|\\[\\])$|${INSUFFICIENT_PRIVILEGE}`));
      expect.soft(await changes(), name).toEqual(NO_CHANGES);
      const owners = await send(owner, 'POST', `/rest/v1/rpc/${name}`, args);
      expect.soft(owners.status, name).toBeLessThan(300);
      expect.soft(owners, name).not.toEqual(reply);
    }
  });
});

describe('the buckets', () => {
  it('each have a rule', async () => {
    // The keys aren't sorted here, so `BUCKETS` must list the buckets in the order of their ids.
    expect(Object.keys(BUCKETS)).toEqual(await names('select id as name from storage.buckets order by 1'));
  });

  it.each(Object.entries(BUCKETS))(
    'keep others out of a folder of %s',
    async (bucket, { isPublic, uploadType }) => {
      // The same path under which `createBelongings` stores an object in each bucket.
      const name = `${own.folder}/file`;
      const call = (caller: TestAccount | null, method: string, kind: string, body?: object) =>
        send(caller, method, `/storage/v1/${kind}/${bucket}/${name}`, body, uploadType ?? undefined);

      // The first read moves the bytes from the row to a file.
      await call(owner, 'GET', 'object');
      const changes = await watchRows();
      for (const caller of [VISITOR, stranger]) {
        for (const kind of ['object/public', 'render/image/public']) {
          // The whole object consists of the secret, so equality shows that its bytes were really
          // served.
          expect((await call(caller, 'GET', kind)).text === SECRET, kind).toBe(isPublic);
        }
        for (const kind of ['object', 'object/sign', 'render/image/sign']) {
          expect((await call(caller, 'GET', kind)).text, kind).not.toBe(SECRET);
        }
        expect((await call(caller, 'POST', 'object/sign', { expiresIn: 60 })).status === 200).toBe(isPublic);
        // Neither the upload nor the deletion is checked by its reply; the snapshot after the loop
        // shows whether one had an effect.
        await call(caller, 'POST', 'object');
        await send(caller, 'DELETE', `/storage/v1/object/${bucket}`, { prefixes: [name] });
      }
      expect(await changes()).toEqual(NO_CHANGES);

      // Must come before the owner's own upload, which may replace the object.
      expect((await call(owner, 'GET', 'object')).text).toBe(SECRET);
      // A null upload type closes the bucket to uploads by apps, even by the folder's owner.
      expect((await call(owner, 'POST', 'object')).status === 200).toBe(uploadType !== null);
      const drawing = `/storage/v1/object/${bucket}/${own.folder}/drawing`;
      // The owner, a fresh name and the owner's own folder leave the SVG type as the reason for
      // the refusal, in each bucket.
      expect((await send(owner, 'POST', drawing, {}, 'image/svg+xml')).status).toBe(400);
    },
  );
});
