export interface Order {
  name: string;
  input: unknown[];
}

export type Answer = { result: unknown } | { error: unknown };

/** The memory behind the bytes and samples in a value, which moves with a message in place of being copied. */
export function buffersIn(value: unknown): ArrayBuffer[] {
  if (ArrayBuffer.isView(value)) return [value.buffer as ArrayBuffer];
  return typeof value === 'object' && value !== null ? Object.values(value).flatMap(buffersIn) : [];
}
