import type { CSSProperties, KeyboardEventHandler } from 'react';
import { type DragIntent, horizontal } from '@/lib/gestures/dragIntent';
import { useSliderDrag } from '@/lib/gestures/useSliderDrag';
import { clamp } from '@/lib/numbers';
import './Slider.css';

export interface SliderProps {
  label: string;
  value: number;
  min: number;
  max: number;
  step?: number;
  /** The value as screen readers announce it. */
  valueText?: string;
  disabled?: boolean;
  intent?: DragIntent;
  /** Added to the track's classes; the class may set `--slider-color`. */
  className?: string;
  onChange: (value: number) => void;
  onDragStart?: () => void;
  onDragEnd?: () => void;
  /** Call `preventDefault` to replace the browser's own key handling. */
  onKeyDown?: KeyboardEventHandler;
}

const DEFAULT_INTENT = horizontal({ startPx: 8 });
/** Enough for any step, and removes the rounding errors of steps such as 0.1. */
const DECIMALS = 6;

/** A slider that doesn't change when the user scrolls vertically across it. */
export function Slider({
  label,
  value,
  min,
  max,
  step = 1,
  valueText,
  disabled = false,
  intent = DEFAULT_INTENT,
  className = '',
  onChange,
  onDragStart,
  onDragEnd,
  onKeyDown,
}: SliderProps) {
  const { isDragging, onPointerDown } = useSliderDrag({
    intent,
    disabled,
    onDragStart,
    onDragEnd,
    onRatio(ratio) {
      const snapped = Math.round((min + ratio * (max - min)) / step) * step;
      onChange(clamp(Number(snapped.toFixed(DECIMALS)), min, max));
    },
  });
  const filled = max > min ? clamp((value - min) / (max - min), 0, 1) : 0;

  return (
    <div
      className={`touch-slider ${className}`.trim()}
      data-dragging={isDragging || undefined}
      style={{ '--slider-filled': `${filled * 100}%` } as CSSProperties}
      onPointerDown={onPointerDown}
    >
      {/* For the keyboard and screen readers only; the pointer never reaches it. */}
      <input
        type="range"
        aria-label={label}
        aria-valuetext={valueText}
        {...{ value, min, max, step, disabled, onKeyDown }}
        onChange={(event) => onChange(event.currentTarget.valueAsNumber)}
      />
      <span className="touch-slider-thumb" />
    </div>
  );
}
