import type { JsonRecord } from '../values';

const isPlainObject = (value: unknown): value is JsonRecord =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

function reuse(previous: unknown, next: unknown): unknown {
  if (previous === next) return previous;
  if (Array.isArray(previous) && Array.isArray(next)) {
    const items = next.map((item, index) => reuse(previous[index], item));
    const isSame = items.length === previous.length && items.every((item, index) => item === previous[index]);
    if (isSame) return previous;
    return items.every((item, index) => item === next[index]) ? next : items;
  }
  if (isPlainObject(previous) && isPlainObject(next)) {
    const entries = Object.entries(next).map(([key, value]) => [key, reuse(previous[key], value)] as const);
    const isSame =
      entries.length === Object.keys(previous).length &&
      entries.every(([key, value]) => key in previous && value === previous[key]);
    if (isSame) return previous;
    return entries.every(([key, value]) => value === next[key]) ? next : Object.fromEntries(entries);
  }
  return next;
}

/**
 * Structural sharing: returns a value equal to `next` that reuses every unchanged part of `previous`. Where `next`
 * already shares all that it can, it is returned as it is, so that results cached by its identity stay valid.
 */
export const reuseUnchanged = <Value>(previous: unknown, next: Value): Value =>
  reuse(previous, next) as Value;
