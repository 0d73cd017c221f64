import { distance, type Point, pointOf } from '@/lib/gestures/geometry';
import { createPinchTracker } from '@/lib/gestures/pinch';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { type CuePatch, FONT_SIZE_RANGE, POSITION_X_RANGE, POSITION_Y_RANGE } from '../model/cueEdits';

type Pointer = Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>;
type Range = { min: number; max: number };

export interface CuePress {
  cue: MvSubtitle;
  isOnHandle: boolean;
  frame: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>;
  box: Pick<DOMRect, 'width' | 'height'>;
}

/** If the bounds cross, the lower one applies. */
const within = (value: number, { min, max }: Range): number => Math.max(min, Math.min(max, value));

/** The new position on one axis, in percent of the frame, so that the whole box stays inside. */
function movedPosition(start: number, movedPx: number, boxPx: number, framePx: number, range: Range): number {
  const percent = (px: number) => (px / Math.max(1, framePx)) * 100;
  const half = percent(boxPx / 2);
  return within(start + percent(movedPx), {
    min: Math.max(range.min, half),
    max: Math.min(range.max, 100 - half),
  });
}

const resized = (cue: MvSubtitle, scale: number): CuePatch => ({
  font_size: within(cue.font_size * scale, FONT_SIZE_RANGE),
});

function dragPatch({ cue, isOnHandle, frame, box }: CuePress, start: Point, point: Point): CuePatch {
  if (isOnHandle) {
    const anchor = {
      x: frame.left + (frame.width * cue.position_x) / 100,
      y: frame.top + (frame.height * cue.position_y) / 100,
    };
    return resized(cue, distance(point, anchor) / Math.max(1, distance(start, anchor)));
  }
  return {
    position_x: movedPosition(cue.position_x, point.x - start.x, box.width, frame.width, POSITION_X_RANGE),
    position_y: movedPosition(cue.position_y, point.y - start.y, box.height, frame.height, POSITION_Y_RANGE),
  };
}

/** One finger moves a cue or resizes it by its handle; two fingers resize it by pinching. */
export function createSubtitleGesture() {
  const tracker = createPinchTracker();
  /** Null between gestures, and after a pinch until the last finger is lifted. */
  let gesture: { press: CuePress; start: Point } | null = null;

  return {
    isUnderWay: (): boolean => tracker.pointers.size > 0,

    down(pointer: Pointer, press: CuePress): void {
      if (tracker.pointers.size >= 2) return;
      tracker.down(pointer);
      gesture = { press, start: pointOf(pointer) };
    },

    move(pointer: Pointer): { cueId: string; patch: CuePatch } | null {
      const pinch = tracker.move(pointer);
      if (!gesture || !tracker.pointers.has(pointer.pointerId)) return null;
      const { press, start } = gesture;
      const patch = pinch ? resized(press.cue, pinch.scale) : dragPatch(press, start, pointOf(pointer));
      return { cueId: press.cue.id, patch };
    },

    up(pointer: Pointer): void {
      if (tracker.up(pointer)) gesture = null;
    },
  };
}
