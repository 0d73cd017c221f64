/*
 * Feeds the event stream reader one byte at a time, so line breaks and the three-byte characters
 * arrive in pieces.
 */
import { expect, test } from 'vitest';
import { readServerSentEvents } from './serverSentEvents';

test('events are put together from chunks that split lines and characters', async () => {
  const text = ': ping\n\nevent: a\r\ndata: 正常\r\ndata:two \r\n\r\nid: 1\n\ndata: last\n\ndata: unfinished';
  const body = new ReadableStream<Uint8Array>({
    start(controller) {
      for (const byte of new TextEncoder().encode(text)) controller.enqueue(Uint8Array.of(byte));
      controller.close();
    },
  });
  const received: string[] = [];
  await readServerSentEvents(body, (data) => received.push(data));
  // Events without data give no callback, and the last one lacks its closing blank line.
  expect(received).toEqual(['正常\ntwo', 'last']);
});
