/*
 * Shows a dialog as a sheet at the bottom edge and lets its height be changed by dragging or with
 * the arrow keys. The handle measures the sheet and reports a height in px; the sheet keeps it as
 * state and passes it back to the panel as a style.
 */
import { type KeyboardEvent, useRef, useState } from 'react';
import { useHeightDrag } from '@/lib/gestures/useHeightDrag';
import { clamp } from '@/lib/numbers';
import { Dialog, type DialogClassNames, type DialogProps } from './Dialog';

interface SheetHandle {
  label: string;
  /** The minimum and maximum height in px while dragging; called at every press. */
  limits(): { min: number; max: number };
}

export interface BottomSheetProps extends Omit<DialogProps, 'lead'> {
  /** Adds a handle with which the sheet can be resized. */
  handle?: SheetHandle;
  classNames?: DialogClassNames & { handle?: string };
}

const KEY_STEPS_PX: Record<string, number> = { ArrowUp: 40, ArrowDown: -40 };

/** A dialog that slides in from the bottom edge, open while it is mounted. */
export function BottomSheet({ handle, classNames, panelProps, ...dialog }: BottomSheetProps) {
  // Null until the first resize, so that the style sheet decides the height. After that the chosen
  // height wins, and `maxHeight` is lifted so as not to cut it off.
  const [height, setHeight] = useState<number | null>(null);
  const style = height === null ? panelProps?.style : { ...panelProps?.style, height, maxHeight: 'none' };

  return (
    <Dialog
      {...dialog}
      classNames={{ overlay: 'bottom-sheet-overlay', panel: 'bottom-sheet', ...classNames }}
      panelProps={{ ...panelProps, style }}
      lead={handle && <Handle {...handle} className={classNames?.handle} onResize={setHeight} />}
    />
  );
}

interface HandleProps extends SheetHandle {
  className?: string;
  onResize: (heightPx: number) => void;
}

function Handle({ label, limits, className = 'bottom-sheet-handle', onResize }: HandleProps) {
  const button = useRef<HTMLButtonElement>(null);
  // Measures the handle's parent, so the handle must be a direct child of the element that is
  // resized.
  const measure = () => ({ height: button.current?.parentElement?.offsetHeight ?? 0, ...limits() });
  const { onPointerDown } = useHeightDrag({ measure, onResize });

  function onKeyDown(event: KeyboardEvent): void {
    const step = KEY_STEPS_PX[event.key];
    // Other keys, such as Tab and Enter, keep their usual effect.
    if (!step) return;
    event.preventDefault();
    const { height, min, max } = measure();
    // From 300 px with a maximum of 320, ArrowUp asks for 340 and gets 320.
    onResize(clamp(height + step, min, max));
  }

  return (
    <button
      ref={button}
      type="button"
      className={className}
      aria-label={label}
      onPointerDown={onPointerDown}
      onKeyDown={onKeyDown}
    />
  );
}
