/*
 * Serves tables and procedures over HTTP. Each route is wrapped by the same function, which parses
 * the query, range and body, then runs the route's work through the database handle as the caller,
 * and turns errors into JSON. The routes look up their table or procedure in the catalogue, leave
 * the SQL to the imported functions, and choose the status. The caller must have been set on the
 * context by an earlier middleware.
 */
import type { Context, Hono } from 'hono';
import { type CloudEnv, HttpError, type Queries } from '../contract';
import type { DatabaseHandle } from '../db';
import { readText } from '../input';
import { isRecord, parseJson } from '../json';
import { callProcedure, unknownProcedure } from './call';
import { type Catalogue, type Relation, readCatalogue } from './catalogue';
import { splitList, unquote } from './lists';
import { parseSelection, type Selection } from './request';
import { badRequest, RestError, toRestError } from './restError';
import { type QueryResult, runSelection } from './run';
import { Statement, tableName } from './statement';
import { deleteRows, insertRows, type Row, updateRows, type WriteOptions } from './write';

/**
 * Limits the rows of a request body, not those of a result.
 */
const MAX_ROWS = 1000;

/** The context of one request. */
interface Request {
  /** Read before the transaction begins, so that a slow sender doesn't block others. */
  body: Row | Row[];
  db: Queries;
  catalogue: Catalogue;
  statement: Statement;
  selection: Selection;
  options: WriteOptions;
}

/** The hosted backend's tables and procedures, with the interface that its client expects. */
export function restRoutes(routes: Hono<CloudEnv>, db: DatabaseHandle): void {
  // Shared by all requests to these routes. It holds the promise rather than its result, so that
  // requests arriving during the first read wait for it instead of starting their own.
  let catalogue: Promise<Catalogue> | undefined;

  const answer =
    (work: (request: Request, c: Context<CloudEnv>) => Promise<Response>) => async (c: Context<CloudEnv>) => {
      const caller = c.get('caller');
      try {
        catalogue ??= readCatalogue(db);
        const known = await catalogue;
        // Parsed before the body is read, so a malformed query is refused without waiting for the
        // sender.
        const selection = parseSelection(new URL(c.req.url).searchParams);
        applyRange(selection, c.req.header('Range'));
        const statement = new Statement(known);
        const body = c.req.method === 'POST' || c.req.method === 'PATCH' ? await bodyOf(c, known) : {};
        // The work builds its response inside this call. An error thrown there, for example
        // because one object was asked for and several rows were changed, therefore also rolls
        // back the write.
        return await db.as(caller, (rows) =>
          work({ body, db: rows, catalogue: known, statement, selection, options: optionsOf(c) }, c),
        );
      } catch (error) {
        // Passed on unchanged, not put into the JSON form below.
        if (error instanceof HttpError) throw error;
        const { status, code, message, details, hint } = toRestError(error, caller !== null);
        return c.json({ code, details, hint, message }, status);
      }
    };

  // A table route matches a single path segment, so "rpc/name" can't be mistaken for a table.
  routes.post(
    '/rest/v1/rpc/:name',
    answer(async ({ body, db, catalogue, statement, selection, options }, c) => {
      const name = c.req.param('name')!;
      // A list of objects passes bodyOf, but has no argument names at its top level.
      if (Array.isArray(body)) throw badRequest('Arguments are given by name');
      const procedure = catalogue.procedures.get(name);
      if (!procedure) throw unknownProcedure(name, Object.keys(body));
      const answer = await callProcedure(db, statement, selection, procedure, body, options);
      // A procedure without a result body is answered with 204 and no Content-Range.
      return answer.body === null ? c.body(null, 204) : reply(answer, selection, 200);
    }),
  );

  // Also handles HEAD requests; the server drops their body.
  routes.get(
    '/rest/v1/:table',
    answer(async ({ db, catalogue, statement, selection, options }, c) => {
      const relation = relationOf(catalogue, c);
      const answer = await runSelection(db, statement, selection, relation, tableName(relation), options);
      const { total, count } = answer;
      // An offset equal to the total is still answered, with an empty list. Without a total there
      // is nothing to compare with, and the status stays 200.
      if (total !== null && selection.offset > total) {
        throw new RestError(416, 'PGRST103', 'Requested range not satisfiable');
      }
      // Two rows out of four give 206. All matching rows give 200, also when they were counted.
      return reply(answer, selection, total !== null && count < total ? 206 : 200);
    }),
  );

  routes.post(
    '/rest/v1/:table',
    answer(async ({ body, db, catalogue, statement, selection, options }, c) => {
      // A single object is inserted as a list of one row, so insertRows has one form to handle.
      const rows = Array.isArray(body) ? body : [body];
      const answer = await insertRows(db, statement, selection, relationOf(catalogue, c), rows, options);
      return options.returnRows ? reply(answer, selection, 201) : c.body(null, 201);
    }),
  );

  routes.patch(
    '/rest/v1/:table',
    answer(async ({ body, db, catalogue, statement, selection, options }, c) => {
      // Unlike an insert, a change applies one set of values to the rows that the conditions
      // select.
      if (Array.isArray(body)) throw badRequest('A change is one object');
      const answer = await updateRows(db, statement, selection, relationOf(catalogue, c), body, options);
      return options.returnRows ? reply(answer, selection, 200) : c.body(null, 204);
    }),
  );

  routes.delete(
    '/rest/v1/:table',
    answer(async ({ db, catalogue, statement, selection, options }, c) => {
      const answer = await deleteRows(db, statement, selection, relationOf(catalogue, c), options);
      return options.returnRows ? reply(answer, selection, 200) : c.body(null, 204);
    }),
  );
}

/** Refuses what no policy could allow before the body is parsed, which blocks other requests. */
function requireGrant(c: Context<CloudEnv>, { relations, procedures }: Catalogue): void {
  const { table = '', name = '' } = c.req.param();
  // A path has either a table or a name; the other one is an empty string here. Only POST and
  // PATCH requests get this far, because it is called when a body is about to be read.
  const allowed = relations.get(table)?.writers ?? procedures.get(name)?.callers;
  const caller = c.get('caller');
  // An unknown name has no list of roles and passes here, so that the route can answer with its
  // own "not found" error.
  if (!allowed || allowed.includes(caller ? 'authenticated' : 'anon')) return;
  // Signing in could help a visitor, hence 401; a signed-in caller gets 403.
  throw new RestError(
    caller ? 403 : 401,
    '42501',
    `permission denied for ${table ? 'table' : 'function'} ${table || name}`,
  );
}

/**
 * Only names from the catalogue get past this point, so a system table such as pg_class is
 * answered with 404 although the database has it.
 */
function relationOf(catalogue: Catalogue, c: Context): Relation {
  const name = c.req.param('table')!;
  const relation = catalogue.relations.get(name);
  if (relation) return relation;
  throw new RestError(404, 'PGRST205', `Could not find the table 'public.${name}' in the schema cache`);
}

/**
 * Reads the headers that ask for a form of response. Any "count=" value asks for the total,
 * whichever method it names. If both resolutions are given, merging wins. Without a conflict
 * target, or with an empty one, the columns are null.
 */
function optionsOf(c: Context): WriteOptions {
  const prefer = c.req.header('Prefer') ?? '';
  const target = c.req.query('on_conflict');
  return {
    single: (c.req.header('Accept') ?? '').includes('application/vnd.pgrst.object+json'),
    countAll: /\bcount=/.test(prefer),
    returnRows: prefer.includes('return=representation'),
    duplicates: prefer.includes('resolution=merge-duplicates')
      ? 'merge'
      : prefer.includes('resolution=ignore-duplicates')
        ? 'ignore'
        : 'refuse',
    conflictColumns: target ? splitList(target).map(unquote) : null,
  };
}

/**
 * Range "0-1" gives offset 0 and limit 2, since both ends are included; "5-" gives offset 5
 * without a limit, and "5-3" is raised from -1 to limit 0. A header that doesn't match is ignored,
 * and so is the whole header, offset included, when the query already has a limit.
 */
function applyRange(selection: Selection, header: string | undefined) {
  const [, first, last] = /^(?:items=)?(\d{1,9})-(\d{0,9})$/.exec(header ?? '') ?? [];
  if (first === undefined || selection.limit !== null) return;
  selection.offset = Number(first);
  if (last) selection.limit = Math.max(0, Number(last) - selection.offset + 1);
}

async function bodyOf(c: Context<CloudEnv>, catalogue: Catalogue): Promise<Row | Row[]> {
  // Must stay ahead of readText, or a caller without rights could make the server read and parse a
  // large body.
  requireGrant(c, catalogue);
  // An empty body counts as an object without fields, so a procedure can be called without
  // arguments.
  const body = parseJson((await readText(c)) || '{}');
  if (Array.isArray(body) && body.length > MAX_ROWS) throw badRequest(`More than ${MAX_ROWS} rows at once`);
  // An empty list passes as well, because every() holds for it.
  if (isRecord(body) || (Array.isArray(body) && body.every(isRecord))) return body;
  throw new RestError(400, 'PGRST102', 'The body must be a JSON object or a list of objects');
}

function reply({ body, count, total }: QueryResult, { offset }: Selection, status: number): Response {
  const range = count ? `${offset}-${offset + count - 1}` : '*';
  return new Response(body, {
    status,
    headers: {
      'Content-Type': 'application/json; charset=utf-8',
      'Content-Range': `${range}/${total ?? '*'}`,
    },
  });
}
