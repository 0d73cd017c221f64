import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { drawStarfield, STARFIELD_FPS, scatterStars } from '@/lib/canvas/starfield';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { useTheme } from '@/state/theme';
import { STAR_KINDS, startParticles } from './stars';
import './StarfieldBackground.css';

/** Outlives the layout: allocating a screen-sized canvas would be the slowest step of every change of tab. */
const canvas = Object.assign(document.createElement('canvas'), { id: 'bg-canvas' });

export function StarfieldBackground() {
  const { isSunMode } = useTheme();
  const [stars] = useState(() => STAR_KINDS.flatMap(scatterStars));

  const host = useRef<HTMLDivElement>(null);

  const { ref: attachScene } = useCanvas({
    animate: !isSunMode,
    maxFps: STARFIELD_FPS,
    draw: (frame) => drawStarfield(frame, stars, 'rgb(180,215,255)'),
  });
  useLayoutEffect(() => {
    host.current!.append(canvas);
    attachScene(canvas);
    return () => canvas.remove();
  }, [attachScene]);
  useEffect(() => startParticles(), []);

  return <div ref={host} />;
}
