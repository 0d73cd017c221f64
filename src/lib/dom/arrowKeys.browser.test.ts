import { expect, onTestFinished, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { chooseByArrowKeys } from './arrowKeys';

test.for([
  ['tablist', 'tab', '{ArrowRight}', 'c'],
  ['tablist', 'tab', '{ArrowLeft}', 'd'],
  ['tablist', 'tab', '{ArrowDown}', 'a'],
  ['radiogroup', 'radio', '{ArrowDown}', 'c'],
])('in a %s, from the first %s %s leads to "%s"', async ([group, role, key, chosen]) => {
  onTestFinished(chooseByArrowKeys());
  onTestFinished(() => document.body.replaceChildren());
  const option = (name: string) =>
    `<button role="${role}" ${name === 'b' ? 'disabled' : ''}>${name}</button>`;
  document.body.innerHTML = `<div role="${group}">${['a', 'b', 'c', 'd'].map(option).join('')}</div>`;
  let clicked = 'a';
  document.body.firstElementChild!.addEventListener('click', ({ target }) => {
    clicked = (target as Element).textContent!;
  });

  document.querySelector('button')!.focus();
  await userEvent.keyboard(key!);
  expect([clicked, document.activeElement?.textContent]).toEqual([chosen, chosen]);
});
