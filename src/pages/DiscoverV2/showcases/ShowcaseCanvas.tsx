import { type CanvasOptions, useCanvas } from '@/lib/canvas/useCanvas';
import './ShowcaseCanvas.css';

interface ShowcaseCanvasProps<Color extends string> extends CanvasOptions<Color> {
  /** `area` fills the showcase, `card` reaches a quarter beyond each of its edges, `screen` fills the viewport. */
  extent: 'area' | 'card' | 'screen';
  className?: string;
}

/** A drawing layer that takes no input and is cleared before every frame. */
export function ShowcaseCanvas<Color extends string = never>({
  extent,
  className = '',
  draw,
  ...options
}: ShowcaseCanvasProps<Color>) {
  const { ref } = useCanvas<Color>({
    ...options,
    draw(frame) {
      frame.context.clearRect(0, 0, frame.width, frame.height);
      draw(frame);
    },
  });
  return <canvas ref={ref} className={`dv2-layer dv2-layer-${extent} ${className}`} />;
}
