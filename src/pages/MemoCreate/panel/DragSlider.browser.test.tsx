/*
 * Checks in a real browser what the slider reports for typed text and for drags. Each test mounts
 * a fresh slider at 0.12 with a spy as its callback, then compares the full list of calls, so an
 * extra report fails as well.
 */
import { mount } from '@testing/renderHook';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { PARAM_SLIDERS } from '../model/controls';
import { DragSlider } from './DragSlider';

async function showSlider() {
  const onChange = vi.fn();
  await mount(<DragSlider label="gap" value={0.12} range={PARAM_SLIDERS.pixelGap} onChange={onChange} />);
  return onChange;
}

// 99 is clamped to the top of the range. Enter on the cleared field parses to no number, so
// nothing is reported.
test.each([
  ['99{Enter}', [[0.45]]],
  ['0.3{Tab}', [[0.3]]],
  ['0.3{Escape}', []],
  ['{Enter}', []],
])('typing %s into a slider reports %j', async (keys, calls) => {
  const onChange = await showSlider();
  await page.getByRole('button').click();
  await page.getByRole('spinbutton').clear();
  await userEvent.keyboard(keys);
  await expect.element(page.getByRole('button')).toBeVisible();
  expect(onChange.mock.calls).toEqual(calls);
});

test('only a sideways drag moves a slider, and by the distance dragged', async () => {
  const onChange = await showSlider();
  const track = page.getByRole('slider').element();
  function drag(dx: number, dy: number): void {
    const at = (clientX: number, clientY: number) => ({
      clientX,
      clientY,
      pointerType: 'touch',
      bubbles: true,
    });
    track.dispatchEvent(new PointerEvent('pointerdown', at(0, 0)));
    for (const type of ['pointermove', 'pointerup']) track.dispatchEvent(new PointerEvent(type, at(dx, dy)));
  }
  // A tap and a mostly vertical drag stay silent; the last drag adds 0.18 to 0.12.
  drag(0, 0);
  drag(10, 40);
  drag(track.clientWidth * 0.4, 0);
  expect(onChange.mock.calls).toEqual([[0.3]]);
});
