import { useEffect, useState } from 'react';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { useTheme } from '@/state/theme';
import { scatterStars, startParticles, twinkle } from './stars';
import './StarfieldBackground.css';

/** The clock of the stars goes on by 0.012 in each frame of a usual display. */
const CLOCK_PER_MS = (0.012 * 60) / 1000;

export function StarfieldBackground() {
  const { isSunMode } = useTheme();
  const [stars] = useState(() => scatterStars(window.innerWidth, window.innerHeight));

  const { ref } = useCanvas({
    animate: !isSunMode,
    draw({ context, width, height, elapsedMs }) {
      context.clearRect(0, 0, width, height);
      context.fillStyle = 'rgb(180,215,255)';
      for (const star of stars) {
        const opacity = twinkle(star, elapsedMs * CLOCK_PER_MS);
        if (opacity <= 0) continue;
        context.globalAlpha = opacity;
        context.beginPath();
        context.arc(star.x, star.y, star.radius, 0, 2 * Math.PI);
        context.fill();
      }
    },
  });
  useEffect(() => startParticles(), []);

  return <canvas id="bg-canvas" ref={ref} />;
}
