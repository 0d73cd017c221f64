import { useEffect, useState } from 'react';
import { createKeptCanvas, KeptCanvas } from '@/lib/canvas/KeptCanvas';
import { drawStarfield, STARFIELD_FPS, scatterStars } from '@/lib/canvas/starfield';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { useTheme } from '@/state/theme';
import { STAR_KINDS, startParticles } from './stars';
import './StarfieldBackground.css';

const canvas = createKeptCanvas({ id: 'bg-canvas' });

export function StarfieldBackground() {
  const { isSunMode } = useTheme();
  const [stars] = useState(() => STAR_KINDS.flatMap(scatterStars));

  const { ref } = useCanvas({
    animate: !isSunMode,
    maxFps: STARFIELD_FPS,
    draw: (frame) => drawStarfield(frame, stars, 'rgb(180,215,255)'),
  });
  useEffect(() => startParticles(), []);

  return <KeptCanvas canvas={canvas} onAttach={ref} />;
}
