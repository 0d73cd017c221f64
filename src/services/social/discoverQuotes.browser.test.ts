import { world } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { i18next } from '@/texts/setup';
import {
  fetchDiscoverQuotes,
  fetchGuardianQuestions,
  msUntilNextQuoteRotation,
  pickRotatingQuote,
} from './discoverQuotes';

const HOUR_MS = 3_600_000;
const reads = async () => (await world.calls()).filter((call) => call.path.startsWith('/rest/v1/content'));

beforeEach(async () => {
  await world.clearFaults();
  await world.forgetCalls();
  for (const key of Object.keys(localStorage)) if (key.startsWith('swr:')) localStorage.removeItem(key);
});
afterEach(async () => {
  vi.useRealTimers();
  await i18next.changeLanguage('zh-CN');
});

test('a list is read once a day and translated each time', async () => {
  const [simplified] = await fetchDiscoverQuotes();
  await i18next.changeLanguage('en');
  const [english] = await fetchDiscoverQuotes();
  expect(english).toMatchObject({ text: simplified?.text_en, text_tw: simplified?.text_tw });
  expect(await reads()).toHaveLength(1);
  vi.useFakeTimers({ now: Date.now() + 24 * HOUR_MS, toFake: ['Date'] });
  await fetchDiscoverQuotes();
  expect(await reads()).toHaveLength(2);
});

test('questions without a text are left out; after an empty answer the list is requested again', async () => {
  const body = JSON.stringify([{ text: '', text_en: 'Why?' }, { text: '为什么？' }, { text: '' }]);
  await world.addFault({ path: '/rest/v1/content', times: 1, status: 200, body: { body: '[]' } });
  await world.addFault({ path: '/rest/v1/content', times: 1, status: 200, body: { body } });
  await world.addFault({ path: '/rest/v1/content', status: 500 });
  expect(await fetchGuardianQuestions('en')).toEqual([]);
  expect((await fetchGuardianQuestions('en')).map((item) => item.text)).toEqual(['Why?', '为什么？']);
  expect((await fetchGuardianQuestions('zh-TW')).map((item) => item.text)).toEqual(['为什么？']);
  expect(await fetchDiscoverQuotes()).toEqual([]);
});

test('the quote changes at midnight and noon, UTC', () => {
  const list = ['a', 'b', 'c', 'd', 'e'].map((text) => ({ text }));
  const midnight = Date.UTC(2026, 4, 1);
  const noon = midnight + 12 * HOUR_MS;
  const at = (time: number) => list.indexOf(pickRotatingQuote(list, time)!);
  expect(at(noon - 1)).toBe(at(midnight));
  expect(at(noon)).toBe((at(midnight) + 1) % 5);
  expect([noon, noon - 1].map(msUntilNextQuoteRotation)).toEqual([12 * HOUR_MS, 1]);
  expect(pickRotatingQuote([])).toBeUndefined();
});
