/*
 * Simulated touches drive `usePointerDrag` through a button and `useCarousel` as a bare hook and
 * as a swipeable paragraph. The drag callbacks write to a log, so that the tests compare their
 * order, too. Timeouts run when a test advances the fake clock, while animation frames stay real.
 */
import { touch } from '@testing/pointer';
import { mount, renderHook } from '@testing/renderHook';
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { beyond, holdWithin } from './dragIntent';
import type { DragOptions } from './pointerDrag';
import { type CarouselOptions, useCarousel } from './useCarousel';
import { usePointerDrag } from './usePointerDrag';

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => {
  // Timers that still wait must run before the real clock returns, which would drop them.
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
});

function Card({ options, onClick }: { options: DragOptions; onClick: () => void }) {
  const { begin } = usePointerDrag();
  return <button type="button" onPointerDown={(event) => begin(event, options)} onClick={onClick} />;
}

function draggable(options: DragOptions) {
  const log: string[] = [];
  // The logging callbacks come after the spread, so they replace any that a test passes in.
  const logged: DragOptions = {
    ...options,
    onStart: (_, cause) => log.push(cause),
    onMove: ({ dx }) => log.push(`at ${dx}`),
    onEnd: () => log.push('end'),
    onCancel: () => log.push('cancel'),
    onTap: () => log.push('tap'),
  };
  const { container, render } = mount(<Card options={logged} onClick={() => log.push('click')} />);
  return { log, card: container.querySelector('button')!, unmount: () => render(null) };
}

test('a press below the threshold is a tap, beyond it a drag, and only the click of the drag is swallowed', () => {
  const { log, card } = draggable({ intent: beyond(8) });
  // 8 px isn't more than 8, so the release is a tap; 9 px starts a drag. The last round shows that
  // the swallowing ends with the drag's own click.
  for (const x of [8, 9, 0]) {
    touch(card, 'down');
    touch(card, 'move', x);
    touch(card, 'up', x);
    card.click();
  }
  expect(log).toEqual(['tap', 'click', 'move', 'at 9', 'end', 'tap', 'click']);
});

test('a long press starts a drag unless the finger has scrolled away', () => {
  const { log, card } = draggable({ longPressMs: 300, intent: holdWithin(6) });
  // 7 px exceeds 6 and aborts, which clears the timer: nothing of that round is logged. 3 px keeps
  // waiting until the 300 ms are over.
  for (const x of [7, 3]) {
    touch(card, 'down');
    touch(card, 'move', x);
    vi.advanceTimersByTime(300);
    touch(card, 'move', 50);
    touch(card, 'cancel');
  }
  expect(log).toEqual(['longPress', 'at 50', 'cancel']);
});

test('other pointers are ignored, batched moves end on the last one, and unmounting cancels', () => {
  const { log, card, unmount } = draggable({ perFrame: true });
  touch(card, 'down', 0, 0, { pointerType: 'mouse', button: 2 });
  // Without an intent, an accepted press would have logged "move" at once.
  expect(log).toEqual([]);
  touch(card, 'down');
  for (const type of ['down', 'move', 'up'] as const) touch(card, type, 99, 0, { pointerId: 8 });
  touch(card, 'move', 10);
  touch(card, 'move', 20);
  // Both moves fall into one frame that hasn't run yet. Cancelling reports the last position
  // first, hence "at 20" before "cancel", and the later release finds no listener.
  unmount();
  touch(document.body, 'up');
  expect(log).toEqual(['move', 'at 20', 'cancel']);
});

const carousel: CarouselOptions = { count: 3, swipe: { thresholdPx: 40 } };

test('a carousel stops at its ends or wraps, and stays inside a list that shrinks', () => {
  const { result, rerender } = renderHook(useCarousel, carousel);
  act(() => result.current.step(-1));
  expect(result.current).toMatchObject({ index: 0, hasPrevious: false });
  rerender({ ...carousel, wrap: true });
  act(() => result.current.step(-1));
  expect(result.current.index).toBe(2);
  // This also drops `wrap`, so index 2 becomes 1, the last of two, with nothing after it.
  rerender({ ...carousel, count: 2 });
  expect(result.current).toMatchObject({ index: 1, hasNext: false });
});

function Slides() {
  const { index, swipeProps } = useCarousel({
    ...carousel,
    wrap: true,
    autoAdvanceMs: 5000,
    pauseWhilePressed: true,
  });
  return <p {...swipeProps}>{index}</p>;
}

test('a carousel advances by itself, waits under a finger, and gives a swiped slide its full time', () => {
  const slides = mount(<Slides />).container.querySelector('p')!;
  const shownAfter = (ms: number) => {
    act(() => void vi.advanceTimersByTime(ms));
    return slides.textContent;
  };
  expect(shownAfter(5000)).toBe('1');
  act(() => void touch(slides, 'down', 100));
  expect(shownAfter(9000)).toBe('1');
  // From 100 to 50 is 50 px to the left, past the threshold of 40, so slide 2 follows. Its 5000 ms
  // count from here, and then the carousel wraps to 0.
  act(() => void touch(slides, 'up', 50));
  expect([shownAfter(4999), shownAfter(1)]).toEqual(['2', '0']);
});
