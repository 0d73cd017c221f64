import { afterEach, expect, test } from 'vitest';
import { coverPage } from './coverPage';

const add = (html: string): void => document.body.insertAdjacentHTML('beforeend', html);
const layer = (id: string, zIndex: number) =>
  `<div id="${id}" style="position: fixed; z-index: ${zIndex}"></div>`;
const find = (id: string) => document.getElementById(id)!;
const inertIds = () => [...document.querySelectorAll('[inert]')].map(({ id }) => id);

afterEach(() => document.body.replaceChildren());

test('what opens makes inert only what it lies over, also if that appears later', async () => {
  add('<div id="app"><main id="page"></main><nav id="tabs"></nav></div>');
  add(layer('player', 20) + layer('drawer', 5) + layer('dialog', 30) + layer('toast', 40));

  const closeDrawer = coverPage(find('drawer'), 'nav');
  expect(inertIds()).toEqual(['page']);

  const closeDialog = coverPage(find('dialog'));
  expect(inertIds()).toEqual(['app', 'page', 'player', 'drawer']);
  add(layer('panel', 20));
  await expect.poll(inertIds).toContain('panel');

  closeDialog();
  expect(inertIds()).toEqual(['page']);
  closeDrawer();
  expect(inertIds()).toEqual([]);
});

test('a cover inside the app leaves the layers above the app alone', () => {
  add(`<div id="app"><main id="page"></main>${layer('vault', 5)}</div>${layer('player', 20)}`);
  const uncover = coverPage(find('vault'));
  expect(inertIds()).toEqual(['page']);
  uncover();
});

test('a cover that is gone covers nothing, even before its cleanup', async () => {
  add(layer('page', -1) + layer('dialog', 30));
  const uncover = coverPage(find('dialog'));
  expect(inertIds()).toEqual(['page']);
  find('dialog').remove();
  await expect.poll(inertIds).toEqual([]);
  uncover();
});
