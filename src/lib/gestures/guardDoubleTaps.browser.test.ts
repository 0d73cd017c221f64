/*
 * Importing the guard installs its listeners on the window, and its state lasts from test to test.
 * The tests lay boxes over each other, tap them and log whose click handlers run. Time moves when
 * `press` or the setup advances `now`, and frames wait until `paint`, so a test can put a click
 * before or after the moment when the page shows the last tap's effect.
 */
import { touch } from '@testing/pointer';
import { beforeEach, expect, test, vi } from 'vitest';
import './guardDoubleTaps';

let now = 0;
// The guard compares the times of events with `performance.now()`, so both must read the same
// clock.
vi.spyOn(Event.prototype, 'timeStamp', 'get').mockImplementation(() => now);
vi.spyOn(performance, 'now').mockImplementation(() => now);
const frames: FrameRequestCallback[] = [];
vi.spyOn(window, 'requestAnimationFrame').mockImplementation((callback) => frames.push(callback));
let pointerId = 1;
let log: string[] = [];

beforeEach(() => {
  // Painting comes before the second's pause: a frame run after it would set `shownAt` to the new
  // time, and a test's first tap would count as a repetition.
  paint();
  now += 1000;
  log = [];
  document.body.replaceChildren();
});

/** Later ones cover earlier ones. */
function cover(name: string, left = 0, tag: 'button' | 'label' | 'div' = 'button'): HTMLElement {
  const element = document.createElement(tag);
  element.textContent = name;
  element.style.cssText = `position: fixed; left: ${left}px; top: 0; width: 60px; height: 60px`;
  element.addEventListener('click', () => log.push(name));
  document.body.append(element);
  return element;
}

function press(afterMs: number, x = 30, pointerType = 'touch'): PointerEventInit {
  now += afterMs;
  pointerId += 1;
  touch(document.elementFromPoint(x, 30)!, 'down', x, 30, { pointerId, pointerType });
  // The guard takes a click with `detail` 0 for one by a key or a script, so a finger's needs 1.
  return { pointerId, detail: 1, bubbles: true, cancelable: true, clientX: x, clientY: 30 };
}

function click(pressed: PointerEventInit, ClickEvent: typeof MouseEvent = PointerEvent): void {
  // The click goes to what is at the point now, which may have appeared since the press.
  document.elementFromPoint(pressed.clientX!, 30)!.dispatchEvent(new ClickEvent('click', pressed));
}

function paint(): void {
  for (const callback of frames.splice(0)) callback(now);
}

function tap(afterMs: number, x = 30): void {
  click(press(afterMs, x));
  paint();
}

test('repeated taps stop at a question that the first one has opened, until there is a pause', () => {
  cover('delete').addEventListener('click', () => cover('confirm'));
  // The taps come at 0, 200, 400, 600 and 1000 ms. Each stopped one renews the 350 ms, so the last
  // passes because 1000 is beyond 600 + 350.
  for (const afterMs of [0, 200, 200, 200, 400]) tap(afterMs);
  expect(log).toEqual(['delete', 'confirm']);
});

/** What Chromium sends if more taps are waiting than it remembers. */
class UnknownFingerClick extends PointerEvent {
  constructor(type: string, init?: PointerEventInit) {
    pointerId += 1;
    super(type, { ...init, pointerId });
  }
}

test.each([
  ['name their finger', PointerEvent],
  ['name unknown fingers', UnknownFingerClick],
  ['are mouse events, as in Safari 16', MouseEvent],
])(
  'on a busy phone, no tap confirms a question that it came too early to see, if clicks %s',
  (_, ClickEvent) => {
    cover('delete').addEventListener('click', () => cover('confirm'));
    // `map` makes the three presses before the first click is sent, as when the page is too busy
    // to answer.
    for (const pressed of [0, 200, 900].map((afterMs) => press(afterMs))) click(pressed, ClickEvent);
    // 900 ms after the last press, yet still stopped, because nothing has been painted since
    // "delete".
    click(press(900), ClickEvent);
    expect(log).toEqual(['delete']);
    paint();
    click(press(400), ClickEvent);
    expect(log).toEqual(['delete', 'confirm']);
  },
);

test('each of several waiting clicks counts from its own press', () => {
  cover('delete').addEventListener('click', () => cover('confirm'));
  tap(0);
  // The presses are at 200 and 400 ms. Judged by the newer one, the first click would be past 350
  // and confirm.
  for (const pressed of [200, 200].map((afterMs) => press(afterMs))) click(pressed);
  expect(log).toEqual(['delete']);
});

test('a canvas hears the double click of two taps on it, but not of one that has uncovered it', () => {
  const canvas = cover('canvas', 0, 'div');
  canvas.addEventListener('dblclick', () => log.push('double'));
  const create = cover('create');
  create.addEventListener('click', () => create.remove());
  // In the first round the second tap hits the canvas that "create" has uncovered, so it and the
  // double click are stopped. In the second round both taps find the canvas unchanged.
  for (const pauseMs of [0, 1000]) {
    for (const afterMs of [pauseMs, 200]) tap(afterMs);
    canvas.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }));
  }
  expect(log).toEqual(['create', 'canvas', 'canvas', 'double']);
});

test('only a tap that nothing has moved under the finger may focus a field', () => {
  cover('open').addEventListener('click', () => cover('field'));
  tap(0);
  const mayFocus = [200, 400].map((afterMs) => {
    const pressed = press(afterMs);
    // `dispatchEvent` returns false if the guard has prevented the default, which is what keeps
    // the focus away.
    return document.elementFromPoint(30, 30)!.dispatchEvent(new MouseEvent('mousedown', pressed));
  });
  expect(mayFocus).toEqual([false, true]);
});

test.each([
  ['ariaLabel', 'start', 'stop'],
  ['ariaExpanded', 'false', 'true'],
  ['ariaPressed', 'false', 'true'],
] as const)(
  'a new %s lets only one tap through, and elsewhere the next one acts at once',
  (name, before, after) => {
    const record = cover('record');
    record[name] = before;
    record.addEventListener('click', () => (record[name] = after));
    cover('back', 60);
    // The second tap finds the same button with a new meaning. The third is 40 px away, beyond the
    // 30 that count as the same place.
    for (const x of [50, 50, 90]) tap(100, x);
    expect(log).toEqual(['record', 'back']);
  },
);

test('a wheel turns at every tap, although another of its rows is then under the finger', () => {
  const wheel = cover('wheel', 0, 'div');
  // The role makes the wheel the control of its rows. Without it, the replaced row would count as
  // changed and the second tap would be stopped.
  wheel.role = 'spinbutton';
  const turn = () => wheel.replaceChildren(cover('row', 0, 'div'));
  turn();
  wheel.addEventListener('click', turn);
  for (const afterMs of [0, 200]) tap(afterMs);
  expect(log).toEqual(['row', 'wheel', 'row', 'wheel']);
});

test('a stepper, its neighbour and a labelled checkbox hear every tap', () => {
  cover('+').addEventListener(
    'click',
    ({ currentTarget }) => ((currentTarget as Element).textContent += '1'),
  );
  cover('-', 60);
  // From 50 to 70 is near enough for a double tap, but "+" is still there: its text isn't part of
  // the meaning compared.
  for (const x of [50, 50, 70, 50]) tap(100, x);
  expect(log).toEqual(['+', '+', '-', '+']);

  const box = document.createElement('input');
  box.type = 'checkbox';
  cover('agree', 0, 'label').append(box);
  tap(1000);
  expect(box.checked).toBe(true);
  tap(100);
  expect(box.checked).toBe(false);
});

test('a mouse, a key and a script are never too fast', () => {
  cover('delete').addEventListener('click', () => cover('confirm'));
  tap(0);
  // A script's click has `detail` 0, and the mouse press below clears the remembered touches, so
  // neither is matched to a tap.
  document.querySelectorAll('button')[1]!.click();
  click(press(100, 30, 'mouse'));
  expect(log).toEqual(['delete', 'confirm', 'confirm']);
});
