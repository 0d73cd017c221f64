import { type CanvasFrame, createCanvasScene } from '@/lib/canvas/canvasScene';
import { FULL_TURN, fillDisc } from '@/lib/canvas/paint';
import { polar } from '@/lib/gestures/geometry';
import { randomBetween } from '@/lib/numbers';

const MAX_STARS = 200;
const AREA_PER_STAR_PX2 = 4000;
const GLOWS_ABOVE_PX = 0.8;
const DUST_COUNT = 40;
const ARM_POINTS = 80;
const TIME_PER_FRAME = 0.016;

const createStars = ({ width, height }: CanvasFrame) =>
  Array.from({ length: Math.min(MAX_STARS, Math.floor((width * height) / AREA_PER_STAR_PX2)) }, () => ({
    x: randomBetween(0, width),
    y: randomBetween(0, height),
    radius: randomBetween(0.2, 1.4),
    phase: randomBetween(0, FULL_TURN),
    speed: randomBetween(0.3, 1.5),
    hue: randomBetween(190, 220),
  }));

const createDust = ({ width, height }: CanvasFrame) =>
  Array.from({ length: DUST_COUNT }, () => ({
    angle: randomBetween(0, FULL_TURN),
    distance: 60 + randomBetween(0, 0.35 * Math.min(width, height)),
    speed: randomBetween(0.001, 0.004),
    size: randomBetween(0.4, 1.6),
    alpha: randomBetween(0.05, 0.2),
    phase: randomBetween(0, FULL_TURN),
  }));

const aroundCenter = ({ width, height }: CanvasFrame, radius: number, angle: number) =>
  polar(angle, radius, { x: 0.5 * width, y: 0.35 * height });

function drawSpiralArms(frame: CanvasFrame, time: number): void {
  const { context } = frame;
  context.save();
  context.globalCompositeOperation = 'lighter';
  context.lineWidth = 1.2 + 0.4 * Math.sin(0.3 * time);
  for (const arm of [0, 1]) {
    context.beginPath();
    for (let index = 0; index < ARM_POINTS; index++) {
      const { x, y } = aroundCenter(frame, 4 + 2.8 * index, arm * Math.PI + 0.1 * index + 0.15 * time);
      context.lineTo(x, y);
    }
    context.strokeStyle = `rgba(91, 200, 250, ${0.03 + 0.015 * Math.sin(0.4 * time + arm)})`;
    context.stroke();
  }
  context.restore();
}

/** Animates a new random sky, and another after every resize. The cleanup function also clears the canvas. */
export function initStarField(canvas: HTMLCanvasElement): () => void {
  let stars: ReturnType<typeof createStars> = [];
  let dust: ReturnType<typeof createDust> = [];
  let time = 0;

  function draw(frame: CanvasFrame): void {
    const { context, width, height } = frame;
    time += TIME_PER_FRAME;
    context.clearRect(0, 0, width, height);
    for (const { x, y, radius, phase, speed, hue } of stars) {
      const twinkle = 0.3 + 0.7 * Math.abs(Math.sin(time * speed + phase));
      fillDisc(context, { x, y }, radius * twinkle, `hsla(${hue}, 70%, 80%, ${0.15 + 0.35 * twinkle})`);
      if (radius > GLOWS_ABOVE_PX)
        fillDisc(context, { x, y }, 3 * radius * twinkle, `hsla(${hue}, 60%, 70%, ${0.02 * twinkle})`);
    }
    drawSpiralArms(frame, time);
    for (const grain of dust) {
      grain.angle += grain.speed;
      const point = aroundCenter(frame, grain.distance + 3 * Math.sin(time + 3 * grain.angle), grain.angle);
      const alpha = grain.alpha * (0.4 + 0.6 * Math.sin(1.5 * time + grain.phase));
      fillDisc(context, point, grain.size, `rgba(168, 216, 240, ${alpha})`);
    }
  }

  const scene = createCanvasScene(canvas, {
    draw,
    maxPixelRatio: 2,
    onResize(frame) {
      stars = createStars(frame);
      dust = createDust(frame);
    },
  });
  scene?.setAnimating(true);
  return () => {
    scene?.dispose();
    canvas.getContext('2d')?.clearRect(0, 0, canvas.width, canvas.height);
  };
}
