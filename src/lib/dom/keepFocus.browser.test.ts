import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { borrowFocus } from './borrowFocus';
import { keepFocus, placeOf, refocus } from './keepFocus';

const button = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)!;
const focused = () => document.activeElement?.textContent;

test('a control that is disabled or removed while it has the focus leaves it nearby', async () => {
  onTestFinished(() => document.body.replaceChildren());
  onTestFinished(keepFocus());
  document.body.innerHTML = `<main><section>
    <button>save</button>
    <ul><li><button>a</button><button>delete a</button></li><li><input><button>b</button></li></ul>
    <dialog open tabindex="-1"><button>yes</button></dialog>
  </section></main>`;

  button('save').focus();
  for (const state of ['disabled', 'hidden'] as const) {
    button('save')[state] = true;
    await expect.poll(focused).not.toBe('save');
    button('save')[state] = false;
    await expect.poll(focused).toBe('save');
  }

  button('delete a').focus();
  const closeDialog = borrowFocus(document.querySelector('dialog')!);
  button('yes').focus();
  document.querySelector('li')!.remove();
  document.querySelector('dialog')!.remove();
  closeDialog();
  expect(focused()).toBe('b');

  document.querySelector('li')!.remove();
  await expect.poll(focused).toBe('save');
});

test('an Enter key that is held while a row is deleted does not press the button of the next row', async () => {
  onTestFinished(() => document.body.replaceChildren());
  onTestFinished(keepFocus());
  document.body.innerHTML = '<ul><li><button>a</button></li><li><button>b</button></li></ul>';
  const hold = () => {
    const repeated = new KeyboardEvent('keydown', {
      key: 'Enter',
      repeat: true,
      bubbles: true,
      cancelable: true,
    });
    return document.activeElement!.dispatchEvent(repeated);
  };
  button('a').onclick = () => document.querySelector('li')!.remove();

  button('a').focus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(focused).toBe('b');
  expect(hold()).toBe(false);
  await userEvent.keyboard('{Enter}');
  expect(hold()).toBe(true);
});

test('a text field that a tap has disabled stays without the focus, which would open the keyboard', async () => {
  onTestFinished(() => document.body.replaceChildren());
  onTestFinished(keepFocus());
  onTestFinished(() => void vi.useRealTimers());
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  document.body.innerHTML = '<main><textarea></textarea><button>send</button></main>';
  const field = document.querySelector('textarea')!;
  // As on phones, where a tap on a button doesn't give it the focus.
  button('send').onmousedown = (event) => event.preventDefault();
  button('send').onclick = () => field.toggleAttribute('disabled', true);

  field.focus();
  await userEvent.click(button('send'));
  await expect.poll(() => document.activeElement).toBe(document.body);
  await vi.advanceTimersByTimeAsync(1000);
  field.disabled = false;
  await vi.advanceTimersByTimeAsync(1000);
  expect(document.activeElement).toBe(document.body);
});

test('the focus that a button gets back shows to who uses the keyboard, not after a tap', async () => {
  onTestFinished(() => document.body.replaceChildren());
  onTestFinished(keepFocus());
  document.body.innerHTML = '<main><textarea></textarea><button>send</button><button>write</button></main>';
  const field = document.querySelector('textarea')!;
  button('send').onmousedown = (event) => event.preventDefault();
  button('send').onclick = () => refocus(placeOf(button('write')));

  await userEvent.type(field, 'hello');
  await userEvent.click(button('send'));
  expect(button('write').matches(':focus:not(:focus-visible)')).toBe(true);
  await userEvent.type(field, 'hello');
  await userEvent.keyboard('{Tab}{Enter}');
  expect(button('write').matches(':focus-visible')).toBe(true);
});
