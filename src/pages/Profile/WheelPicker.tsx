/*
 * A scrollable column of numbers that reports the one at its centre. The parent owns `value`: a
 * change scrolls the list there, and scrolling leads back to `onChange` once the wheel rests. Taps
 * just start a scroll and so take the same path, while arrow keys call `onChange` directly. A
 * pending `settleTimer` marks a wheel that still turns, and a click outside the list settles it
 * early.
 */
import { type KeyboardEvent, type MouseEvent, useEffect, useLayoutEffect, useRef } from 'react';
import { flushSync } from 'react-dom';
import { clamp } from '@/lib/numbers';
import { useLatest } from '@/lib/react/useLatest';
import './WheelPicker.css';

/**
 * Must equal the height of a row in the stylesheet, since positions and values are converted into
 * each other with it.
 */
const ROW_HEIGHT_PX = 30;
const SETTLE_MS = 80;
const KEY_STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };

interface WheelPickerProps {
  label: string;
  min: number;
  max: number;
  /** A value outside the range is kept until the wheel is turned. */
  value: number;
  format?: (value: number) => string;
  disabled?: boolean;
  onChange: (value: number) => void;
}

export function WheelPicker({
  label,
  min,
  max,
  value,
  format = String,
  disabled = false,
  onChange,
}: WheelPickerProps) {
  const list = useRef<HTMLDivElement>(null);
  const settleTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const values = Array.from({ length: max - min + 1 }, (_, row) => min + row);

  useLayoutEffect(() => {
    // Runs before the paint, so the list isn't seen at a wrong position. With a minimum of 1940,
    // the year 1995 is row 55 and lies at 1650 pixels.
    if (value >= min && value <= max) list.current!.scrollTop = (value - min) * ROW_HEIGHT_PX;
  }, [value, min, max]);

  const settle = useLatest(() => {
    clearTimeout(settleTimer.current);
    // An empty timer means that the wheel rests, which `settleBeforeClick` relies on.
    settleTimer.current = undefined;
    // A position of 1510 pixels rounds to row 50, so 1990 for a minimum of 1940. The clamp covers
    // scrolling beyond either end.
    const centred = clamp(min + Math.round(list.current!.scrollTop / ROW_HEIGHT_PX), min, max);
    // Also runs after the wheel was scrolled by code, which isn't a choice of the user.
    if (centred !== value) onChange(centred);
  });

  useEffect(() => {
    // Who confirms the form while the wheel still turns means the value that it shows.
    function settleBeforeClick({ target }: Event): void {
      const isTurning = settleTimer.current !== undefined;
      // The parent must have rendered the new value before the click reaches its button, whose
      // handler would otherwise still hold the old one. A click inside the list is left out, as it
      // starts a new turn.
      if (isTurning && !list.current!.contains(target as Node)) flushSync(() => settle.current());
    }
    // Listening in the capture phase on `window` puts this ahead of React's own click handlers.
    window.addEventListener('click', settleBeforeClick, true);
    return () => {
      window.removeEventListener('click', settleBeforeClick, true);
      clearTimeout(settleTimer.current);
    };
  }, [settle]);

  function awaitRest(): void {
    // Each scroll event restarts the wait, so the wheel settles 80 ms after the last one.
    clearTimeout(settleTimer.current);
    settleTimer.current = setTimeout(() => settle.current(), SETTLE_MS);
  }

  function centreTappedRow({ currentTarget, clientY }: MouseEvent<HTMLElement>): void {
    const { top, height } = currentTarget.getBoundingClientRect();
    // Measures the tap from the middle of the list. At position 1650 in a list 150 pixels high, a
    // tap 105 pixels below its top gives (1650 + 105 - 75) / 30 = 56, the row after the centred
    // 55.
    const row = Math.round((currentTarget.scrollTop + clientY - top - height / 2) / ROW_HEIGHT_PX);
    currentTarget.scrollTo({ top: row * ROW_HEIGHT_PX, behavior: 'smooth' });
  }

  function stepByKey(event: KeyboardEvent): void {
    const step = KEY_STEPS[event.key];
    if (!step || disabled) return;
    // Keeps the browser from scrolling the list as well. Other keys returned above and keep their
    // effect.
    event.preventDefault();
    // A value outside the range steps to its nearest end: 1930 becomes 1940.
    onChange(clamp(value + step, min, max));
  }

  return (
    <div className="wheel-picker">
      <span aria-hidden="true">{label}</span>
      <div
        ref={list}
        className="wheel-picker-list"
        role="spinbutton"
        tabIndex={disabled ? -1 : 0}
        aria-label={label}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={value}
        aria-valuetext={format(value)}
        aria-disabled={disabled}
        onScroll={awaitRest}
        onClick={centreTappedRow}
        onKeyDown={stepByKey}
      >
        {values.map((row) => (
          <div key={row} className={row === value ? 'is-selected' : undefined}>
            {format(row)}
          </div>
        ))}
      </div>
    </div>
  );
}
