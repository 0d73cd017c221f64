import { expect, test } from 'vitest';
import { fingerprint } from './fingerprint';

test('a fingerprint ignores the order of keys, and nothing else', () => {
  const chart = { name: 'a', points: [{ x: 1, y: 2 }] };
  expect(fingerprint({ points: [{ y: 2, x: 1 }], name: 'a' })).toBe(fingerprint(chart));
  const others = [
    { ...chart, name: 'b' },
    { ...chart, points: [{ x: 2, y: 1 }] },
    [chart],
    null,
    undefined,
    '',
  ];
  expect(new Set([chart, ...others].map(fingerprint)).size).toBe(others.length + 1);
});
