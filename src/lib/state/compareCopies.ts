export type CopyState = 'equal' | 'edited' | 'outdated' | 'conflict';

/**
 * How the device's copy of a record stands to the server's. `known` are the server's versions that it goes back to:
 * the last one confirmed, then those sent since without an answer, of which each may have arrived or not.
 */
export function compareCopies(local: string, server: string, known: readonly string[]): CopyState {
  if (local === server) return 'equal';
  if (known.includes(server)) return 'edited';
  return local === known[0] ? 'outdated' : 'conflict';
}

/** The known versions while `version` is on its way. */
export const withSent = (known: readonly string[], version: string): string[] =>
  known.includes(version) ? [...known] : [...known, version];
