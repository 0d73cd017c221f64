import type { Transferable } from 'node:worker_threads';

export interface Order {
  name: string;
  input: unknown[];
}

export type Answer = { result: unknown } | { error: unknown };

/**
 * The parts of a message that are transferred instead of copied: streams, and bytes or samples that don't
 * share their memory.
 */
export function movedWith(value: unknown): Transferable[] {
  if (ArrayBuffer.isView(value)) {
    return value.byteLength === value.buffer.byteLength ? [value.buffer as ArrayBuffer] : [];
  }
  if (value instanceof ReadableStream) return [value as Transferable];
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(movedWith) : [];
}
