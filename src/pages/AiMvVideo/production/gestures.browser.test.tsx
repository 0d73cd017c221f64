/*
 * Checks the timeline's zoom gestures and the slider's keys with real DOM events. The callbacks
 * are spies that don't feed their values back, so zoom stays 2 and the boundary stays 12337
 * throughout, and each expected number is counted from there.
 */
import { mount } from '@testing/renderHook';
import type { ReactNode } from 'react';
import { expect, it, vi } from 'vitest';
import { MvSegmentBoundarySlider } from './MvSegmentBoundarySlider';
import { useTimelineZoom } from './useTimelineZoom';

const rendered = (view: ReactNode) => mount(view).container.firstElementChild!;

function Area({ zoom, onZoomChange }: { zoom: number; onZoomChange(zoom: number): void }) {
  return <section ref={useTimelineZoom(zoom, onZoomChange)} />;
}

it('zooms by pinch and by the wheel with the control key', () => {
  const onZoomChange = vi.fn();
  const area = rendered(<Area zoom={2} onZoomChange={onZoomChange} />);
  // A plain Event with a touches array stands for two fingers, one at 0 and one at px.
  const spread = (type: string, px: number) => {
    const touches = [0, px].map((clientX) => ({ clientX, clientY: 0 }));
    area.dispatchEvent(Object.assign(new Event(type), { touches }));
  };
  spread('touchstart', 100);
  for (const px of [101, 118.5, 900, 5]) spread('touchmove', px);
  for (const ctrlKey of [false, true]) area.dispatchEvent(new WheelEvent('wheel', { deltaY: 100, ctrlKey }));
  // The pinch starts at 100 px, so 118.5 px means 2 × 1.185 = 2.37, reported as 2.35. 101 px is
  // too little to report, 900 and 5 px end at the limits 4 and 1, and the wheel counts just with
  // the control key.
  expect(onZoomChange.mock.calls.flat()).toEqual([2.35, 4, 1, 1.5]);
});

it('moves a boundary by keys without rounding it', () => {
  const onChange = vi.fn();
  const slider = rendered(
    <MvSegmentBoundarySlider
      label="End"
      value={12_337}
      min={12_300}
      max={15_000}
      disabled={false}
      onChange={onChange}
    />,
  );
  for (const key of ['ArrowRight', 'ArrowDown', 'End', 'a']) {
    slider.querySelector('input')!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  }
  // ArrowRight adds 50. ArrowDown would give 12287 and is held at the min, End gives the max, and
  // "a" does nothing.
  expect(onChange.mock.calls.flat()).toEqual([12_387, 12_300, 15_000]);
});
