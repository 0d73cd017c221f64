/** The database's code for refusals that were written for people; its other texts name tables and rules. */
const WRITTEN_REFUSAL = 'P0001';

const isTechnical = (error: Error): boolean =>
  error instanceof TypeError ||
  error instanceof DOMException ||
  (error.name === 'PostgrestError' && (error as Error & { code?: string }).code !== WRITTEN_REFUSAL) ||
  // A proxy's page.
  error.message.trimStart().startsWith('<');

/** What an error tells the user: its own text, or `fallback` when that would tell them nothing. */
export const errorText = (error: unknown, fallback: string): string =>
  error instanceof Error && !isTechnical(error) ? error.message || fallback : fallback;
