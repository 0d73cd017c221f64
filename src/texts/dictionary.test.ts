/*
 * Checks that nested groups flatten to dotted keys, that the tables are split by language, and
 * that the real texts agree on their placeholders, which the types can't see.
 */
import { expect, test } from 'vitest';
import { buildLanguageResources, flattenTextEntries } from './dictionary';
import { namespaces } from './namespaces';

test("groups can be nested, keys with dots stay whole, and values that aren't entries are left out", () => {
  const entry = { 'zh-CN': '好', 'zh-TW': '好', en: 'OK' };
  expect(flattenTextEntries({ a: { b: { c: entry } }, 'd.e': entry, f: { g: 'loose' } })).toEqual({
    'a.b.c': entry,
    'd.e': entry,
  });
});

test('each language gets a separate table', () => {
  const ok = { 'zh-CN': '好', 'zh-TW': '好的', en: 'OK' };
  expect(buildLanguageResources({ common: { ok } })).toEqual({
    'zh-CN': { common: { ok: '好' } },
    'zh-TW': { common: { ok: '好的' } },
    en: { common: { ok: 'OK' } },
  });
});

test('every text names the same placeholders in each language', () => {
  // Sorted, because word order differs between languages; repeats are kept, so "{{a}} {{a}}"
  // doesn't match "{{a}}".
  const placeholders = (text = '') =>
    [...text.matchAll(/\{\{\s*(\w+)\s*\}\}/g)].map((match) => match[1]).sort();
  // The zh-CN text is the reference; an empty translation is skipped instead of reported.
  const uneven = Object.entries(flattenTextEntries(namespaces)).filter(([, entry]) =>
    [entry['zh-TW'], entry.en].some(
      (text) => text && placeholders(text).join() !== placeholders(entry['zh-CN']).join(),
    ),
  );
  expect(uneven.map(([key]) => key)).toEqual([]);
});
