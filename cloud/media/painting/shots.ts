import type { Image } from '@napi-rs/canvas';
import { seededRandom } from '../random';
import { type Easel, relief } from './canvas';
import { type Cut, createLook, cuts, type Look } from './figures/looks';
import { drawPerson, type PoseName } from './figures/people';
import type { Ground } from './places/place';
import { castShadow, moveCloser, placeBust, placePicture } from './subjects';

export type Framing = 'scene' | 'wide' | 'medium' | 'close' | 'full';

export interface Shot {
  framing: Framing;
  /** Whether it is the shot's last frame. */
  isEnd?: boolean;
  /** The seeds of the main characters' look sheets. */
  leads?: string[];
}

const LEAD = '-as-';

/** The part of a seed that films people in the scene that its first part describes. */
export const writeShot = ({ framing, isEnd, leads = [] }: Shot): string =>
  [isEnd ? `${framing}-end` : framing, ...leads].join(LEAD);

export function readShot(text: string): Shot {
  const [head = '', ...leads] = text.split(LEAD);
  const [framing, end] = head.split('-');
  return { framing: framing as Framing, isEnd: end === 'end', leads };
}

/**
 * The look of the person that a seed stands for, the same in every image. A seed like "long-2" names the
 * hair.
 */
export const lookOf = (seed: string): Look =>
  createLook(
    seededRandom(`avatar ${seed}`),
    cuts.find((cut): cut is Cut => seed.startsWith(`${cut}-`)),
  );

/** The height of a character's picture, by how close the shot is. */
const PICTURE_HEIGHTS: Record<Framing, number> = {
  scene: 0,
  wide: 0.46,
  full: 0.66,
  medium: 0.74,
  close: 0.9,
};

const NEAR_GROUND = { x: 0.5, y: 0.92, height: 0.42 };

/**
 * Shows the main characters in a painted place, from the distance that the shot asks for. Their pictures, if there
 * are any, replace painted people.
 */
export function film(
  easel: Easel,
  place: Ground,
  { framing, isEnd = false, leads = [] }: Shot,
  pictures: Image[] = [],
): void {
  if (framing === 'scene') {
    place.front?.();
    return;
  }
  const side = place.x < 0.5 ? -1 : 1;
  if (pictures.length > 0) {
    const height = PICTURE_HEIGHTS[framing];
    const middle = 0.5 + side * (pictures.length > 1 ? 0 : isEnd ? 0.04 : 0.14);
    for (const [index, picture] of pictures.entries())
      placePicture(easel, picture, middle + (index - (pictures.length - 1) / 2) * height * 0.8, height);
    return;
  }
  const looks = (leads.length > 0 ? leads : ['lead']).map(lookOf);

  if (framing === 'close' || framing === 'medium') {
    const isClose = framing === 'close';
    moveCloser(easel, isClose ? 1.9 : 1.35, [0.5 + side * 0.3, 0.55], isClose ? 0.016 : 0.006);
    const middle = 0.5 + side * (isClose ? 0.1 : 0.2) * (looks.length > 1 ? 0 : 1);
    const scale = isClose ? 0.29 : 0.165;
    const gap = scale * (isClose ? 2.1 : 2.5);
    for (const [index, look] of looks.entries()) {
      const turn = (looks.length > 1 ? 1 - 2 * index : -side) * (isEnd ? 0.25 : 0.75);
      const x = middle + (index - (looks.length - 1) / 2) * gap;
      placeBust(easel, look, {
        x,
        y: isClose ? 0.5 : 0.47,
        scale,
        turn,
        closed: isClose && !isEnd,
        smile: isEnd ? 1 : 0.3,
      });
    }
    return;
  }

  const isFull = framing === 'full';
  const ground = isFull || place.height === 0 ? NEAR_GROUND : place;
  if (isFull) moveCloser(easel, 1.2, [0.5 - side * 0.4, 0.55], 0.003);
  const height = isFull ? 0.66 : Math.max(0.24, ground.height * 0.85);
  const pose: PoseName = isFull ? 'reach' : isEnd ? 'stand' : 'walk';
  for (const [index, look] of looks.entries()) {
    const x = ground.x + (isEnd && !isFull ? -side * 0.12 : 0) + index * height * 0.42;
    castShadow(easel, x, ground.y, height * 0.22);
    relief(easel, { air: isFull ? 0.4 : 0.12, rim: 0.85 }, (layer) =>
      layer.at(
        x,
        ground.y + (isFull ? 0.04 : 0),
        height,
        () => drawPerson(layer, look, pose, isFull !== isEnd),
        0,
        side > 0,
      ),
    );
  }
  if (!isFull) place.front?.();
}
