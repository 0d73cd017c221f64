/**
 * Stops the second tap of a double tap if the first one has removed, moved or relabelled what it hit: the finger
 * would activate whatever has appeared there instead, or undo what it has just done. Each document imports this
 * once, for its effect.
 */
const DOUBLE_TAP_MS = 350;
const DOUBLE_TAP_PX = 30;
const CONTROLS = 'button, a, input, select, textarea, label, [role="button"], [role="spinbutton"]';

interface Tap {
  control: Element;
  meaning: string;
  x: number;
  y: number;
  at: number;
}

/** The finger's press whose click is still to come. A mouse, a key, a script and a label's own click have none. */
let press: Tap | null = null;
let lastTap: Tap | null = null;
let isLastClickStopped = false;

const controlOf = (element: Element): Element => element.closest(CONTROLS) ?? element;
const meaningOf = (control: Element): string =>
  ['aria-label', 'aria-expanded', 'aria-pressed'].map((name) => control.getAttribute(name)).join();

const isRepeated = (tap: Tap, { at, x, y }: Tap): boolean =>
  tap.at - at <= DOUBLE_TAP_MS && Math.hypot(tap.x - x, tap.y - y) <= DOUBLE_TAP_PX;

function isUnchanged({ control, meaning, x, y }: Tap): boolean {
  const found = document.elementFromPoint(x, y);
  return found !== null && controlOf(found) === control && meaningOf(control) === meaning;
}

const isStray = (tap: Tap, last: Tap | null): last is Tap =>
  last !== null && isRepeated(tap, last) && !isUnchanged(last);

function onPress({ pointerType, target, clientX: x, clientY: y, timeStamp: at }: PointerEvent): void {
  press = null;
  if (pointerType !== 'touch' || !(target instanceof Element)) return;
  const control = controlOf(target);
  press = { control, meaning: meaningOf(control), x, y, at };
}

/** A field takes the focus, and a select opens its list, before there is a click. */
function onMouseDown(event: MouseEvent): void {
  if (press && isStray(press, lastTap)) event.preventDefault();
}

function onClick(event: MouseEvent): void {
  const tap = press;
  press = null;
  isLastClickStopped = false;
  if (!tap || event.detail === 0) return;
  if (!isStray(tap, lastTap)) {
    lastTap = tap;
    return;
  }
  event.preventDefault();
  event.stopPropagation();
  isLastClickStopped = true;
  // The next tap is again compared with what the first one hit, or it would activate what this one didn't.
  lastTap.at = tap.at;
}

function onDoubleClick(event: MouseEvent): void {
  if (isLastClickStopped) event.stopPropagation();
}

window.addEventListener('pointerdown', onPress, true);
window.addEventListener('mousedown', onMouseDown, true);
window.addEventListener('click', onClick, true);
window.addEventListener('dblclick', onDoubleClick, true);
