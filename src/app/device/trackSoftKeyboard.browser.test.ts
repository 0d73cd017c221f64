import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { trackSoftKeyboard } from './trackSoftKeyboard';

const { classList } = document.documentElement;
const viewport = window.visualViewport!;
const fullHeight = viewport.height;
let stop: () => void;
let fields: HTMLElement[];

/** Simulates a keyboard that covers the page without resizing it. */
function cover(pixels: number): void {
  vi.spyOn(viewport, 'height', 'get').mockReturnValue(fullHeight - pixels);
  viewport.dispatchEvent(new Event('resize'));
}

beforeEach(() => {
  fields = ['input', 'textarea', 'button'].map((name) =>
    document.body.appendChild(document.createElement(name)),
  );
  stop = trackSoftKeyboard();
});
afterEach(() => {
  stop();
  vi.restoreAllMocks();
  for (const field of fields) field.remove();
});

test('the keyboard shows while somebody types, and hides with the last field', async () => {
  const [input, textarea, button] = fields;
  cover(300);
  expect(classList.contains('keyboard-open')).toBe(false);
  input!.focus();
  expect(classList.contains('input-active')).toBe(true);
  await expect.poll(() => classList.contains('keyboard-open')).toBe(true);

  cover(90);
  expect(classList.contains('keyboard-open')).toBe(false);
  cover(101);
  expect(classList.contains('keyboard-open')).toBe(true);

  vi.useFakeTimers();
  textarea!.focus();
  vi.runAllTimers();
  vi.useRealTimers();
  expect(classList.value).toContain('input-active');
  button!.focus();
  await expect.poll(() => classList.value).not.toMatch(/input-active|keyboard-open/);
});
