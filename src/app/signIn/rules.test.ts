import { expect, test } from 'vitest';
import { emptyBoxes, pasteIntoBoxes, typeIntoBox } from './codeBoxes';
import { redirectTarget } from './redirectTarget';

test.each([
  ['/profile?tab=works', '/profile?tab=works'],
  [null, '/discover-v2'],
  ['profile', '/discover-v2'],
  ['//elsewhere.example', '/discover-v2'],
  ['/\\elsewhere.example', '/discover-v2'],
  ['/\t/elsewhere.example', '/discover-v2'],
  ['/auth?tab=login', '/discover-v2'],
  ['/Auth/', '/discover-v2'],
])('a sign-in requested by %j leads to %s', (redirect, place) => {
  expect(redirectTarget(redirect, 'https://app.example/auth')).toBe(place);
});

test.each([
  ['a digit moves on', typeIntoBox(emptyBoxes, 0, '7'), '7', 1],
  ['the last digit typed into a box stays', typeIntoBox(['7', '', '', '', '', ''], 0, '78'), '8', 1],
  ['also when it was typed before the old one', typeIntoBox(['7', '', '', '', '', ''], 0, '87'), '8', 1],
  ['the last box keeps the focus', typeIntoBox(emptyBoxes, 5, '1'), '1', 5],
  ['a pasted mail fills the boxes', pasteIntoBoxes('Code: 12 34 56 78'), '123456', 5],
  ['part of a code leaves the rest to type', pasteIntoBoxes('123'), '123', 3],
  ['a code offered by the keyboard comes as typed text', typeIntoBox(emptyBoxes, 0, '123456'), '123456', 5],
])('%s', (_, edit, digits, focus) => {
  expect([edit?.boxes.join(''), edit?.focus]).toEqual([digits, focus]);
});

test('letters are not accepted as a code', () => {
  expect(typeIntoBox(emptyBoxes, 0, 'a')).toBeNull();
});
