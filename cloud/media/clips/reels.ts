import { encodeImage, type ImageExtension } from '../images';
import { openImage } from '../openImage';
import { paint } from '../painting/paint';
import { synthesizeTune } from '../tunes/tunes';
import { decodeWav } from '../wav';
import type { Reel } from './cuts';
import { type Cut, frameAt, renderFilm, ZOOM } from './film';
import { encodeOpus } from './soundtrack';
import { drawSpriteSheet } from './sprites';

const MAX_TUNE_SECONDS = 20;

export async function openReel({ size, cuts, images, seed }: Reel): Promise<Cut[]> {
  const openStill = async (url: string): Promise<Cut['still']> => {
    const image = images[url] && (await openImage(images[url]));
    const larger = { width: Math.round(size.width * ZOOM), height: Math.round(size.height * ZOOM) };
    return image || paint(seed, larger).canvas;
  };
  const stills = new Map<string, Cut['still']>();
  for (const [url] of cuts) if (!stills.has(url)) stills.set(url, await openStill(url));
  return cuts.map(([url, seconds]) => ({ still: stills.get(url)!, seconds }));
}

/** Every clip has a tune of its own, which is repeated. */
export async function renderClip(reel: Reel): Promise<Uint8Array<ArrayBuffer>> {
  const filmSeconds = reel.cuts.reduce((sum, [, length]) => sum + length, 0);
  const seconds = Math.min(filmSeconds, MAX_TUNE_SECONDS);
  const tune = decodeWav(synthesizeTune(reel.seed, seconds))!;
  return renderFilm(await openReel(reel), reel.size, encodeOpus(tune, seconds));
}

export const drawPoster = async (reel: Reel, extension: ImageExtension) =>
  encodeImage(frameAt(await openReel(reel), reel.size, 0), extension);

export const drawSprite = async (reel: Reel, seconds: number, extension: ImageExtension) =>
  encodeImage(drawSpriteSheet(await openReel(reel), reel.size, seconds), extension);
