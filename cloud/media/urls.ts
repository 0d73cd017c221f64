import { LOCAL_ORIGIN } from '../origin';
import { type CutList, writeCuts } from './clips/cuts';
import { clipSize, MAX_CLIP_SECONDS } from './clips/film';
import { spriteLayout } from './clips/sprites';
import { seedWithout } from './painting/motif';
import { imageSize } from './ratios';
import { MAX_TUNE_SECONDS } from './tunes/tunes';

// URLs of generated media, for seed data and the results of AI jobs. A seed consists of lower-case letters,
// digits and hyphens; the same seed always gives the same file.

const MEDIA = `${LOCAL_ORIGIN}/media`;

export const coverUrl = (seed: string) => `${MEDIA}/covers/${seed}.jpg`;

export const adImageUrl = (name: string) => `${MEDIA}/ads/${name}.webp`;

export const avatarUrl = (seed: string) => `${MEDIA}/avatars/${seed}.jpg`;

/** A character in three views, 16:9. */
export const lookSheetUrl = (seed: string) => `${MEDIA}/look-sheets/${seed}.jpg`;

/** The preview of a built-in MV visual style. These are files and aren't generated. */
export const visualStyleUrl = (styleId: string, variant: 'thumbnail' | 'original') =>
  `${MEDIA}/visual-styles/${styleId}${variant === 'thumbnail' ? '.thumb' : ''}.webp`;

/** `title` is drawn on the image. With the URL of a `reference`, that image is redrawn with the seed's look. */
export function imageUrl(seed: string, ratio: string, title = '', reference = ''): string {
  const { width, height } = imageSize(ratio);
  const options = Object.entries({ title, reference }).filter(([, text]) => text);
  const query = options.map(([name, text]) => `${name}=${encodeURIComponent(text)}`).join('&');
  return `${MEDIA}/images/${seed}/${width}x${height}.jpg${query && `?${query}`}`;
}

export interface FramePictures {
  /** Replaces the painted place. */
  place?: string;
  /** Replace the painted main characters. */
  leads: string[];
  /** Text to draw on the image. */
  title?: string;
}

/** A filmed scene. The URLs of pictures replace what would be painted. */
export function frameUrl(seed: string, ratio: string, { place, leads, title }: FramePictures): string {
  const query = new URLSearchParams(leads.map((url) => ['lead', url]));
  if (place) query.set('place', place);
  if (title) query.set('title', title);
  return `${imageUrl(seed, ratio)}${query.size > 0 ? `?${query}` : ''}`;
}

/** Undefined for images that have no URL of `imageUrl`. */
export const imageSeedOf = (url: string) => /\/media\/images\/([a-z0-9-]+)\//.exec(url)?.[1];

/** The URL of the same image, and of those that it is made from, without what the names stand for. */
export const imageUrlWithout = (url: string, names: string[]): string =>
  url.replace(
    /(media(?:\/|%(?:25)*2F)images(?:\/|%(?:25)*2F))([a-z0-9-]+)/g,
    (_, folder, seed) => folder + seedWithout(seed, names),
  );

export const lookSheetSeedOf = (url: string) => /\/media\/look-sheets\/([a-z0-9-]+)\./.exec(url)?.[1];

const clamp = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value || 0));

/** With the URL of a `recording`, the tune is played along with it. */
export const tuneUrl = (seed: string, seconds: number, recording = '') =>
  `${MEDIA}/tunes/${seed}/${clamp(Math.round(seconds), 1, MAX_TUNE_SECONDS)}.wav${
    recording && `?recording=${encodeURIComponent(recording)}`
  }`;

const clipFolder = (seed: string, ratio: string) => {
  const { width, height } = clipSize(ratio);
  return `${MEDIA}/clips/${seed}/${width}x${height}`;
};

const clipSeconds = (seconds: number) => clamp(Number(seconds.toFixed(2)), 0.1, MAX_CLIP_SECONDS);

const cutsQuery = (cuts?: CutList) => (cuts ? `?cuts=${writeCuts(cuts)}` : '');

/** A clip shows the images of its cuts or, without any, what the seed describes. */
export const clipUrl = (seed: string, seconds: number, ratio = '16:9', cuts?: CutList) =>
  `${clipFolder(seed, ratio)}/${clipSeconds(seconds)}.webm${cutsQuery(cuts)}`;

export const clipPosterUrl = (seed: string, ratio = '16:9', cuts?: CutList) =>
  `${clipFolder(seed, ratio)}/poster.jpg${cutsQuery(cuts)}`;

export const clipSprite = (seed: string, seconds: number, ratio = '16:9', cuts?: CutList) => ({
  url: `${clipFolder(seed, ratio)}/sprites/${clipSeconds(seconds)}.jpg${cutsQuery(cuts)}`,
  layout: spriteLayout(clipSize(ratio), clipSeconds(seconds)),
});
