/*
 * Needs a real browser, because the snapshot is computed from the measured positions of the cards.
 */
import { expect, it, onTestFinished } from 'vitest';
import { captureScrollSnapshot, restoreScrollSnapshot } from './scrollSnapshot';

it('follows its anchor card, and falls back on the offset without it', () => {
  const list = document.body.appendChild(document.createElement('div'));
  onTestFinished(() => list.remove());
  list.style.cssText = 'height: 200px; overflow: auto';
  const show = (ids: string) => {
    list.innerHTML = [...ids].map((id) => `<div data-card-id="${id}" style="height: 100px"></div>`).join('');
  };
  show('abcdef');
  list.scrollTop = 250;
  const snapshot = captureScrollSnapshot(list);

  const restoredIn = (ids: string) => {
    show(ids);
    restoreScrollSnapshot(list, snapshot);
    return list.scrollTop;
  };
  // The anchor is c, 50 px above the visible top. After x and y it starts at 400, hence 450. Three
  // cards allow at most 300 - 200 = 100.
  expect(['xyabcdef', 'abdefg', 'abd'].map(restoredIn)).toEqual([450, 250, 100]);
});
