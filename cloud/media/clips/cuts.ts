import { deflateRawSync, inflateRawSync } from 'node:zlib';
import { type Image, loadImage } from '@napi-rs/canvas';
import { z } from 'zod';
import { parseInput } from '../../input';
import { inThread } from '../../threads/inThread';
import type { Size } from '../ratios';
import { type Cut, ZOOM } from './film';

const MAX_CUTS_BYTES = 200_000;

const cutList = z.array(z.tuple([z.string(), z.number().positive()])).min(1);

/** An image's URL and its seconds, in the order of the film. */
export type CutList = z.infer<typeof cutList>;

/** Compressed, because the URLs of one film's images are long and much alike. */
export const writeCuts = (cuts: CutList): string =>
  deflateRawSync(JSON.stringify(cuts)).toString('base64url');

function readCuts(text: string): CutList {
  try {
    const json = inflateRawSync(Buffer.from(text, 'base64url'), { maxOutputLength: MAX_CUTS_BYTES });
    return parseInput(cutList, JSON.parse(json.toString()));
  } catch {
    return parseInput(cutList, null);
  }
}

/** The image that a clip begins with, if its URL names one. */
export function firstImageOf(clipUrl: string): string {
  const text = URL.canParse(clipUrl) && new URL(clipUrl).searchParams.get('cuts');
  return text ? readCuts(text)[0]![0] : '';
}

/** What begins within so many seconds. */
function cutsWithin(cuts: CutList, seconds: number): CutList {
  let start = 0;
  return cuts.filter(([, length]) => {
    start += length;
    return start - length < seconds;
  });
}

/** The stills of a film's first seconds: its own images where it names them and they can be read, else what the seed shows. */
export async function openCuts(
  text: string | undefined,
  seed: string,
  size: Size,
  seconds: number,
  readImage: (url: string) => Promise<Uint8Array | undefined> = async () => undefined,
): Promise<Cut[]> {
  const cuts: CutList = text ? cutsWithin(readCuts(text), seconds) : [['', seconds]];
  const open = async (url: string): Promise<Image> => {
    const bytes = url ? await readImage(url) : undefined;
    const image = bytes && (await loadImage(bytes).catch(() => null));
    if (image) return image;
    const larger = { width: Math.round(size.width * ZOOM), height: Math.round(size.height * ZOOM) };
    return loadImage(await inThread('drawImage', seed, larger, 'png'));
  };
  const stills = new Map<string, Promise<Image>>();
  for (const [url] of cuts) if (!stills.has(url)) stills.set(url, open(url));
  return Promise.all(cuts.map(async ([url, length]) => ({ still: await stills.get(url)!, seconds: length })));
}
