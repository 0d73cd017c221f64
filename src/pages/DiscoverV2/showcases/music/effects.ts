/*
 * Turns the note's state into visuals by three routes. Burst pieces are painted on the canvas each
 * frame, the springs' values go to the style sheet as custom properties, and wave rings are DOM
 * elements that animate and remove themselves. The palette ties them together: the canvas looks up
 * colours by tone, and the rings refer to the same CSS variables.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { drawAt, fade, fillGlow } from '@/lib/canvas/paint';
import { createElement } from '@/lib/dom/createElement';
import { clamp } from '@/lib/numbers';
import type { BurstPiece, Note, Tone } from './model/note';

export const PALETTE = {
  warm: ['--dv2-m5-warm', '#c89ad9'],
  glow: ['--dv2-m5-glow', '#ff9966'],
  cool: ['--dv2-m5-cool', '#7ec0e0'],
} as const;

/**
 * The glow's radius of 14 around the centre at 16 leaves a clear 2 px border, so scaling the
 * sprite shows no cut edge.
 */
const SPRITE_PX = 32;
const WAVE_RINGS = [
  { border: 'glow', shadow: 'warm', delayMs: 0 },
  { border: 'warm', shadow: 'glow', delayMs: 90 },
  { border: 'cool', shadow: 'glow', delayMs: 180 },
] as const;

/**
 * Keyed by colour and shared by all frames, so a gradient is painted once for each colour and not
 * once for each sparkle.
 */
const sprites = new Map<string, HTMLCanvasElement>();

function glowSprite(color: string): HTMLCanvasElement {
  const cached = sprites.get(color);
  if (cached) return cached;
  const sprite = Object.assign(document.createElement('canvas'), { width: SPRITE_PX, height: SPRITE_PX });
  const context = sprite.getContext('2d');
  if (context) fillGlow(context, { x: SPRITE_PX / 2, y: SPRITE_PX / 2 }, 14, fade(color, [0.3, 1], [1, 0]));
  sprites.set(color, sprite);
  return sprite;
}

export function drawBurst({ context, palette }: CanvasFrame<Tone>, pieces: BurstPiece[]): void {
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  for (const piece of pieces) {
    const { glyph, sizePx, scale } = piece;
    const color = palette[piece.tone];
    drawAt(context, piece, (piece.rotation * Math.PI) / 180, () => {
      context.scale(scale, scale);
      // The square keeps a piece bright for long and fades it late: 0.75 at half its life, 0.19 at
      // nine tenths.
      context.globalAlpha = 1 - (piece.life / piece.maxLife) ** 2;
      if (glyph) {
        context.font = `${Math.round(sizePx)}px "Cormorant Garamond", "Times New Roman", serif`;
        context.fillStyle = color;
        context.fillText(glyph, 0, 0);
      } else {
        // `sizePx` is half the sprite's side here, whereas for a glyph it is the font size.
        context.drawImage(glowSprite(color), -sizePx, -sizePx, 2 * sizePx, 2 * sizePx);
      }
    });
  }
}

/**
 * Passes the springs' values to the style sheet, which draws the note, its shadow and the charge
 * ring from them.
 */
export function poseNote({ style }: HTMLElement, { scaleY, offsetPx, charge }: Note, clockMs: number): void {
  // Positive when the note is flattened, negative when stretched. At full charge `scaleY` tends to
  // 0.68, so the squash is 0.32, the width 1.176, the shadow's scale 1.264 and its opacity 0.496.
  // The lower bounds keep some shadow under a strongly stretched note.
  const squash = 1 - scaleY.value;
  const values = {
    charge,
    x: `${Math.sin(0.05 * clockMs) * charge ** 2 * 1.6}px`,
    y: `${offsetPx.value}px`,
    'scale-x': 1 + 0.55 * squash,
    'scale-y': scaleY.value,
    'shadow-scale': Math.max(0.4, 1 + 0.55 * squash * 1.5),
    'shadow-opacity': clamp(0.32 + 0.55 * squash, 0.05, 0.65),
  };
  for (const [name, value] of Object.entries(values)) style.setProperty(`--dv2-m5-${name}`, `${value}`);
}

function spawnWaveRing(holder: Element, strength: number, variant: (typeof WAVE_RINGS)[number]): void {
  const ring = holder.appendChild(createElement('i', 'dv2-m5-wave-ring'));
  ring.style.borderColor = `var(${PALETTE[variant.border][0]})`;
  ring.style.boxShadow = `0 0 18px -4px var(${PALETTE[variant.shadow][0]})`;
  // The weakest burst, 0.18, grows its rings to about 320 px in 1890 ms; a full one to 500 px in
  // 2300 ms.
  const size = `${280 + 220 * strength}px`;
  const growth = ring.animate(
    { width: ['10px', size], height: ['10px', size], borderWidth: ['2px', '0.6px'], opacity: [0.9, 0] },
    { duration: 1800 + 500 * strength, delay: variant.delayMs, easing: 'ease-out' },
  );
  // Harmless if a cancelled press has already taken the ring out, since `remove` does nothing on a
  // detached element.
  growth.onfinish = () => ring.remove();
}

export function spawnWaveRings(holder: Element, strength: number): void {
  for (const variant of WAVE_RINGS) spawnWaveRing(holder, strength, variant);
}
