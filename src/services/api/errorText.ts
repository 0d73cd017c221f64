/** The database's code for refusals that were written for people; its other texts name tables and rules. */
const WRITTEN_REFUSAL = 'P0001';

/** Errors without a word for people: from the browser, a proxy, the database or the backend client. */
const isTechnical = (error: Error): boolean =>
  error instanceof TypeError ||
  error instanceof DOMException ||
  /^Auth(?:Retryable|Unknown)/.test(error.name) ||
  error.message === '{}' ||
  (error.name === 'PostgrestError' && (error as Error & { code?: string }).code !== WRITTEN_REFUSAL) ||
  // A proxy's page.
  error.message.trimStart().startsWith('<');

/** What an error tells the user: its own text, or `fallback` when that would tell them nothing. */
export const errorText = (error: unknown, fallback: string): string =>
  error instanceof Error && !isTechnical(error) ? error.message || fallback : fallback;
