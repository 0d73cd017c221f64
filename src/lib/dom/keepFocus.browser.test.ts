import { expect, onTestFinished, test } from 'vitest';
import { borrowFocus } from './borrowFocus';
import { keepFocus } from './keepFocus';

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
