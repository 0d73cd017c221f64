import { loadImage } from '@napi-rs/canvas';
import { encodeImage, type ImageExtension } from '../images';
import { paint } from '../painting/paint';
import type { Size } from '../ratios';
import type { CutList } from './cuts';
import { type Cut, frameAt, renderFilm, ZOOM } from './film';
import { drawSpriteSheet } from './sprites';

/** Everything that the rendering thread needs to make a film. */
export interface Reel {
  size: Size;
  cuts: CutList;
  /** By the URLs in the cuts. */
  images: Record<string, Uint8Array | undefined>;
  /** The seed of the image that replaces unreadable ones. */
  seed: string;
}

async function open({ size, cuts, images, seed }: Reel): Promise<Cut[]> {
  const openStill = async (url: string): Promise<Cut['still']> => {
    const image = images[url] && (await loadImage(images[url]).catch(() => null));
    const larger = { width: Math.round(size.width * ZOOM), height: Math.round(size.height * ZOOM) };
    return image || paint(seed, larger).canvas;
  };
  const stills = new Map<string, Cut['still']>();
  for (const [url] of cuts) if (!stills.has(url)) stills.set(url, await openStill(url));
  return cuts.map(([url, seconds]) => ({ still: stills.get(url)!, seconds }));
}

export const renderClip = async (reel: Reel) => renderFilm(await open(reel), reel.size);

export const drawPoster = async (reel: Reel, extension: ImageExtension) =>
  encodeImage(frameAt(await open(reel), reel.size, 0), extension);

export const drawSprite = async (reel: Reel, seconds: number, extension: ImageExtension) =>
  encodeImage(drawSpriteSheet(await open(reel), reel.size, seconds), extension);
