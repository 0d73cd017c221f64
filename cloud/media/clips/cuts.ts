import { deflateRawSync, inflateRawSync } from 'node:zlib';
import { z } from 'zod';
import { parseInput } from '../../input';
import type { Size } from '../ratios';

const MAX_CUTS_BYTES = 200_000;

const cutList = z.array(z.tuple([z.string(), z.number().positive()])).min(1);

/** The URL of each image and its duration in seconds, in the order of the film. */
export type CutList = z.infer<typeof cutList>;

/** Compressed, because the URLs of one film's images are long and very similar. */
export const writeCuts = (cuts: CutList): string =>
  deflateRawSync(JSON.stringify(cuts)).toString('base64url');

export function readCuts(text: string): CutList {
  try {
    const json = inflateRawSync(Buffer.from(text, 'base64url'), { maxOutputLength: MAX_CUTS_BYTES });
    return parseInput(cutList, JSON.parse(json.toString()));
  } catch {
    return parseInput(cutList, null);
  }
}

/** What the clip at a URL shows. */
export function cutsOfClip(clipUrl: string, seconds: number): CutList {
  const text = URL.canParse(clipUrl) && new URL(clipUrl).searchParams.get('cuts');
  return text ? readCuts(text) : [['', seconds]];
}

/** The cuts that begin within the given number of seconds. */
function cutsWithin(cuts: CutList, seconds: number): CutList {
  let start = 0;
  return cuts.filter(([, length]) => {
    start += length;
    return start - length < seconds;
  });
}

/** Everything that the rendering thread needs to make a film. */
export interface Reel {
  size: Size;
  cuts: CutList;
  /** By the URLs in the cuts. */
  images: Record<string, Uint8Array | undefined>;
  /** The seed of the image that replaces unreadable ones. */
  seed: string;
}

/** The first seconds of a film, with those of its own images that can be read. */
export async function collectReel(
  text: string | null,
  seed: string,
  size: Size,
  seconds: number,
  readImage: (url: string) => Promise<Uint8Array | undefined>,
): Promise<Reel> {
  const cuts: CutList = text ? cutsWithin(readCuts(text), seconds) : [['', seconds]];
  const urls = [...new Set(cuts.map(([url]) => url))].filter(Boolean);
  const images = await Promise.all(urls.map(async (url) => [url, await readImage(url)]));
  return { size, cuts, images: Object.fromEntries(images), seed };
}
