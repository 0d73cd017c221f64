import { useState } from 'react';
import { createKeptCanvas, KeptCanvas } from '@/lib/canvas/KeptCanvas';
import { drawStarfield, STARFIELD_FPS, type StarKind, scatterStars } from '@/lib/canvas/starfield';
import { useCanvas } from '@/lib/canvas/useCanvas';
import { useTheme } from '@/state/theme';

const STARS: StarKind = { count: 200, radius: [0.1, 0.9], opacity: [0.05, 0.45], speed: [0.003, 0.018] };

const canvas = createKeptCanvas({ className: 'match-bg-canvas' });

function Stars({ color }: { color: string }) {
  const [stars] = useState(() => scatterStars(STARS));
  const { ref } = useCanvas({
    maxPixelRatio: 1,
    maxFps: STARFIELD_FPS,
    draw: (frame) => drawStarfield(frame, stars, color),
  });
  return <KeptCanvas canvas={canvas} onAttach={ref} />;
}

export function MatchBackground() {
  const color = useTheme().isSunMode ? 'rgba(10,80,130,0.72)' : 'rgb(180,215,255)';
  return (
    <>
      <Stars key={color} color={color} />
      <div className="match-nebula-bg" />
    </>
  );
}
