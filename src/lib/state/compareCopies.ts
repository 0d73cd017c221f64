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

const PART_SEPARATOR = ' ';

/** The version of a copy whose parts are edited independently. */
export const versionOfParts = (versions: readonly string[]): string => versions.join(PART_SEPARATOR);

/** Compares copies part by part. */
export function compareParts(local: string, server: string, known: readonly string[]): CopyState[] {
  const partsOf = (version: string) => version.split(PART_SEPARATOR);
  const others = partsOf(server);
  const bases = known.map(partsOf);
  return partsOf(local).map((part, index) =>
    compareCopies(
      part,
      others[index]!,
      bases.map((base) => base[index] ?? ''),
    ),
  );
}

/** The known versions while `version` is being sent. */
export const withSent = (known: readonly string[], version: string): string[] =>
  known.includes(version) ? [...known] : [...known, version];
