import { expect, test, vi } from 'vitest';
import { jsonInParts } from './jsonParts';

test('a record that is serialised in parts gives the same JSON as a whole, also after a change', async () => {
  const shots = Array.from({ length: 500 }, (_, index) => ({ index, title: '雨夜 "1"', image: undefined }));
  const record = {
    name: '',
    gone: undefined,
    metadata: { none: {}, draft: { shots, song: null, ids: [1] } },
  };
  const changed = { ...record, metadata: { draft: { shots: shots.slice(1), song: { id: 'a' }, ids: [] } } };
  for (const value of [record, changed, record, { name: 'short' }, {}])
    expect(await new Response(await jsonInParts(value, 3)).text()).toBe(JSON.stringify(value));
});

test('a page that is being left waits for no further task', async () => {
  vi.useFakeTimers();
  const record = () => ({ first: ['a'.repeat(9000)], second: ['b'.repeat(9000)] });
  const begun = jsonInParts(record(), 1);
  window.dispatchEvent(new Event('pagehide'));
  const bodies = await Promise.all([begun, jsonInParts(record(), 1)]);
  window.dispatchEvent(new Event('pageshow'));
  vi.useRealTimers();
  for (const body of bodies) expect(await new Response(body).text()).toBe(JSON.stringify(record()));
});
