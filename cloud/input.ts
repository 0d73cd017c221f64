import type { Context } from 'hono';
import { z } from 'zod';
import { HttpError } from './contract';
import { parseJson } from './json';

const MALFORMED = '请求格式错误';

/** Keeps every key well below the size of an index entry. */
const MAX_KEY_LENGTH = 200;
const MAX_URL_LENGTH = 4000;
const MAX_TEXT_LENGTH = 20_000;
/**
 * Parsing a body blocks all other requests. Calls that receive images or a whole draft set their own limit.
 */
const USUAL_MEGABYTES = 1;

/** Schemas for the fields that most requests have; any other zod schema works beside them. */
export const field = {
  /** An ID, slug or other short key. An unknown one is the handler's 404, so its form is not checked. */
  key: z.string().trim().min(1).max(MAX_KEY_LENGTH),
  /** Any UUID that Postgres accepts. */
  uuid: z.guid(),
  /** Absolute, or relative to the page. */
  url: z
    .string()
    .trim()
    .max(MAX_URL_LENGTH)
    .refine((url) => URL.canParse(url, 'https://page.invalid')),
  /** Trimmed free text; may be empty. `label` names it in the error. */
  text: (maxLength = MAX_TEXT_LENGTH, label = '') =>
    z.string().trim().max(maxLength, `${label}最多 ${maxLength} 个字`),
  /** Trimmed text that the user must fill in; `label` names it in the error. */
  requiredText: (label: string, maxLength = MAX_TEXT_LENGTH) =>
    z
      .string(`请填写${label}`)
      .trim()
      .min(1, `请填写${label}`)
      .max(maxLength, `${label}最多 ${maxLength} 个字`),
  /** Any JSON object, stored unchanged. */
  object: z.record(z.string(), z.unknown()),
};

/** The request's body, unless it is too large. */
export async function readText(c: Context, maxMegabytes = USUAL_MEGABYTES): Promise<string> {
  const maxLength = maxMegabytes * 1024 * 1024;
  const isTooLong = Number(c.req.header('content-length')) > maxLength;
  const text = isTooLong ? '' : await c.req.text();
  if (isTooLong || text.length > maxLength) throw new HttpError(413, '请求内容过大');
  return text;
}

/** The request's JSON body with the given fields; others are dropped. */
export async function readBody<Shape extends z.ZodRawShape>(c: Context, shape: Shape, maxMegabytes?: number) {
  return parseInput(z.object(shape), parseJson(await readText(c, maxMegabytes)));
}

/** The request's query. Its values are strings: convert them with `z.coerce.number()` or `z.stringbool()`. */
export function readQuery<Shape extends z.ZodRawShape>(c: Context, shape: Shape) {
  return parseInput(z.object(shape), c.req.query());
}

/**
 * If the rule has its own message, the user can correct the input (422); any other failure is the client's
 * fault (400).
 */
export function parseInput<Output>(schema: z.ZodType<Output>, input: unknown): Output {
  const result = schema.safeParse(input, { error: () => MALFORMED });
  if (result.success) return result.data;

  const { message, path } = result.error.issues[0]!;
  if (message !== MALFORMED) throw new HttpError(422, message);
  throw new HttpError(400, path.length ? `${MALFORMED}：${path.join('.')}` : MALFORMED);
}
