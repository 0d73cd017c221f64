type Bytes = Uint8Array<ArrayBuffer>;

/**
 * Caches generated files up to a total size, and evicts the least recently used first. Requests for a file
 * that is being generated wait for it.
 */
export function createMediaCache(
  maxBytes: number,
): (key: string, generate: () => Bytes | Promise<Bytes>) => Promise<Bytes> {
  const files = new Map<string, Bytes>();
  const running = new Map<string, Promise<Bytes>>();
  let totalBytes = 0;

  function keep(key: string, bytes: Bytes): void {
    if (!files.delete(key)) totalBytes += bytes.length;
    files.set(key, bytes);
    for (const [oldestKey, oldest] of files) {
      if (totalBytes <= maxBytes) break;
      files.delete(oldestKey);
      totalBytes -= oldest.length;
    }
  }

  return async (key, generate) => {
    let file = running.get(key);
    if (!file) {
      file = (async () => files.get(key) ?? (await generate()))().finally(() => running.delete(key));
      running.set(key, file);
    }
    const bytes = await file;
    keep(key, bytes);
    return bytes;
  };
}
