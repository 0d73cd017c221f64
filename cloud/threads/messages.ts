import type { Transferable } from 'node:worker_threads';

export interface Order {
  name: string;
  input: unknown[];
}

export type Answer = { result: unknown } | { error: unknown };

/** What a message takes along in place of copying it: streams, and the memory behind bytes and samples. */
export function movedWith(value: unknown): Transferable[] {
  if (ArrayBuffer.isView(value)) return [value.buffer as ArrayBuffer];
  if (value instanceof ReadableStream) return [value as Transferable];
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(movedWith) : [];
}
