import { isTimeout } from '@/lib/async/timeLimit';
import { asRecord, asText } from '@/lib/values';
import { i18next } from '@/texts/setup';
import { UnreadableFileError } from './failures';
import { ApiError } from './replies';

/**
 * The database's code for errors raised by our own procedures, whose messages are written for users. Its
 * other messages name tables and constraints.
 */
const WRITTEN_REFUSAL = 'P0001';

/** The messages that callers generate for a refusal without a text. */
const STATUS_ONLY = /^(?:请求失败\(\d+\)|(?:HTTP|API error:) \d+)$/;

/** Meant for the log: a code like "pg_update_403", often with the whole reply behind it. */
const LOG_TEXT = /^[a-z]+(?:_[a-z\d]+)+(?::|$)/;

/** No answer came. Browsers report every lost connection as a "TypeError", the sign-in client as status 0. */
const isLineLost = (error: Error): boolean =>
  error instanceof TypeError || isTimeout(error) || (error as Error & { status?: number }).status === 0;

/** Whether the message isn't meant for users, but comes from the browser, a proxy, the database or the client. */
const isTechnical = (error: Error): boolean =>
  error instanceof DOMException ||
  /^Auth(?:Retryable|Unknown)/.test(error.name) ||
  error.message === '{}' ||
  STATUS_ONLY.test(error.message) ||
  LOG_TEXT.test(error.message) ||
  (error.name === 'PostgrestError' && (error as Error & { code?: string }).code !== WRITTEN_REFUSAL) ||
  // A proxy's HTML page.
  error.message.trimStart().startsWith('<');

/**
 * The text that the user sees for an error: that the connection was lost, the error's own message, or
 * `fallback` if that message is technical.
 */
export function errorText(error: unknown, fallback: string): string {
  if (!(error instanceof Error)) return fallback;
  if (error instanceof UnreadableFileError) return i18next.t('error.file_unreadable', { ns: 'common' });
  if (isLineLost(error)) return i18next.t('error.line_lost', { ns: 'common' });
  const { code, message } = asRecord(error instanceof ApiError ? error.body : null);
  if (code === WRITTEN_REFUSAL) return asText(message) || fallback;
  return isTechnical(error) ? fallback : error.message || fallback;
}
