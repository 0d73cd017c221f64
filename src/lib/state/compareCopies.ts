export type CopyState = 'equal' | 'edited' | 'outdated' | 'conflict';

/**
 * How the device's copy of a record relates to the server's. `known` are the versions that it may be based on: the last
 * confirmed one, then those that were sent since but not answered, each of which may have arrived.
 */
export function compareCopies(local: string, server: string, known: readonly string[]): CopyState {
  if (local === server) return 'equal';
  if (known.includes(server)) return 'edited';
  return local === known[0] ? 'outdated' : 'conflict';
}

/** The known versions while `version` is being sent. */
export const withSent = (known: readonly string[], version: string): string[] =>
  known.includes(version) ? [...known] : [...known, version];
