/*
 * Pins the exact masked texts, including those for short, malformed and empty input.
 */
import { expect, test } from 'vitest';
import { maskEmail, maskPhone } from './masks';

// The second number has just 11 digits, so its leading 86 isn't cut off.
test.each([
  ['+86 138-0013-9000', '+86 138****9000'],
  ['86100139000', '861****9000'],
  ['12345', '12****45'],
  ['1234', '****'],
  ['none', ''],
])('the phone number %j shows as %j', (phone, masked) => expect(maskPhone(phone)).toBe(masked));

test.each([
  ['mei.lin@example.com', 'm***n@example.com'],
  ['m@example.com', 'm***@example.com'],
  ['nobody', 'no****dy'],
  ['@a', '****'],
  ['', ''],
])('the address %j shows as %j', (email, masked) => expect(maskEmail(email)).toBe(masked));
