/** Stands for a Blob or File in a record where the device can't store one. */
interface BlobBytes {
  blobBytes: ArrayBuffer;
  type: string;
  /** Only a File has these. */
  name?: string;
  lastModified?: number;
}

const isPlainObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

export const hasBlobs = (record: unknown): boolean =>
  record instanceof Blob || (isPlainObject(record) && Object.values(record).some(hasBlobs));

/** A copy of the record that has the bytes of its Blobs in their place. */
export async function withBytes(record: unknown): Promise<unknown> {
  if (record instanceof Blob) {
    const { type, name, lastModified } = record as File;
    return { blobBytes: await record.arrayBuffer(), type, name, lastModified } satisfies BlobBytes;
  }
  if (!isPlainObject(record)) return record;
  const fields = Object.entries(record).map(async ([name, value]) => [name, await withBytes(value)]);
  return Object.fromEntries(await Promise.all(fields));
}

/** The record with its Blobs again; one that was stored with Blobs stays the same. */
export function withBlobs<Value>(record: Value): Value;
export function withBlobs(record: unknown): unknown {
  if (!isPlainObject(record)) return record;
  const { blobBytes, type, name, lastModified } = record as Partial<BlobBytes>;
  if (!blobBytes)
    return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, withBlobs(value)]));
  return name === undefined
    ? new Blob([blobBytes], { type })
    : new File([blobBytes], name, { type, lastModified });
}
