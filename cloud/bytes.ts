import type { Context } from 'hono';

/**
 * Requests for an open-ended range are answered in parts. Over loopback a whole song would arrive in one
 * burst, which blocks the page's main thread and delays the sound.
 */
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
  if (!range) {
    const body = size > PART_BYTES ? streamOf(bytes) : await bytes.subarray(0, size);
    return c.body(body, 200, { ...common, 'content-length': String(size) });
  }

  const [first, last] = range;
  return c.body(await bytes.subarray(first, last + 1), 206, {
    ...common,
    'content-length': String(last + 1 - first),
    'content-range': `bytes ${first}-${last}/${size}`,
  });
}

/** Sends the bytes in parts, so that other requests are answered in between. */
function streamOf(bytes: ByteSource): ReadableStream<Bytes> {
  let sent = 0;
  return new ReadableStream({
    async pull(controller) {
      const end = Math.min(sent + PART_BYTES, bytes.byteLength);
      controller.enqueue(await bytes.subarray(sent, end));
      sent = end;
      if (sent === bytes.byteLength) controller.close();
    },
  });
}

/** The first and last byte. Any header other than a single range is ignored. */
function rangeOf(header: string | undefined, size: number): [number, number] | 'beyond' | null {
  const [, from = '', to = ''] = /^bytes=(\d*)-(\d*)$/.exec(header ?? '') ?? [];
  if (!from && !to) return null;
  const first = from ? Number(from) : Math.max(0, size - Number(to));
  const last = from ? Math.min(to ? Number(to) : first + PART_BYTES - 1, size - 1) : size - 1;
  if (from && to && Number(to) < Number(from)) return null;
  return first > last ? 'beyond' : [first, last];
}
