/*
 * Shows a number as a track with a fill and as a button that turns into a text field. Dragging,
 * arrow keys and typing all end in the same function, which clamps and rounds before it reports.
 * The component keeps no copy of the value: the fill and text move only when the parent passes the
 * new one back.
 */
import { type KeyboardEvent, type PointerEvent, useState } from 'react';
import type { DragIntent } from '@/lib/gestures/dragIntent';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { clamp } from '@/lib/numbers';
import { type SliderRange, sliderText, snapToRange } from '../model/sliderRange';
import { InlineInput } from './InlineInput';
import './DragSlider.css';

interface DragSliderProps {
  label: string;
  value: number;
  range: SliderRange;
  disabled?: boolean;
  onChange(value: number): void;
}

const START_PX = 2;
/**
 * Stands in for a track measured as 0 px wide, which would make the division below fail.
 */
const FALLBACK_TRACK_PX = 200;
const KEY_STEPS: Record<string, number> = { ArrowLeft: -1, ArrowDown: -1, ArrowRight: 1, ArrowUp: 1 };

/**
 * Waits until the finger has moved more than 2 px sideways and further sideways than up or down:
 * (10, 40) waits, (10, 4) starts.
 */
const sideways: DragIntent = ({ dx, dy }) =>
  Math.abs(dx) > Math.max(START_PX, Math.abs(dy)) ? 'start' : 'wait';

/**
 * Changes the value by the distance dragged, so that a finger that scrolls the panel doesn't change it. The
 * value can also be typed.
 */
export function DragSlider({ label, value, range, disabled = false, onChange }: DragSliderProps) {
  const { min, max, step } = range;
  const [isTyping, setTyping] = useState(false);
  const drag = usePointerDrag();
  const text = sliderText(value, range);
  const change = (raw: number) => onChange(snapToRange(raw, range));

  function onPointerDown(event: PointerEvent): void {
    if (isTyping) return;
    const trackPx = event.currentTarget.clientWidth || FALLBACK_TRACK_PX;
    drag.begin(event, {
      intent: sideways,
      perFrame: true,
      // The value is the one rendered when the drag began, so the distance is added to a fixed
      // start. On a 200 px track with a range of 0 to 1, 50 px adds 0.25.
      onMove: ({ dx }) => change(value + (dx / trackPx) * (max - min)),
    });
  }

  function onKeyDown(event: KeyboardEvent): void {
    const steps = KEY_STEPS[event.key];
    // Other keys, such as Tab, keep their normal effect.
    if (!steps) return;
    event.preventDefault();
    change(value + steps * step);
  }

  function commit(typed: string | null): void {
    setTyping(false);
    // Escape gives null, which parses to NaN like an empty field, so the old value stays.
    const number = Number.parseFloat(typed ?? '');
    if (!Number.isNaN(number)) change(number);
  }

  return (
    <div className="drag-slider" inert={disabled}>
      <div className="drag-slider-head">
        {label}
        {isTyping ? (
          <InlineInput
            type="number"
            aria-label={label}
            min={min}
            max={max}
            step={step}
            defaultValue={text}
            onDone={commit}
          />
        ) : (
          <button type="button" aria-label={`${label} ${text}`} onClick={() => setTyping(true)}>
            {text}
          </button>
        )}
      </div>
      <div
        className="drag-slider-track"
        role="slider"
        tabIndex={0}
        aria-label={label}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={value}
        onPointerDown={onPointerDown}
        onKeyDown={onKeyDown}
      >
        <div
          className="drag-slider-fill"
          style={{ width: `${clamp((value - min) / (max - min), 0, 1) * 100}%` }}
        />
      </div>
    </div>
  );
}
