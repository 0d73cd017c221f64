/** A song's cover has the same keys in the image cache on every page, so it is downloaded once. */

export const librarySongKeyBase = (musicId: string): string => `music-library:${musicId}`;

export const vaultSongKeyBase = (vaultItemId: string): string => `vault-music:${vaultItemId}`;

export const coverCacheKey = (base: string): string => `${base}:cover`;

export const coverThumbCacheKey = (base: string): string => `${base}:cover-thumb:v1`;
