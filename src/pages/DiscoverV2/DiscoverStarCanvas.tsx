import { useState } from 'react';
import { createKeptCanvas, KeptCanvas } from '@/lib/canvas/KeptCanvas';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { createStars, driftStar, starOpacity } from './model/stars';
import { usePlayerFullscreen } from './usePlayerFullscreen';

const FRAMES_PER_SECOND = 30;
const TIME_PER_FRAME = 0.024;

const canvas = createKeptCanvas({ className: 'dv2-stars' });

export function DiscoverStarCanvas() {
  const [sky] = useState(() => ({ stars: createStars(window.innerWidth, window.innerHeight), time: 0 }));
  const { ref } = useCanvas({
    animate: !usePlayerFullscreen(),
    maxFps: FRAMES_PER_SECOND,
    maxPixelRatio: 1,
    palette: { star: ['--dv2-particle', 'rgb(236, 233, 226)'] },
    draw({ context, width, height, palette }) {
      sky.time += TIME_PER_FRAME;
      context.clearRect(0, 0, width, height);
      context.fillStyle = palette.star;
      for (const star of sky.stars) {
        driftStar(star, width, height);
        const opacity = starOpacity(star, sky.time);
        if (opacity <= 0) continue;
        context.globalAlpha = opacity;
        context.beginPath();
        context.arc(star.x, star.y, star.radius, 0, 2 * Math.PI);
        context.fill();
      }
    },
  });
  return <KeptCanvas canvas={canvas} onAttach={ref} />;
}
