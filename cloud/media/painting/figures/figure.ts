import type { Context } from '../canvas';
import type { Palette } from '../palettes';
import type { PlaceName } from '../places/places';
import type { Look } from './drawings/looks';

type Draw = (ctx: Context, palette: Palette, random: () => number, look: Look) => void;

/** Somebody or something that can be drawn. */
export interface Figure {
  /**
   * What people call it, in whole words: of two animals or things, the longer word wins, so "熊猫" is no cat. Null for
   * what is only drawn in place of somebody who carries or rides it.
   */
  words: RegExp | null;
  /** Where it appears unless the words name a place. Chance chooses by their order, also in kept images. */
  places: PlaceName[];
  stands: 'ground' | 'air' | 'table';
  /** The height, relative to an adult. */
  size: number;
  draw: Draw;
  /** The name of a figure that it shows already: a guitarist has a guitar. */
  includes?: string;
  /** Whether others stand in front of it. */
  isBackdrop?: boolean;
  /** Whether a crowd stands around it. */
  isCentre?: boolean;
  /** Whether one of it is several already. */
  isGroup?: boolean;
  /** Whether a road that is named with it needs no car. */
  isVehicle?: boolean;
  /** Whether it stays in its places, even if the words name another: no boat stands in a street. */
  needsWater?: boolean;
  /** Whether chance picks its colour in each image. As a main character, it keeps one. */
  hasRandomColour?: boolean;
}

/** Figures by their names in seeds, which have no capitals. */
export type FigureTable<Row extends Figure = Figure> = Record<Lowercase<string>, Row>;

const standing = (stands: Figure['stands']) => (places: PlaceName[], size: number, draw: Draw) => ({
  places,
  stands,
  size,
  draw,
});

export const onGround = standing('ground');
export const inAir = standing('air');
export const onTable = (size: number, draw: Draw) => standing('table')(['table'], size, draw);
export const inBackground = (...row: Parameters<typeof onGround>) => ({
  ...onGround(...row),
  isBackdrop: true,
});
