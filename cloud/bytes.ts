import type { Context } from 'hono';

const PART_BYTES = 512 * 1024;

type Bytes = Uint8Array<ArrayBuffer>;

/** Bytes in memory, or an object with the same methods for bytes that are stored elsewhere. */
export interface ByteSource {
  byteLength: number;
  subarray(start: number, end: number): Bytes | Promise<Bytes>;
}

/** Responds with the bytes, or with the requested range: media elements seek by ranges. */
export async function sendBytes(
  c: Context,
  bytes: ByteSource,
  contentType: string,
  headers: Record<string, string> = {},
): Promise<Response> {
  const size = bytes.byteLength;
  const common = { ...headers, 'content-type': contentType, 'accept-ranges': 'bytes' };
  const range = rangeOf(c.req.header('range'), size);
  if (range === 'beyond') {
    return c.body(null, 416, { ...common, 'content-range': `bytes */${size}` });
  }
  const [first, last] = range ?? [0, size - 1];
  const length = last + 1 - first;
  const body = length > PART_BYTES ? streamOf(bytes, first, last) : await bytes.subarray(first, last + 1);
  return c.body(body, range ? 206 : 200, {
    ...common,
    'content-length': String(length),
    ...(range && { 'content-range': `bytes ${first}-${last}/${size}` }),
  });
}

/** Sends the bytes in parts, so that other requests are answered in between. */
function streamOf(bytes: ByteSource, first: number, last: number): ReadableStream<Bytes> {
  let next = first;
  return new ReadableStream({
    async pull(controller) {
      const end = Math.min(next + PART_BYTES, last + 1);
      controller.enqueue(await bytes.subarray(next, end));
      next = end;
      if (next > last) controller.close();
    },
  });
}

/** The first and last byte. Any header other than a single range is ignored. */
function rangeOf(header: string | undefined, size: number): [number, number] | 'beyond' | null {
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (!from && !to) return null;
  const first = from ? Number(from) : Math.max(0, size - Number(to));
  const last = from && to ? Math.min(Number(to), size - 1) : size - 1;
  if (from && to && Number(to) < Number(from)) return null;
  return first > last ? 'beyond' : [first, last];
}
