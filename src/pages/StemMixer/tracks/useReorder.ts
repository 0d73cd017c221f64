import { type PointerEvent, useCallback, useState } from 'react';
import type { DragIntent } from '@/lib/gestures/dragIntent';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import type { TrackEdits } from '../store/trackEdits';

const MOUSE_HOLD_MS = 160;
const TOUCH_HOLD_MS = 360;
const SCROLL_PX = 8;

const untilScrolled: DragIntent = ({ dy }) => (Math.abs(dy) > SCROLL_PX ? 'abort' : 'wait');

const trackIdAt = (x: number, y: number): string | undefined =>
  document
    .elementsFromPoint(x, y)
    .map((element) => element.closest<HTMLElement>('[data-track-id]')?.dataset.trackId)
    .find(Boolean);

/** Moves a track by a long press on its handle; a whole drag is one undo step. */
export function useReorder(edits: TrackEdits) {
  const drag = usePointerDrag({ holdsScroll: true });
  const [marks, setMarks] = useState<{ draggedId: string; targetId: string } | null>(null);

  const onHandlePress = useCallback(
    (event: PointerEvent, draggedId: string) => {
      event.preventDefault();
      edits.selectTrack(draggedId);
      let undoSaved = false;
      drag.begin(event, {
        longPressMs: event.pointerType === 'mouse' ? MOUSE_HOLD_MS : TOUCH_HOLD_MS,
        intent: untilScrolled,
        onStart: () => setMarks({ draggedId, targetId: draggedId }),
        onMove({ x, y }) {
          const targetId = trackIdAt(x, y);
          if (!targetId || targetId === draggedId) return;
          if (!undoSaved) edits.pushUndoSnapshot();
          undoSaved = true;
          edits.moveTrack(draggedId, targetId);
          setMarks({ draggedId, targetId });
        },
        onFinish: () => setMarks(null),
      });
    },
    [drag, edits],
  );

  return { ...marks, onHandlePress };
}
