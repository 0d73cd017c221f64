import { expect, onTestFinished, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { keepTabInside } from './keepTabInside';

test('the Tab key goes round in a panel', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <button>before</button>
    <section tabindex="-1"><button>first</button><button>last</button><button disabled>unavailable</button></section>
    <button>after</button>`;
  const panel = document.querySelector('section')!;
  onTestFinished(keepTabInside(panel));

  panel.focus();
  const reached: unknown[] = [];
  for (const key of ['{Shift>}{Tab}{/Shift}', '{Tab}', '{Tab}', '{Tab}', '{Shift>}{Tab}{/Shift}']) {
    await userEvent.keyboard(key);
    reached.push(document.activeElement?.textContent);
  }
  expect(reached).toEqual(['last', 'first', 'last', 'first', 'last']);
});
