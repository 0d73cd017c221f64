import type { JsonRecord } from '../values';

const isPlainObject = (value: unknown): value is JsonRecord =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

function reuse(previous: unknown, next: unknown): unknown {
  if (previous === next) return previous;
  if (Array.isArray(previous) && Array.isArray(next)) {
    const items = next.map((item, index) => reuse(previous[index], item));
    const isSame = items.length === previous.length && items.every((item, index) => item === previous[index]);
    return isSame ? previous : items;
  }
  if (isPlainObject(previous) && isPlainObject(next)) {
    const entries = Object.entries(next).map(([key, value]) => [key, reuse(previous[key], value)] as const);
    const isSame =
      entries.length === Object.keys(previous).length &&
      entries.every(([key, value]) => key in previous && value === previous[key]);
    return isSame ? previous : Object.fromEntries(entries);
  }
  return next;
}

/** Structural sharing: a value equal to `next` in which every unchanged part is the one from `previous`. */
export const reuseUnchanged = <Value>(previous: unknown, next: Value): Value =>
  reuse(previous, next) as Value;
