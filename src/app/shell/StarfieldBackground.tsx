import { useEffect, useState } from 'react';
import { drawStarfield, scatterStars } from '@/lib/canvas/starfield';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { useTheme } from '@/state/theme';
import { STAR_KINDS, startParticles } from './stars';
import './StarfieldBackground.css';

export function StarfieldBackground() {
  const { isSunMode } = useTheme();
  const [stars] = useState(() => STAR_KINDS.flatMap(scatterStars));

  const { ref } = useCanvas({
    animate: !isSunMode,
    draw: (frame) => drawStarfield(frame, stars, 'rgb(180,215,255)'),
  });
  useEffect(() => startParticles(), []);

  return <canvas id="bg-canvas" ref={ref} />;
}
