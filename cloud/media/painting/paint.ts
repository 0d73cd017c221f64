import type { SKRSContext2D } from '@napi-rs/canvas';
import { seededRandom } from '../random';
import type { Size } from '../ratios';
import { createEasel } from './canvas';
import { compose } from './compose';
import { finishes } from './finishes';
import { type Palette, palettes } from './palettes';
import { places } from './places/places';
import { film, readShot } from './shots';
import { placeFigure, placePortrait, placeStillLife } from './subjects';
import { paletteOf } from './tint';
import { drawTitle } from './title';
import { readSeed } from './vocabulary';
import { weathers } from './weather';

/** The light comes from either side, and never from quite the same place. */
function vary(palette: Palette, random: () => number): Palette {
  const [x, y] = palette.from;
  const across = random() < 0.5 ? x : 1 - x;
  return { ...palette, from: [across + (random() - 0.5) * 0.16, y + (random() - 0.5) * 0.08] };
}

/**
 * Paints what a seed names. After "--" it may hold a shot, which films the same place, and after another "--"
 * anything that tells two URLs of one image apart.
 */
export function paint(seed: string, size: Size, title = ''): SKRSContext2D {
  const [scene = '', shot] = seed.split('--');
  const random = seededRandom(`image ${scene}`);
  const motif = readSeed(scene);
  const { cast, place, hour, weather, finish } = compose(motif, random, Boolean(shot));
  const palette = motif.tint ? paletteOf(motif.tint, palettes[hour]) : palettes[hour];
  const easel = createEasel(size, vary(palette, random), random);
  const ground = places[place](easel);
  if (shot) {
    film(easel, ground, readShot(shot));
  } else if (cast.includes('portrait')) {
    placePortrait(easel);
  } else {
    if (place === 'table') placeStillLife(easel, cast);
    for (const [index, name] of cast.entries()) {
      if (place !== 'table' && name !== 'portrait') placeFigure(easel, name, ground, index);
    }
    ground.front?.();
  }
  if (weather) weathers[weather](easel);
  finishes[finish](easel);
  drawTitle(easel, title);
  return easel.ctx;
}
