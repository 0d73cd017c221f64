/*
 * Draws one frame of the darkroom: the photo at its current opacity, a glow in the centre, then
 * the dust on top. dustOf turns the room's phase into rules for moving and fading particles, and
 * drawParticles applies them. Drawing therefore also writes the particles' positions, and the
 * dissolve starts from those the previous frames left behind.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { fade, fillGlow } from '@/lib/canvas/paint';
import { easeOutCubic } from '@/lib/easing';
import { randomBetween } from '@/lib/numbers';
import { type Darkroom, DEVELOP_SECONDS, photoOpacity } from './model/darkroom';
import type { DevelopParticle } from './model/particles';

export const PALETTE = {
  amber: ['--dv2-m7-amber', '#e8a05a'],
  cool: ['--dv2-m7-cool', '#7fa8c9'],
  glow: ['--dv2-m7-glow', '#f0b070'],
} as const;

type Frame = CanvasFrame<keyof typeof PALETTE>;

const DRIFT_PX = 8;
const SHIMMER_PX = 1.1;

/**
 * Fits the photo's longer side to 98% of the layer's shorter side, so it fits in either
 * orientation: 600 x 300 on a 400 x 300 layer becomes 294 x 147. Without a photo the box is a
 * square, which still gives the dust an area to gather in.
 */
function photoBox({ width, height }: Frame, photo: HTMLCanvasElement | null): DOMRect {
  const shape = photo ?? { width: 1, height: 1 };
  const scale = (0.98 * Math.min(width, height)) / Math.max(shape.width, shape.height);
  const [boxWidth, boxHeight] = [shape.width * scale, shape.height * scale];
  return new DOMRect((width - boxWidth) / 2, (height - boxHeight) / 2, boxWidth, boxHeight);
}

function safelight({ phase, seconds, charge }: Darkroom, clock: number): { alpha: number; radius: number } {
  const pulse = 0.04 + 0.02 * Math.sin(0.8 * clock);
  const left = (duration: number) => Math.max(0, 1 - seconds / duration);
  switch (phase) {
    case 'idle':
      return { alpha: pulse, radius: 40 + 12 * Math.sin(0.5 * clock) };
    case 'charging':
      return { alpha: pulse + 0.05 * easeOutCubic(charge), radius: 50 + 40 * easeOutCubic(charge) };
    case 'reveal':
      // A bright flash that dies within 0.45 s over a faint glow that lasts as long as the
      // developing. The radius keeps growing, but from 3 s on alpha is 0.
      return { alpha: 0.16 * left(0.45) + 0.03 * left(DEVELOP_SECONDS), radius: 34 + 130 * seconds };
    case 'dissolve':
      return { alpha: 0.03 * left(1), radius: 60 };
  }
}

/** How a phase treats each particle in this frame. */
interface Dust {
  move(particle: DevelopParticle): void;
  /**
   * Called once per particle, so idle dust can flicker with a random value for each.
   */
  alpha(): number;
  growth: number;
}

function dustOf({ width, height, elapsedMs }: Frame, room: Darkroom, box: DOMRect): Dust {
  const clock = elapsedMs / 1000;
  const { x: left, y: top, width: boxWidth, height: boxHeight } = box;

  if (room.phase === 'reveal') {
    // Reaches 0 after 2.5 s, shortly before the photo is fully opaque at 3 s.
    const presence = Math.max(0, 1 - (1.2 * room.seconds) / DEVELOP_SECONDS);
    return {
      move(particle) {
        const { target, frequency, phase } = particle;
        particle.x = left + target.x * boxWidth + Math.sin(1.6 * clock * frequency + phase) * SHIMMER_PX;
        particle.y = top + target.y * boxHeight + Math.cos(1.3 * clock * frequency + phase) * SHIMMER_PX;
      },
      alpha: () => 0.6 * presence,
      growth: 0.3 * presence,
    };
  }
  if (room.phase === 'dissolve') {
    // The only phase that moves particles from where they are. Each frame closes at most 12% of
    // the remaining gap: at a progress of 0.5, a gap of 100 px shrinks by 6.
    const progress = easeOutCubic(room.seconds);
    return {
      move(particle) {
        particle.x += (particle.base.x * width - particle.x) * 0.12 * progress;
        particle.y += (particle.base.y * height - particle.y) * 0.12 * progress;
      },
      alpha: () => 0.05 + 0.21 * progress,
      growth: 0,
    };
  }
  // Idle has no charge, so the pull is 0 and particles just drift around their base. Half a charge
  // already pulls them 87.5% of the way; a full one puts them exactly on target, with the drift
  // gone.
  const pull = easeOutCubic(room.charge);
  return {
    move(particle) {
      const { base, target, frequency, phase } = particle;
      const x = base.x * width + Math.sin(clock * frequency + phase) * DRIFT_PX * (1 - pull);
      const y = base.y * height + Math.cos(0.7 * clock * frequency + phase + 1) * DRIFT_PX * (1 - pull);
      particle.x = x + (left + target.x * boxWidth - x) * pull;
      particle.y = y + (top + target.y * boxHeight - y) * pull;
    },
    alpha: room.phase === 'idle' ? () => randomBetween(0.2, 0.42) : () => 0.3 + 0.55 * pull,
    growth: 0.35 * pull,
  };
}

function drawParticles({ context, palette }: Frame, particles: DevelopParticle[], dust: Dust): void {
  // One pass per colour, since changing the fill style is the expensive part.
  for (const tone of ['cool', 'amber'] as const) {
    context.fillStyle = palette[tone];
    for (const particle of particles) {
      if (particle.tone !== tone) continue;
      // Must come before the alpha check. Dust that has faded out during a reveal still follows
      // its target, so the dissolve sets out from the photo.
      dust.move(particle);
      const alpha = dust.alpha();
      if (alpha < 0.01) continue;
      // The particle's size is half a side: 0.5 with a growth of 0.35 gives a square of 1.7 px.
      const side = 2 * (particle.size + dust.growth);
      context.globalAlpha = alpha;
      context.fillRect(particle.x - side / 2, particle.y - side / 2, side, side);
    }
  }
  // The context keeps its alpha between frames, so what is drawn next would otherwise be faded
  // too.
  context.globalAlpha = 1;
}

export function drawDarkroom(
  frame: Frame,
  room: Darkroom,
  particles: DevelopParticle[],
  photo: HTMLCanvasElement | null,
): void {
  const { context, width, height, palette } = frame;
  const box = photoBox(frame, photo);
  const opacity = photoOpacity(room);
  if (photo && opacity > 0) {
    context.globalAlpha = opacity;
    context.drawImage(photo, box.x, box.y, box.width, box.height);
    context.globalAlpha = 1;
  }
  const { alpha, radius } = safelight(room, frame.elapsedMs / 1000);
  fillGlow(
    context,
    { x: width / 2, y: height / 2 },
    radius,
    fade(palette.glow, [0, alpha], [0.35, 0.4 * alpha], [1, 0]),
  );
  drawParticles(frame, particles, dustOf(frame, room, box));
}
