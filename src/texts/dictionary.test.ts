import { expect, test } from 'vitest';
import { buildLanguageResources, flattenTextEntries } from './dictionary';
import { namespaces } from './namespaces';

test('groups nest, whole keys stay, and what is no entry is left out', () => {
  const entry = { 'zh-CN': '好' };
  expect(flattenTextEntries({ a: { b: { c: entry } }, 'd.e': entry, f: { g: 'loose' } })).toEqual({
    'a.b.c': entry,
    'd.e': entry,
  });
});

test('a missing or empty text is taken from simplified Chinese', () => {
  const tables = buildLanguageResources({
    common: { ok: { 'zh-CN': '好', en: '' }, no: { 'zh-CN': '不', en: 'No' } },
  });
  expect(tables).toEqual({
    'zh-CN': { common: { ok: '好', no: '不' } },
    'zh-TW': { common: { ok: '好', no: '不' } },
    en: { common: { ok: '好', no: 'No' } },
  });
});

test('every text names the same placeholders in each language', () => {
  const placeholders = (text = '') =>
    [...text.matchAll(/\{\{\s*(\w+)\s*\}\}/g)].map((match) => match[1]).sort();
  const uneven = Object.entries(flattenTextEntries(namespaces)).filter(([, entry]) =>
    [entry['zh-TW'], entry.en].some(
      (text) => text && placeholders(text).join() !== placeholders(entry['zh-CN']).join(),
    ),
  );
  expect(uneven.map(([key]) => key)).toEqual([]);
});
