import type { SKRSContext2D } from '@napi-rs/canvas';
import { seededRandom } from '../random';
import type { Size } from '../ratios';
import { at, createEasel, type Easel, fade, oval, pick, relief } from './canvas';
import { type FigureName, figures } from './figures/cast';
import { createLook } from './figures/looks';
import { drawPortrait } from './figures/portrait';
import { finishes } from './finishes';
import { type Hour, type Palette, palettes } from './palettes';
import type { Ground } from './places/place';
import { type PlaceName, places } from './places/places';
import { paletteOf } from './tint';
import { drawTitle } from './title';
import { type Motif, readSeed } from './vocabulary';
import { type WeatherName, weathers } from './weather';

const names = Object.keys(figures) as (keyof typeof figures)[];
const patterns: PlaceName[] = ['waves', 'tiles', 'botanical', 'cutouts', 'pane'];

const weatherHours: Record<WeatherName, Hour> = {
  rain: 'overcast',
  snow: 'frost',
  petals: 'spring',
  leaves: 'autumn',
  fireflies: 'night',
};

const homesOf = (name: FigureName): PlaceName[] =>
  (name === 'portrait' ? 'rooftop street sea forest meadow room stage canal' : figures[name].places).split(
    ' ',
  ) as PlaceName[];

/** Fills in what the seed leaves open, so that everything fits together. */
function complete(motif: Motif, random: () => number) {
  const choose = <Item>(items: readonly Item[]): Item => pick({ random }, items);
  let [cast, place] = [motif.figures, motif.place];
  if (cast.length === 0 && !place && random() < 0.16) place = choose(patterns);
  if (cast.length === 0 && !place) cast = [random() < 0.14 ? 'portrait' : choose(names)];
  if (cast.length > 0 && (!place || patterns.includes(place))) place = choose(homesOf(cast[0]!));
  place ??= choose(patterns);
  if (cast.length === 0 && !patterns.includes(place)) {
    const guests = names.filter((name) => homesOf(name).includes(place));
    if (place === 'table' || random() < 0.85) cast = guests.length ? [choose(guests)] : [];
  }
  const hour =
    motif.hour ?? (motif.weather ? weatherHours[motif.weather] : choose(Object.keys(palettes) as Hour[]));
  return { cast, place, hour, weather: motif.weather, finish: motif.finish ?? 'plain' };
}

/** The light comes from either side, and never from quite the same place. */
function vary(palette: Palette, random: () => number): Palette {
  const [x, y] = palette.from;
  return {
    ...palette,
    from: [(random() < 0.5 ? x : 1 - x) + (random() - 0.5) * 0.16, y + (random() - 0.5) * 0.08],
  };
}

function castShadow({ ctx, palette, unit }: Easel, x: number, y: number, width: number): void {
  ctx.save();
  ctx.filter = `blur(${(unit * 0.008).toFixed(1)}px)`;
  oval(ctx, fade(palette.near, 0.42), x + (0.5 - palette.from[0]) * width * 0.5, y, width, width * 0.16);
  ctx.restore();
}

function place(easel: Easel, name: keyof typeof figures, ground: Ground, index: number): void {
  const { draw, size, stands } = figures[name];
  const look = createLook(easel.random);
  const isFloating = stands === 'air' || ground.height === 0;
  const height =
    stands === 'table' && ground.height !== 0.6 ? ground.height * size * 1.2 : ground.height * size;
  const scale = Math.max(height, stands === 'ground' ? 0.2 : 0.16);
  const [x, y] = isFloating
    ? [0.5 + (easel.random() - 0.5) * 0.16 + index * 0.22, 0.42 + (easel.random() - 0.5) * 0.1 - index * 0.1]
    : [ground.x + index * (ground.x > 0.5 ? -0.26 : 0.26), ground.y + index * 0.012];
  if (!isFloating) castShadow(easel, x, y, scale * 0.24);
  const flip = easel.random() < 0.5;
  relief(easel, {}, (layer) =>
    at(layer, x, y, isFloating ? Math.max(size, 0.3) : scale, () => draw(layer, easel, look), 0, flip),
  );
}

const companions = [
  'mug',
  'book',
  'candle',
  'fruit',
  'flowers',
  'letter',
  'camera',
  'record',
  'cassette',
] as const;

/** Things on a table: the subject, something taller behind it and something small in front. */
function stillLife(easel: Easel, cast: FigureName[]): void {
  const [main = 'flowers', second] = cast.filter((name) => name !== 'portrait');
  const others = companions.filter((name) => name !== main);
  const side = easel.random() < 0.5 ? -1 : 1;
  const back = second ?? (easel.random() < 0.75 ? pick(easel, others) : undefined);
  const front =
    easel.random() < 0.6
      ? pick(
          easel,
          others.filter((name) => name !== back),
        )
      : undefined;
  const put = (name: keyof typeof figures, x: number, y: number, share: number) => {
    const { draw, size } = figures[name];
    castShadow(easel, x, y, size * share * 0.42);
    relief(easel, {}, (layer) =>
      at(layer, x, y, size * share, () => draw(layer, easel, createLook(easel.random))),
    );
  };
  if (back) put(back, 0.5 + side * 0.25, 0.79, 0.62);
  put(main, 0.5 - side * (back ? 0.1 : 0), 0.86, 0.92);
  if (front) put(front, 0.5 + side * 0.2, 0.93, 0.42);
}

/** Head and shoulders before a blurred place. */
function portrait(easel: Easel): void {
  const { ctx, unit, random } = easel;
  ctx.save();
  ctx.resetTransform();
  ctx.filter = `blur(${(unit * 0.012).toFixed(1)}px)`;
  ctx.drawImage(ctx.canvas, 0, 0);
  ctx.restore();
  const look = createLook(random);
  const turn = pick(easel, [-0.8, -0.4, 0.4, 0.8]);
  const expression = { turn, closed: random() < 0.35, smile: random() };
  relief(easel, { rim: 0.8, volume: 0.36 }, (layer) =>
    at(layer, 0.5 - turn * 0.06, 0.5, 0.225, () => drawPortrait(layer, look, expression)),
  );
}

export function paint(seed: string, size: Size, title = ''): SKRSContext2D {
  const random = seededRandom(`image ${seed}`);
  const motif = readSeed(seed);
  const { cast, place: placeName, hour, weather, finish } = complete(motif, random);
  const palette = motif.tint ? paletteOf(motif.tint, palettes[hour]) : palettes[hour];
  const easel = createEasel(size, vary(palette, random), random);
  const ground = places[placeName](easel);
  if (cast.includes('portrait')) portrait(easel);
  else if (placeName === 'table') stillLife(easel, cast);
  else
    cast.forEach((name, index) => {
      if (name !== 'portrait') place(easel, name, ground, index);
    });
  if (!cast.includes('portrait')) ground.front?.();
  if (weather) weathers[weather](easel);
  finishes[finish](easel);
  drawTitle(easel, title);
  return easel.ctx;
}
