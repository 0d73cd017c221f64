import { useEffect, useRef } from 'react';
import { startCanvasLoop } from '../../lib/canvasLoop';
import { scatterStars, startParticles, twinkle } from './stars';
import './StarfieldBackground.css';

const CLOCK_STEP = 0.012;

function startStarfield(canvas: HTMLCanvasElement): () => void {
  const context = canvas.getContext('2d');
  if (!context) return () => {};
  const stars = scatterStars(window.innerWidth, window.innerHeight);
  let sky: CanvasGradient;
  let time = 0;

  const resize = () => {
    const { innerWidth: width, innerHeight: height, devicePixelRatio: ratio = 1 } = window;
    canvas.width = width * ratio;
    canvas.height = height * ratio;
    canvas.style.width = `${width}px`;
    canvas.style.height = `${height}px`;
    context.scale(ratio, ratio);
    sky = context.createRadialGradient(width / 2, height / 2, 0, width / 2, height / 2, width * 0.8);
    sky.addColorStop(0, 'rgba(1,10,28,1)');
    sky.addColorStop(1, 'rgba(0,6,16,1)');
  };
  const draw = () => {
    time += CLOCK_STEP;
    context.fillStyle = sky;
    context.fillRect(0, 0, window.innerWidth, window.innerHeight);
    for (const star of stars) {
      const opacity = twinkle(star, time);
      if (opacity <= 0) continue;
      context.fillStyle = `rgba(180,215,255,${opacity})`;
      context.beginPath();
      context.arc(star.x, star.y, star.radius, 0, 2 * Math.PI);
      context.fill();
    }
  };

  resize();
  window.addEventListener('resize', resize);
  const stopDrawing = startCanvasLoop({ draw });
  return () => {
    stopDrawing();
    window.removeEventListener('resize', resize);
  };
}

export function StarfieldBackground() {
  const canvas = useRef<HTMLCanvasElement>(null);

  useEffect(() => {
    const stopStars = startStarfield(canvas.current!);
    const stopParticles = startParticles();
    return () => {
      stopStars();
      stopParticles();
    };
  }, []);

  return <canvas id="bg-canvas" ref={canvas} />;
}
