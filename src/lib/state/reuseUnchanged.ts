import type { JsonRecord } from '../values';

const isPlainObject = (value: unknown): value is JsonRecord =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

// Loops, because a large record is compared with thousands of calls before the browser has compiled any of this.

function reuseItems(previous: unknown[], next: unknown[]): unknown[] {
  let isSame = next.length === previous.length;
  let shared: unknown[] | undefined;
  for (let index = 0; index < next.length; index++) {
    const former = previous[index];
    const item = next[index];
    if (item === former) continue;
    const value = reuse(former, item);
    if (value !== former) isSame = false;
    if (value === item) continue;
    shared ??= [...next];
    shared[index] = value;
  }
  return isSame ? previous : (shared ?? next);
}

function reuseFields(previous: JsonRecord, next: JsonRecord): JsonRecord {
  const keys = Object.keys(next);
  let isSame = keys.length === Object.keys(previous).length;
  let shared: JsonRecord | undefined;
  for (const key of keys) {
    const former = previous[key];
    const field = next[key];
    if (field === former && (field !== undefined || key in previous)) continue;
    const value = reuse(former, field);
    if (value !== former || !(key in previous)) isSame = false;
    if (value === field) continue;
    shared ??= { ...next };
    shared[key] = value;
  }
  return isSame ? previous : (shared ?? next);
}

function reuse(previous: unknown, next: unknown): unknown {
  if (previous === next) return previous;
  if (Array.isArray(previous) && Array.isArray(next)) return reuseItems(previous, next);
  return isPlainObject(previous) && isPlainObject(next) ? reuseFields(previous, next) : next;
}

/**
 * Structural sharing: returns a value equal to `next` that reuses every unchanged part of `previous`. Where `next`
 * already shares all that it can, it is returned as it is, so that results cached by its identity stay valid.
 */
export const reuseUnchanged = <Value>(previous: unknown, next: Value): Value =>
  reuse(previous, next) as Value;
