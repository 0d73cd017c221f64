import type { Context } from 'hono';
import { type Caller, type CloudEnv, HttpError } from './contract';

/** The signed-in caller, or a 401. */
export function requireCaller(c: Context<CloudEnv>): Caller {
  const caller = c.get('caller');
  if (!caller) throw new HttpError(401, '未登录');
  return caller;
}

export type Owner = Caller & { profileId: string };

/** The same for calls that need a profile. */
export function requireProfile(c: Context<CloudEnv>): Owner {
  const caller = requireCaller(c);
  if (!caller.profileId) throw new HttpError(403, '账户资料不存在');
  return { ...caller, profileId: caller.profileId };
}

/** The caller's profile on a public route; null for visitors. */
export const viewerIdOf = (c: Context<CloudEnv>): string | null => c.get('caller')?.profileId ?? null;

export interface Page {
  limit: number;
  offset: number;
}

const MAX_ROWS = 1e9;

interface PageOptions {
  /** The page size when the query gives none. */
  defaultLimit?: number;
  maxLimit?: number;
  /** Return the whole list if the query has no paging parameters. */
  allByDefault?: boolean;
}

/** The requested part of a list: by "page" and "page_size", or by "limit" and "offset". */
export function pageOf(
  c: Context<CloudEnv>,
  { defaultLimit = 24, maxLimit = 100, allByDefault = false }: PageOptions = {},
): Page {
  const { page, page_size, limit, offset } = c.req.query();
  if (allByDefault && !(page ?? page_size ?? limit ?? offset)) return { limit: MAX_ROWS, offset: 0 };
  const count = (text: string | undefined, min: number, fallback: number) =>
    Math.min(MAX_ROWS, Math.max(min, Math.trunc(Number(text)) || fallback));
  const rows = Math.min(maxLimit, count(limit ?? page_size, 1, defaultLimit));
  return { limit: rows, offset: offset ? count(offset, 0, 0) : (count(page, 1, 1) - 1) * rows };
}

const uuid = /^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** Postgres throws when a uuid column is compared with any other text. */
export const isUuid = (value: unknown): value is string => typeof value === 'string' && uuid.test(value);
