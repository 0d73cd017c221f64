import type { KeyboardEvent } from 'react';
import { Slider } from '@/components/controls/Slider/Slider';
import { horizontal } from '@/lib/gestures/dragIntent';
import { clamp } from '@/lib/numbers';
import { formatMsClock } from '@/services/mv/model/formatters';
import { SEGMENT_BOUNDARY_STEP_MS as STEP_MS } from '@/services/mv/model/plans/beatSegmentPlan';

const INTENT = horizontal({ startPx: 9, abortPx: 7, dominance: 1.2 });

interface MvSegmentBoundarySliderProps {
  label: string;
  value: number;
  min: number;
  max: number;
  disabled: boolean;
  onChange(ms: number): void;
  onDragStart?(): void;
}

export function MvSegmentBoundarySlider(props: MvSegmentBoundarySliderProps) {
  const { value, min, max, onChange } = props;

  // The browser would snap to a multiple of the step. A boundary can be on a beat between two, and has to
  // move by exactly one step.
  function onKeyDown(event: KeyboardEvent): void {
    const [earlier, later] = [value - STEP_MS, value + STEP_MS];
    const wanted = {
      ArrowLeft: earlier,
      ArrowDown: earlier,
      ArrowRight: later,
      ArrowUp: later,
      Home: min,
      End: max,
    }[event.key];
    if (wanted === undefined) return;
    event.preventDefault();
    onChange(clamp(wanted, min, max));
  }

  return (
    <Slider
      {...props}
      step={STEP_MS}
      valueText={formatMsClock(value)}
      intent={INTENT}
      onKeyDown={onKeyDown}
    />
  );
}
