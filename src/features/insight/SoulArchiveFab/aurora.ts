/*
 * Draws glowing ribbons that spiral inwards, one frame per call. Each ribbon gets its random shape
 * and speed once, when the aurora is created; after that, the returned function keeps turning the
 * same ribbon objects, so every call changes them. The turning advances by frame, while the waves
 * follow the elapsed time.
 */
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { randomBetween } from '@/lib/numbers';

const RIBBON_COUNT = 5;
const SEGMENT_COUNT = 40;
/** Each ribbon winds around by this angle, while its radius shrinks by this share. */
const WINDING_RADIANS = 1.2 * Math.PI;
/**
 * At its inner end, a ribbon keeps 1 - 0.6 = 40% of its orbit.
 */
const INWARD_SHARE = 0.6;
const WAVE_RADIANS_PER_MS = 0.002;
const HEAD_RADIUS_PX = 1.2;
const GLOW_PX = 6;

/** Saturation, lightness and alpha, to be appended to a ribbon's hue. */
const INKS = {
  dark: { line: '55%, 62%, 0.35', glow: '50%, 52%, 0.25', head: '55%, 62%, 0.55' },
  light: { line: '85%, 22%, 0.6', glow: '85%, 20%, 0.4', head: '85%, 24%, 0.75' },
};

/**
 * The start angles are spread evenly, 72° apart for five ribbons. The shares are relative to the
 * radius, so the drawing scales with its canvas.
 */
const createRibbon = (index: number) => ({
  angle: (index * 2 * Math.PI) / RIBBON_COUNT,
  radiansPerFrame: randomBetween(0.008, 0.014),
  orbitShare: randomBetween(0.4, 0.75),
  waveShare: randomBetween(0.1, 0.25),
  waveFrequency: randomBetween(2, 4),
  phase: randomBetween(0, 2 * Math.PI),
  hue: randomBetween(190, 220),
  lineWidth: randomBetween(0.6, 1.4),
});

/** Creates a random aurora and returns the function that draws it. */
export function createAurora(isLight: boolean): (frame: CanvasFrame) => void {
  const ribbons = Array.from({ length: RIBBON_COUNT }, (_, index) => createRibbon(index));
  const ink = isLight ? INKS.light : INKS.dark;

  return ({ context, width, height, elapsedMs }) => {
    const radius = Math.min(width, height) / 2;
    // Turns a direction and a distance from the centre into canvas coordinates; `sideways` moves
    // the point at right angles to that direction.
    const pointAt = (direction: number, distance: number, sideways = 0): [number, number] => [
      width / 2 + distance * Math.cos(direction) - sideways * Math.sin(direction),
      height / 2 + distance * Math.sin(direction) + sideways * Math.cos(direction),
    ];

    context.clearRect(0, 0, width, height);
    for (const ribbon of ribbons) {
      ribbon.angle += ribbon.radiansPerFrame;
      const orbit = radius * ribbon.orbitShare;
      const wavePhase = elapsedMs * WAVE_RADIANS_PER_MS + ribbon.phase;

      context.beginPath();
      for (let segment = 0; segment <= SEGMENT_COUNT; segment++) {
        const along = segment / SEGMENT_COUNT;
        const wave = Math.sin(Math.PI * ribbon.waveFrequency * along + wavePhase) * radius * ribbon.waveShare;
        const direction = ribbon.angle + WINDING_RADIANS * along;
        // The factor `along` lets the wave grow from 0, so the line starts exactly at the head's
        // dot. With a radius of 50 and an orbit share of 0.5, the distance shrinks from 25 to 10.
        context.lineTo(...pointAt(direction, orbit * (1 - INWARD_SHARE * along), wave * along));
      }
      context.lineWidth = ribbon.lineWidth;
      context.strokeStyle = `hsla(${ribbon.hue}, ${ink.line})`;
      context.shadowColor = `hsla(${ribbon.hue}, ${ink.glow})`;
      context.shadowBlur = GLOW_PX;
      context.stroke();

      // The context keeps its settings, so without this the head would glow, too.
      context.shadowBlur = 0;
      context.fillStyle = `hsla(${ribbon.hue}, ${ink.head})`;
      context.beginPath();
      context.arc(...pointAt(ribbon.angle, orbit), HEAD_RADIUS_PX, 0, 2 * Math.PI);
      context.fill();
    }
  };
}
