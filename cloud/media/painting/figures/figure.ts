import type { Context } from '../canvas';
import type { Palette } from '../palettes';
import type { PlaceName } from '../places/places';
import type { Look } from './drawings/looks';

type Draw = (ctx: Context, palette: Palette, random: () => number, look: Look) => void;

/** Somebody or something that can be drawn. */
export interface Figure {
  /** What people call it; null for what is only drawn in place of somebody who carries or rides it. */
  words: RegExp | null;
  /** Where it appears unless the words name a place. */
  places: PlaceName[];
  stands: 'ground' | 'air' | 'table';
  /** The height, relative to an adult. */
  size: number;
  draw: Draw;
  /** The name of a figure that it shows already: a guitarist has a guitar. */
  includes?: string;
  /** Whether others stand in front of it. */
  isBackdrop?: boolean;
  /** Whether one of it is several already. */
  isGroup?: boolean;
  /** Whether a road that is named with it needs no car. */
  isVehicle?: boolean;
  /** Whether it keeps to its places, even if the words name another. */
  needsWater?: boolean;
  /** Whether it has another colour in each image, unless it is a main character. */
  hasManyFurs?: boolean;
}

const standing =
  (stands: Figure['stands']) =>
  (places: string, size: number, draw: Draw): Pick<Figure, 'places' | 'stands' | 'size' | 'draw'> => ({
    places: places.split(' ') as PlaceName[],
    stands,
    size,
    draw,
  });

export const onGround = standing('ground');
export const inAir = standing('air');
export const onTable = (size: number, draw: Draw) => standing('table')('table', size, draw);
export const inBackground = (...row: Parameters<typeof onGround>) => ({
  ...onGround(...row),
  isBackdrop: true,
});
