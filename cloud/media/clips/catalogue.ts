import { seededRandom } from '../random';
import { aspectOf, type Size } from '../ratios';
import { createScene, type Scene, sceneNameOf } from '../scenes';

export const MAX_CLIP_SECONDS = 600;
export const LOOP_SECONDS = 6;
export const FRAMES_PER_SECOND = 25;

/** The soundtrack is constant-bitrate Opus, so its file is just packets of one size. */
export const SOUNDTRACK = {
  file: new URL('loops/soundtrack.bin', import.meta.url),
  packetMs: 40,
  packetBytes: 100,
};

export const clipSizes = {
  landscape: { width: 640, height: 360 },
  portrait: { width: 360, height: 640 },
  square: { width: 480, height: 480 },
} satisfies Record<string, Size>;

export type Orientation = keyof typeof clipSizes;

/** The palette of each loop. Neighbours differ in subject and in colour. */
const loopPalettes = {
  'sea-sunset': 3,
  'city-night': 2,
  'hills-morning': 5,
  'planet-violet': 4,
  'ribbons-aurora': 1,
  'hills-dusk': 0,
  'sea-moonlight': 2,
  'ribbons-ember': 3,
  'planet-gold': 8,
  'city-dusk': 0,
};

export type LoopName = keyof typeof loopPalettes;

export const loopNames = Object.keys(loopPalettes) as LoopName[];

export const loopFile = (loop: LoopName, orientation: Orientation): URL =>
  new URL(`loops/${loop}-${orientation}.ivf`, import.meta.url);

/** What the loop shows at that time. */
export const loopScene = (loop: LoopName, seconds: number): Scene =>
  createScene(loop, { palette: loopPalettes[loop], progress: seconds / LOOP_SECONDS });

/** The loop that a seed like "city-night-3" names. */
const namedLoop = (seed: string) => loopNames.find((loop) => seed.startsWith(`${loop}-`));

/** Seeds that differ only in a trailing number take turns, so that the shots of one film differ. */
export function loopOf(seed: string): LoopName {
  const named = namedLoop(seed);
  if (named) return named;
  const [, stem = seed, turn = '0'] = /^(.*)-(\d{1,6})$/.exec(seed) ?? [];
  const scene = sceneNameOf(seed);
  const candidates = loopNames.filter((loop) => !scene || sceneNameOf(loop) === scene);
  const first = Math.floor(seededRandom(`clip ${stem}`)() * candidates.length);
  return candidates[(first + Number(turn)) % candidates.length]!;
}

export function orientationOf(ratio: string): Orientation {
  const aspect = aspectOf(ratio);
  if (aspect === 1) return 'square';
  return aspect > 1 ? 'landscape' : 'portrait';
}
