/*
 * Runs overlays, a card menu and a shrinking label in a real browser, since focus, layout and
 * computed styles decide the results. Each test renders into a fresh root, which is removed
 * afterwards. One mock, `listener`, serves as the callback in several tests and is cleared before
 * each, so its counts start at zero.
 */
import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { AnalysisCardMenu } from '@/components/controls/AnalysisCardMenu/AnalysisCardMenu';
import { AutoShrinkLabel } from '@/components/controls/AutoShrinkLabel';
import { Overlay } from '../Overlay';
import { SimpleTip } from '../SimpleTip/SimpleTip';
import { ConfirmDialog } from './ConfirmDialog';

let root: Root;
const listener = vi.fn();
beforeEach(() => {
  listener.mockClear();
  root = createRoot(document.body.appendChild(document.createElement('main')));
});
afterEach(() => {
  // Done here so that the real timers return even if a test fails halfway.
  vi.useRealTimers();
  root.unmount();
  document.body.replaceChildren();
});

const dialog = { open: true, title: '删除', message: '确定吗？', onConfirm: () => {}, onCancel: listener };
const overlay = () => document.querySelector<HTMLElement>('.confirm-overlay')!;
const pressEscape = () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));

test('a tap beside it or Escape cancels a confirmation; Escape confirms a task hint', async () => {
  root.render(<ConfirmDialog {...dialog} />);
  await expect.element(page.getByText('此操作不可逆，请谨慎确认')).toBeInTheDocument();
  await page.getByText('确定吗？').click();
  expect(listener).not.toHaveBeenCalled();
  overlay().click();
  pressEscape();
  // One call for the tap on the overlay and one for Escape; the click on the message added none.
  expect(listener).toHaveBeenCalledTimes(2);

  const read = vi.fn();
  root.render(<ConfirmDialog {...dialog} taskHint warning="" onConfirm={read} />);
  await expect.element(page.getByText('任务提示')).toBeInTheDocument();
  expect(document.querySelector('.confirm-warning')).toBeNull();
  overlay().click();
  expect(read).not.toHaveBeenCalled();
  pressEscape();
  expect(read).toHaveBeenCalledOnce();
  // Still two: with a task hint, a tap on the overlay neither confirms nor cancels, and Escape
  // goes to `onConfirm` alone. The cancel button then makes the third call.
  expect(listener).toHaveBeenCalledTimes(2);
  await page.getByRole('button', { name: '取消' }).click();
  expect(listener).toHaveBeenCalledTimes(3);
});

test('closing a dialog returns the focus, even if the dialog has focused a field', async () => {
  const page = (content: ReactNode) => (
    <>
      <button type="button">open</button>
      {content && <Overlay className="confirm-overlay">{content}</Overlay>}
    </>
  );
  root.render(page(null));
  await vi.waitFor(() => expect(document.querySelector('button')).not.toBeNull());
  const opener = document.querySelector('button')!;
  const field = <input key="field" ref={(element) => element?.focus()} />;
  // The text can't take the focus itself, so the overlay has to. The field takes it in its ref
  // callback, before the overlay's own effects run, so an overlay that looked for the opener only
  // then would find the field.
  for (const content of [<p key="text">text</p>, field]) {
    opener.focus();
    root.render(page(content));
    await vi.waitFor(() => expect(overlay().contains(document.activeElement)).toBe(true));
    root.render(page(null));
    await vi.waitFor(() => expect(document.activeElement).toBe(opener));
  }
});

test('a tip closes itself once, however often its parent renders', () => {
  const tip = (visible: boolean) => (
    <SimpleTip message="好了" visible={visible} duration={300} onClose={() => listener()} />
  );
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // `flushSync` commits the render before the clock moves, so the time passes for the tip as it
  // was just rendered.
  const showFor = (visible: boolean, ms: number) => {
    flushSync(() => root.render(tip(visible)));
    vi.advanceTimersByTime(ms);
  };
  // Every render passes a new `onClose`. The three steps add up to exactly the duration of 300 ms,
  // so a timer that started again with each render would not have fired yet.
  for (let round = 0; round < 3; round += 1) showFor(true, 100);
  expect(page.getByRole('status').element()).toHaveTextContent('好了');
  expect(listener).toHaveBeenCalledTimes(1);

  // Stays hidden for longer than the duration, to show that no leftover timer calls `onClose`
  // again.
  showFor(false, 400);
  expect(page.getByRole('status').query()).toBeNull();
  expect(listener).toHaveBeenCalledTimes(1);
});

// "ziwei" is both included and excluded, and exclusion wins. The other two appear in the reverse
// of the order in `include`, so the order is the menu's own.
test('the card menu shows only the included cards, in its own order', async () => {
  root.render(
    <div className="open">
      <AnalysisCardMenu
        isOpen
        include={['ziwei', 'guardian', 'mbti']}
        exclude={['ziwei']}
        onSelect={listener}
        onClose={() => {}}
      />
    </div>,
  );
  await expect.element(page.getByText('AI 守护伴侣')).toBeVisible();
  const cards = [...document.querySelectorAll<HTMLElement>('.fab3-card')];
  expect(cards.map((card) => card.querySelector('.fab3-card-zh')?.textContent)).toEqual([
    '16种人格类型分析',
    'AI 守护伴侣',
  ]);
  cards[1]!.click();
  expect(listener).toHaveBeenCalledWith('guardian');
});

// The label starts from an inherited 20 px. In 120 px it must end between 6 and 20 and fit; in 10
// px it stops at 6 and still overflows.
test.each([
  ['until it fits', 120, (size: number, fits: boolean) => fits && size > 6 && size < 20],
  ['but never below 6 px', 10, (size: number, fits: boolean) => !fits && size === 6],
])('a label shrinks %s', async (_, width, isRight) => {
  root.render(
    <div style={{ width, fontSize: 20 }}>
      <AutoShrinkLabel text="Zi Wei Dou Shu Analysis" />
    </div>,
  );
  await vi.waitFor(() => expect(document.querySelector('span')).not.toBeNull());
  const label = document.querySelector('span')!;
  const size = Number.parseFloat(getComputedStyle(label).fontSize);
  expect(isRight(size, label.scrollWidth <= width)).toBe(true);
});
