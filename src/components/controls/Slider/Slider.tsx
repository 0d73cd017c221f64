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
  /** The value as it is read out. */
  valueText?: string;
  disabled?: boolean;
  intent?: DragIntent;
  /** Added to the track's class; it may set `--slider-color`. */
  className?: string;
  onChange: (value: number) => void;
  onDragStart?: () => void;
  onDragEnd?: () => void;
  /** Prevent the default to replace the browser's own keys. */
  onKeyDown?: KeyboardEventHandler;
}

const DEFAULT_INTENT = horizontal({ startPx: 8 });
/** Enough for any step, and hides the binary error of multiplying by one such as 0.1. */
const DECIMALS = 6;

/** A slider that a vertical swipe scrolls past without changing it. */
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
      {/* Serves the keyboard and screen readers; the pointer never reaches it. */}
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
