import { requestLimitMs } from '@/lib/async/requestLimit';
import { withTimeout } from '@/lib/async/timeLimit';
import { asList, isRecord, type JsonRecord, parseJson } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { backendBaseUrl } from '@/platform/urls';
import { backendAuthHeaders, renewAccessToken } from './accessTokens';
import { failureOf } from './failures';
import { ApiError, refusalStatus } from './replies';

/** Table reads and writes as plain requests, for callers that want the backend's own error text. */

/** Filter expressions by column: an operator, a dot and the value, as in "eq.42". */
export type RestFilters = Record<string, string>;

export interface RestSelectOptions {
  select?: string;
  filters?: RestFilters;
  order?: string;
  limit?: number;
  offset?: number;
  /** Exactly one row, or an error. */
  single?: boolean;
  /** One row or null; wins over `single`. */
  maybeSingle?: boolean;
}

/** Throws an `ApiError` with the message `<code>_<status>: <reply text>` for a refused call. */
export async function requireOk(response: Response, code: string): Promise<Response> {
  if (response.ok) return response;
  const text = await response.text();
  const body = parseJson(text);
  const status = refusalStatus(response.status, body);
  throw new ApiError(`${code}_${status}: ${text}`, status, isRecord(body) ? body : null);
}

/** Without the browser's cache, which would hold a read back while an equal one is unanswered. */
const send = (url: string, code: string, request: RequestInit): Promise<Response> =>
  withTimeout(requestLimitMs(request.body), null, async (signal) =>
    requireOk(await fetch(url, { cache: 'no-store', ...request, signal }), code),
  );

const tableUrl = (table: string, query: URLSearchParams): string =>
  `${backendBaseUrl()}/rest/v1/${encodeURIComponent(table)}?${query}`;

export function buildRestSelectUrl(table: string, options: RestSelectOptions = {}): string {
  const query = new URLSearchParams();
  if (options.select) query.append('select', options.select);
  for (const [column, expression] of Object.entries(options.filters ?? {})) query.append(column, expression);
  if (options.order) query.append('order', options.order);
  if (options.limit !== undefined) query.append('limit', String(options.limit));
  if (options.offset !== undefined) query.append('offset', String(options.offset));
  return tableUrl(table, query);
}

export async function restSelect<Row>(
  table: string,
  options: RestSelectOptions & { maybeSingle: true },
): Promise<Row | null>;
export async function restSelect<Row>(
  table: string,
  options: RestSelectOptions & { single: true },
): Promise<Row>;
export async function restSelect<Row>(table: string, options?: RestSelectOptions): Promise<Row[]>;
export async function restSelect(table: string, options: RestSelectOptions = {}): Promise<unknown> {
  const response = await send(buildRestSelectUrl(table, options), 'pg_select', {
    headers: { ...backendAuthHeaders(), Accept: 'application/json' },
  });
  const rows: unknown = await response.json();
  const list = Array.isArray(rows) ? rows : null;
  if (options.maybeSingle) {
    if (list && list.length > 1) throw new Error('pg_select_multiple_rows');
    return list?.[0] ?? null;
  }
  if (options.single) {
    if (list?.length !== 1) throw new Error('pg_select_expected_single');
    return list[0];
  }
  return rows;
}

const jsonRequest = (method: string, body: unknown, returning: string): RequestInit => ({
  method,
  headers: {
    ...backendAuthHeaders(),
    'Content-Type': 'application/json',
    Prefer: `return=${returning}`,
  },
  body: JSON.stringify(body),
});

/** The first stored row; null with "minimal". */
export async function restInsert<Row = JsonRecord>(
  table: string,
  rows: JsonRecord | JsonRecord[],
  { returning = 'representation' }: { returning?: 'representation' | 'minimal' } = {},
): Promise<Row | null> {
  const url = `${backendBaseUrl()}/rest/v1/${encodeURIComponent(table)}`;
  const response = await send(url, 'pg_insert', jsonRequest('POST', rows, returning));
  if (returning === 'minimal') return null;
  const stored: unknown = await response.json();
  return (Array.isArray(stored) ? (stored[0] ?? null) : stored) as Row | null;
}

export async function restUpdate(table: string, filters: RestFilters, patch: JsonRecord): Promise<void> {
  const url = tableUrl(table, new URLSearchParams(filters));
  await send(url, 'pg_update', jsonRequest('PATCH', patch, 'minimal'));
}

/** Like `restUpdate`, but returns whether the filters matched a row. */
export async function restUpdateMatches(
  table: string,
  filters: RestFilters,
  patch: JsonRecord,
): Promise<boolean> {
  const url = tableUrl(table, new URLSearchParams(filters));
  const response = await send(url, 'pg_update', jsonRequest('PATCH', patch, 'representation'));
  return asList(await response.json()).length > 0;
}

export async function restDelete(table: string, filters: RestFilters): Promise<void> {
  const url = tableUrl(table, new URLSearchParams(filters));
  const headers = { ...backendAuthHeaders(), Prefer: 'return=minimal' };
  await send(url, 'pg_delete', { method: 'DELETE', headers });
}

/** The signed-in account's row id in `user_profiles`; null only when signed out. Throws when it can't be read. */
export async function resolveBusinessUserId(): Promise<string | null> {
  const authUid = getAuthUid();
  if (!authUid) return null;
  const read = () =>
    restSelect<{ id: string }>('user_profiles', {
      select: 'id',
      filters: { auth_id: `eq.${authUid}` },
      maybeSingle: true,
    });
  // With an expired token the request is refused, or returns no rows.
  const first = await read().catch((error) => {
    if (failureOf(error).kind !== 'signedOut') throw error;
    return null;
  });
  const row = first ?? ((await renewAccessToken(authUid)) ? await read() : null);
  if (!row) throw new Error('profile_unavailable');
  return String(row.id);
}

export async function resolveAuthIdentity(): Promise<{ authUid: string; userId: string } | null> {
  const authUid = getAuthUid();
  const userId = await resolveBusinessUserId();
  return authUid && userId ? { authUid, userId } : null;
}
