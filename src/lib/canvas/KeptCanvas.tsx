import { type HTMLAttributes, useLayoutEffect, useRef } from 'react';

interface KeptCanvasProps extends HTMLAttributes<HTMLDivElement> {
  /** From `createKeptCanvas`. It can be shown in one place at a time. */
  canvas: HTMLCanvasElement;
  /** The `ref` of `useCanvas`. */
  onAttach(canvas: HTMLCanvasElement): void;
}

export const createKeptCanvas = (attributes: { id: string } | { className: string }): HTMLCanvasElement =>
  Object.assign(document.createElement('canvas'), attributes);

/**
 * Shows a canvas that outlives the component, since allocating a screen-sized one is the slowest step of a
 * change of tab. Its pixels stay in memory, so this is for the few that the user returns to all the time.
 */
export function KeptCanvas({ canvas, onAttach, ...handlers }: KeptCanvasProps) {
  const host = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    host.current!.append(canvas);
    onAttach(canvas);
    return () => canvas.remove();
  }, [canvas, onAttach]);

  return <div ref={host} style={{ display: 'contents' }} {...handlers} />;
}
