import { type CanvasFrame, createCanvasScene } from '@/lib/canvas/canvasScene';
import { createElement } from '@/lib/dom/createElement';

const PARTICLE_COUNT = 60;
const LINK_DISTANCE_PX = 120;
const LINK_ALPHA = 0.04;
const SPEED_RANGE_PX_PER_FRAME = 0.15;

/** The light themes have no particles. */
const PALETTES: Partial<Record<string, { hues: number[]; alphaFactor: number; linkRgb: string }>> = {
  cosmos: { hues: [260, 40], alphaFactor: 1, linkRgb: '125, 94, 255' },
  void: { hues: [160], alphaFactor: 4 / 3, linkRgb: '0, 255, 160' },
};

const createParticle = ({ width, height }: CanvasFrame) => ({
  x: Math.random() * width,
  y: Math.random() * height,
  radius: 0.3 + 1.5 * Math.random(),
  vx: (Math.random() - 0.5) * SPEED_RANGE_PX_PER_FRAME,
  vy: (Math.random() - 0.5) * SPEED_RANGE_PX_PER_FRAME,
  alpha: 0.05 + 0.3 * Math.random(),
});

type Particle = ReturnType<typeof createParticle>;

function wrap(position: number, size: number): number {
  if (position < 0) return size;
  return position > size ? 0 : position;
}

function drawLinks(context: CanvasRenderingContext2D, particles: Particle[], rgb: string): void {
  context.lineWidth = 0.5;
  particles.forEach((from, index) => {
    for (const to of particles.slice(index + 1)) {
      const distance = Math.hypot(from.x - to.x, from.y - to.y);
      if (distance >= LINK_DISTANCE_PX) continue;
      context.strokeStyle = `rgba(${rgb}, ${LINK_ALPHA * (1 - distance / LINK_DISTANCE_PX)})`;
      context.beginPath();
      context.moveTo(from.x, from.y);
      context.lineTo(to.x, to.y);
      context.stroke();
    }
  });
}

/** Runs until the page is closed, and follows the body's theme. */
export function startParticleBackground(): void {
  const canvas = createElement('canvas', 'particle-background');
  document.body.prepend(canvas);
  let particles: Particle[] | undefined;

  function draw(frame: CanvasFrame): void {
    const { context, width, height } = frame;
    context.clearRect(0, 0, width, height);
    const palette = PALETTES[document.body.dataset.theme ?? ''];
    if (!palette) return;

    particles ??= Array.from({ length: PARTICLE_COUNT }, () => createParticle(frame));
    for (const particle of particles) {
      particle.x = wrap(particle.x + particle.vx, width);
      particle.y = wrap(particle.y + particle.vy, height);
      const hue = palette.hues[Math.floor(Math.random() * palette.hues.length)];
      context.fillStyle = `hsla(${hue}, 60%, 70%, ${particle.alpha * palette.alphaFactor})`;
      context.beginPath();
      context.arc(particle.x, particle.y, particle.radius, 0, 2 * Math.PI);
      context.fill();
    }
    drawLinks(context, particles, palette.linkRgb);
  }

  createCanvasScene(canvas, { draw, maxPixelRatio: 2 })?.setAnimating(true);
}
