import { useEffect, useLayoutEffect, useRef } from 'react';
import { useLatest } from '@/lib/react/useLatest';
import { watchCanvasGestures } from '@/services/insight/model/lifeChart/canvasGestures';
import type { ChartStore } from '@/services/insight/model/lifeChart/chartStore';
import { type ChartDrawing, drawChart } from '@/services/insight/model/lifeChart/drawChart';
import type { PointTexts } from '@/services/insight/model/lifeChart/notation';

interface ChartCanvasProps extends ChartDrawing {
  store: ChartStore;
  onPickPoint(texts: PointTexts): void;
}

export function ChartCanvas({ store, onPickPoint, ...drawing }: ChartCanvasProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const pickPoint = useLatest(onPickPoint);
  const { id, name } = drawing.chart;

  useEffect(
    () => watchCanvasGestures(canvas.current!, store, id, (texts) => pickPoint.current(texts)),
    [store, id, pickPoint],
  );

  // The card renders only when the drawing has changed.
  useLayoutEffect(() => {
    const draw = () => drawChart(canvas.current!, drawing);
    draw();
    window.addEventListener('resize', draw);
    return () => window.removeEventListener('resize', draw);
  });

  return (
    <div className="life-canvas">
      <canvas ref={canvas} role="img" aria-label={name} />
    </div>
  );
}
