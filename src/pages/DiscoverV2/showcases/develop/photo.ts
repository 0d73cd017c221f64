/*
 * Loads the darkroom photo and derives two things from it: a copy with faded edges for drawing,
 * and points on its bright areas for the dust. Only a failed load rejects; without a canvas the
 * image is null or the targets are empty.
 */
import { drawScaled, loadImageElement } from '@/lib/canvas/imageCanvas';
import { fade, fillGlow } from '@/lib/canvas/paint';
import type { Point } from '@/lib/gestures/geometry';
import { PARTICLE_COUNT, sampleImageTargets } from './model/particles';

const PHOTO_URL = '/assets/AAA (1).png';
const GRID_SIDE = 110;

export interface DevelopPhoto {
  image: HTMLCanvasElement | null;
  targets: Point[];
}

function buildVignettedPhoto(photo: HTMLImageElement): HTMLCanvasElement | null {
  const { width, height } = photo;
  const copy = drawScaled(photo, { width, height });
  const context = copy?.getContext('2d');
  if (!context) return null;
  // Keeps the photo only where the glow is drawn, by the glow's alpha. Full strength reaches 48%
  // of the radius, and beyond it the copy becomes transparent.
  context.globalCompositeOperation = 'destination-in';
  const falloff = fade('#000', [0.48, 1], [0.72, 0.58], [0.9, 0.16], [1, 0]);
  fillGlow(context, { x: width / 2, y: height / 2 }, 0.62 * Math.min(width, height), falloff);
  return copy;
}

function findTargets(photo: HTMLImageElement): Point[] {
  try {
    // The square grid distorts the photo, which does no harm because targets are fractions of each
    // side.
    const grid = drawScaled(photo, { width: GRID_SIDE, height: GRID_SIDE })?.getContext('2d');
    return grid ? sampleImageTargets(grid.getImageData(0, 0, GRID_SIDE, GRID_SIDE), PARTICLE_COUNT) : [];
  } catch {
    // Privacy settings may forbid reading a canvas; the photo can be shown all the same.
    return [];
  }
}

export async function loadDevelopPhoto(): Promise<DevelopPhoto> {
  const photo = await loadImageElement(PHOTO_URL, 'The darkroom photo did not load');
  return { image: buildVignettedPhoto(photo), targets: findTargets(photo) };
}
