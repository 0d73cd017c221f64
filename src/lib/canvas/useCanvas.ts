import { useCallback, useEffect, useRef, useState } from 'react';
import { useLatest } from '../react/useLatest';
import { type CanvasScene, type CanvasSceneOptions, createCanvasScene } from './canvasScene';

export interface CanvasOptions<Color extends string> extends CanvasSceneOptions<Color> {
  /** True by default. A still canvas is repainted after every render of its component. */
  animate?: boolean;
}

/**
 * A canvas scene for `<canvas ref={ref} />`. The callbacks may change with every render; the other options
 * are read once.
 */
export function useCanvas<Color extends string = never>({
  animate = true,
  ...options
}: CanvasOptions<Color>) {
  const latest = useLatest(options);
  const [canvas, setCanvas] = useState<HTMLCanvasElement | null>(null);
  const scene = useRef<CanvasScene | null>(null);

  useEffect(() => {
    if (!canvas) return;
    scene.current = createCanvasScene<Color>(canvas, {
      ...latest.current,
      draw: (frame) => latest.current.draw(frame),
      onResize: (frame) => latest.current.onResize?.(frame),
    });
    return () => {
      scene.current?.dispose();
      scene.current = null;
    };
  }, [canvas, latest]);

  useEffect(() => {
    scene.current?.setAnimating(animate);
    if (!animate) scene.current?.redraw();
  });

  const redraw = useCallback(() => scene.current?.redraw(), []);
  return { ref: setCanvas, canvas, redraw };
}
