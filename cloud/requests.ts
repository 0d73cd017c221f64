import type { Context } from 'hono';
import { type Caller, type CloudEnv, HttpError } from './contract';
import { isRecord, parseJson } from './json';

/** What families read of a request. Each function refuses what it can't use, in the form that callers expect. */

/** The caller of a request that needs a sign-in. */
export function requireCaller(c: Context<CloudEnv>): Caller {
  const caller = c.get('caller');
  if (!caller) throw new HttpError(401, '未登录');
  return caller;
}

export type Owner = Caller & { profileId: string };

/** The same, for what belongs to a profile. */
export function requireProfile(c: Context<CloudEnv>): Owner {
  const caller = requireCaller(c);
  if (!caller.profileId) throw new HttpError(403, '账户资料不存在');
  return { ...caller, profileId: caller.profileId };
}

/** The profile that reads what everybody may ask for; null for visitors. */
export const viewerIdOf = (c: Context<CloudEnv>): string | null => c.get('caller')?.profileId ?? null;

/** @deprecated Use `readBody` of `input.ts`. */
export async function jsonBody(c: Context<CloudEnv>): Promise<Record<string, unknown>> {
  const body = parseJson(await c.req.text());
  if (!isRecord(body)) throw new HttpError(400, '请求格式错误');
  return body;
}

export interface Page {
  limit: number;
  offset: number;
}

const FURTHEST = 1e9;

interface PageRule {
  /** Rows of a page whose size isn't told. */
  defaultLimit?: number;
  maxLimit?: number;
  /** Without any wish the whole list is meant. */
  allByDefault?: boolean;
}

/** The part of a list that the query asks for: by "page" and "page_size", or by "limit" and "offset". */
export function pageOf(
  c: Context<CloudEnv>,
  { defaultLimit = 24, maxLimit = 100, allByDefault = false }: PageRule = {},
): Page {
  const { page, page_size, limit, offset } = c.req.query();
  if (allByDefault && !(page ?? page_size ?? limit ?? offset)) return { limit: FURTHEST, offset: 0 };
  const count = (text: string | undefined, least: number, otherwise: number) =>
    Math.min(FURTHEST, Math.max(least, Math.trunc(Number(text)) || otherwise));
  const rows = Math.min(maxLimit, count(limit ?? page_size, 1, defaultLimit));
  return { limit: rows, offset: offset ? count(offset, 0, 0) : (count(page, 1, 1) - 1) * rows };
}

const uuid = /^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** Ids come from paths and bodies; the database refuses to compare anything else with its own. */
export const isUuid = (value: unknown): value is string => typeof value === 'string' && uuid.test(value);
