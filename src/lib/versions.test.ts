import { expect, test } from 'vitest';
import { compareVersions } from './versions';

test.each([
  ['1.10', '1.9', 1],
  ['1.2', '1.2.0', 0],
  ['v2', '2.0', 0],
  ['1.2.0', '1.2.1', -1],
  ['1.3-beta2', '1.3-beta10', -1],
  ['beta', '1.0', 1],
  ['alpha', 'beta', -1],
])('%s against %s', (a, b, sign) => {
  expect(Math.sign(compareVersions(a, b))).toBe(sign);
  expect(Math.sign(compareVersions(b, a))).toBe(0 - sign);
});
