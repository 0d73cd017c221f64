import { isRecord } from '../values';

const sortKeys = (_key: string, value: unknown): unknown =>
  isRecord(value) ? Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1))) : value;

/** A short text that is the same for equal JSON values. The order of keys doesn't count, since databases change it. */
export function fingerprint(json: unknown): string {
  const text = JSON.stringify(json, sortKeys) ?? '';
  let [first, second] = [0x811c9dc5, 0x1b873593];
  for (let i = 0; i < text.length; i++) {
    const code = text.charCodeAt(i);
    first = Math.imul(first ^ code, 0x01000193);
    second = Math.imul(second ^ code, 0x85ebca6b) ^ (second >>> 13);
  }
  return [first, second, text.length].map((part) => (part >>> 0).toString(36)).join('.');
}
