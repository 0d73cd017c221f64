import type { Transferable } from 'node:worker_threads';

export interface Order {
  name: string;
  input: unknown[];
}

export type Answer = { result: unknown } | { error: unknown };

/** What a message takes along in place of copying it: streams, and the memory that bytes and samples have to themselves. */
export function movedWith(value: unknown): Transferable[] {
  if (ArrayBuffer.isView(value)) {
    return value.byteLength === value.buffer.byteLength ? [value.buffer as ArrayBuffer] : [];
  }
  if (value instanceof ReadableStream) return [value as Transferable];
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(movedWith) : [];
}
