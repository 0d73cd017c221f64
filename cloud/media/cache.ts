type Bytes = Uint8Array<ArrayBuffer>;

/** Keeps generated files up to a total size, and drops the least recently used first. */
export function createMediaCache(maxBytes: number): (key: string, generate: () => Bytes) => Bytes {
  const files = new Map<string, Bytes>();
  let totalBytes = 0;

  return (key, generate) => {
    const bytes = files.get(key) ?? generate();
    if (!files.delete(key)) totalBytes += bytes.length;
    files.set(key, bytes);
    for (const [oldestKey, oldest] of files) {
      if (totalBytes <= maxBytes) break;
      files.delete(oldestKey);
      totalBytes -= oldest.length;
    }
    return bytes;
  };
}
