import { type Colour, hex, mix } from './colours';
import { seededRandom } from './random';
import type { Size } from './ratios';

interface Palette {
  /** From the top of the sky to the horizon. */
  sky: [Colour, Colour];
  light: Colour;
  /** From far to near. */
  land: [Colour, Colour];
}

/** The colour at a point. The subject fills the unit square (origin top left); the scenery continues beyond it. */
export type Scene = (x: number, y: number) => Colour;
/** `angle` runs from 0 to 2π over one seamless loop of the scene's motion. */
type Painter = (random: () => number, palette: Palette, angle: number) => Scene;

const palettes = [
  ['#241a4d', '#d9758c', '#ffdcae', '#5b3a72', '#1b1233'],
  ['#061430', '#2a8f8b', '#c9ffe9', '#17505c', '#051522'],
  ['#071a33', '#4a86b8', '#eaf6ff', '#234a70', '#08182b'],
  ['#2b0f24', '#e0714a', '#ffe6ad', '#7a2f3c', '#23101d'],
  ['#160d38', '#8a62d6', '#f6dcff', '#432d80', '#120a29'],
  ['#5f7fa3', '#f3c3a8', '#fff6df', '#7c8aa0', '#39455c'],
  ['#0c211f', '#7fae77', '#f8f6cf', '#2f5a49', '#0a1c1a'],
  ['#d9d2c3', '#f3eee2', '#c2523c', '#9a978d', '#3c3d3d'],
  ['#0d1b3d', '#c9a160', '#fff0c4', '#40466a', '#0c1530'],
].map((colours): Palette => {
  const [top, horizon, light, far, near] = colours.map(hex) as [Colour, Colour, Colour, Colour, Colour];
  return { sky: [top, horizon], light, land: [far, near] };
});

/** Anti-aliasing: the coverage of a pixel that lies `depth` inside an edge. */
const inside = (depth: number): number => Math.min(1, Math.max(0, depth * 400 + 0.5));

/** Wraps an index, also a negative one. */
const wrap = (index: number, length: number): number => ((Math.floor(index) % length) + length) % length;

/** A sun, or a moon. */
const sunOf = (random: () => number) => ({
  x: 0.22 + random() * 0.56,
  y: 0.2 + random() * 0.22,
  size: 0.06 + random() * 0.07,
});

/** A sky with stars where it is dark. */
function skyOf(random: () => number, { sky, light }: Palette, angle: number, sun = sunOf(random)): Scene {
  const isDark = sky[0][0] + sky[0][1] + sky[0][2] < 160;
  const stars = Array.from({ length: isDark ? 900 : 0 }, () => (random() < 0.05 ? random() : 0));
  return (x, y) => {
    const distance = Math.hypot(x - sun.x, y - sun.y);
    const glow = Math.exp(-Math.max(0, distance - sun.size) * 8) * (0.4 + 0.08 * Math.sin(angle));
    const star = stars[wrap(y * 30, 30) * 30 + wrap(x * 30, 30)];
    const spark = star
      ? star *
        (0.75 + 0.25 * Math.cos(angle * 2 + star * 40)) *
        inside(0.0028 - Math.hypot(x * 30 - Math.floor(x * 30) - 0.5, y * 30 - Math.floor(y * 30) - 0.5) / 30)
      : 0;
    const ground = mix(mix(sky[0], sky[1], y * 1.4), light, Math.max(glow, spark * (1 - y * 1.6)));
    return mix(ground, light, inside(sun.size - distance));
  };
}

const hills: Painter = (random, palette, angle) => {
  const sky = skyOf(random, palette, angle);
  const ridges = [0.6, 0.73, 0.87].map((level, index) => ({
    colour: mix(...palette.land, index / 2),
    waves: [2, 5, 11].map((count) => ({ count, phase: random() * 7, size: 0.09 / count })),
    level,
    drift: Math.sin(angle) * 0.05 * (index + 1),
  }));
  return (x, y) =>
    ridges.reduce(
      (below, { colour, waves, level, drift }) => {
        const top = waves.reduce(
          (sum, { count, phase, size }) => sum + Math.sin((x + drift) * count * 2 + phase) * size,
          level,
        );
        return mix(below, colour, inside(y - top));
      },
      sky(x, y),
    );
};

const sea: Painter = (random, palette, angle) => {
  const sun = sunOf(random);
  const sky = skyOf(random, palette, angle, sun);
  const horizon = 0.56 + random() * 0.08;
  return (x, y) => {
    const depth = y - horizon;
    if (depth < 0) return sky(x, y);
    const water = mix(mix(palette.land[0], palette.sky[1], 0.35), palette.land[1], depth * 2.6);
    const ripple = Math.sin(90 * Math.sqrt(depth) - angle * 2 + 3 * Math.sin(x * 9 + depth * 20));
    const width = 0.05 + depth * 0.45;
    const shine = Math.max(0, 1 - Math.abs(x - sun.x) / width) * Math.max(0, ripple);
    return mix(water, palette.light, shine * 0.75 + Math.max(0, ripple) * 0.06);
  };
};

const city: Painter = (random, palette, angle) => {
  const sky = skyOf(random, palette, angle);
  const rows = [0, 1].map((near) =>
    Array.from({ length: 12 }, () => ({
      top: 0.5 + near * 0.14 + random() * 0.26,
      lit: Array.from({ length: 90 }, () => random() < 0.28),
    })),
  );
  return (x, y) =>
    rows.reduce(
      (behind, houses, near) => {
        const place = x * 11 + near * 0.5 + Math.sin(angle) * (0.3 + near * 0.6);
        const house = houses[wrap(place, houses.length)]!;
        if (y < house.top) return behind;
        const wall = mix(...palette.land, 0.35 + near * 0.65);
        const [column, row] = [(place - Math.floor(place)) * 4, (y - house.top) * 34];
        const isWindow = column > 0.6 && column % 1 > 0.35 && row > 0.8 && row % 1 > 0.45;
        const isLit = house.lit[wrap(Math.floor(row) * 4 + column, house.lit.length)];
        return isWindow && isLit ? mix(wall, palette.light, 0.45 + near * 0.4) : wall;
      },
      sky(x, y),
    );
};

const planet: Painter = (random, palette, angle) => {
  const sky = skyOf(random, { ...palette, light: mix(palette.light, palette.sky[0], 0.3) }, angle);
  const size = 0.2 + random() * 0.06;
  const tilt = -0.5 + random() * 0.9 + Math.sin(angle) * 0.14;
  const [cos, sin] = [Math.cos(tilt), Math.sin(tilt)];
  return (x, y) => {
    const [across, down] = [x - 0.5, y - 0.56];
    const [along, off] = [across * cos + down * sin, down * cos - across * sin];
    const distance = Math.hypot(across, down);
    const band = 0.5 + 0.5 * Math.sin(off * 44 + Math.sin(along * 9 - angle));
    const lit = mix(
      mix(palette.sky[1], palette.light, band * 0.55),
      palette.land[1],
      distance * 2 + across - 0.1,
    );
    const body = mix(sky(x, y), lit, inside(size - distance));
    const ring = Math.abs(Math.hypot(along, off * 3.6) - size * 1.75);
    const isBehind = off < 0 && distance < size;
    return isBehind
      ? body
      : mix(body, palette.light, inside(0.035 - ring) * (0.35 + 0.4 * Math.cos(ring * 260)));
  };
};

const ribbons: Painter = (random, palette, angle) => {
  const bands = Array.from({ length: 7 }, (_, index) => ({
    level: 0.16 + index * 0.12,
    phase: random() * 7,
    bend: 0.05 + random() * 0.07,
    colour: mix(index % 2 ? palette.light : palette.sky[1], palette.land[index % 2]!, index / 9),
  }));
  return (x, y) =>
    bands.reduce(
      (below, { level, phase, bend, colour }) => {
        const top =
          level + bend * Math.sin(x * 5 + phase + angle) + (bend / 2) * Math.sin(x * 11 - phase - angle);
        return mix(below, colour, inside(y - top) * (0.85 - (y - top) * 1.1));
      },
      mix(palette.sky[0], palette.sky[1], y),
    );
};

const painters = { hills, sea, city, planet, ribbons };

export type SceneName = keyof typeof painters;

/** The scene that a seed like "sea-3" names. */
export const sceneNameOf = (seed: string): SceneName | undefined =>
  (Object.keys(painters) as SceneName[]).find((name) => seed.startsWith(`${name}-`));

export interface SceneOptions {
  /** Index of the palette; by default the seed picks one. */
  palette?: number;
  /** Position in the motion loop, from 0 to 1. */
  progress?: number;
}

/** The seed picks the layout and the colours, and the subject unless it names one. */
export function createScene(seed: string, { palette, progress = 0 }: SceneOptions = {}): Scene {
  const random = seededRandom(`cover ${seed}`);
  const pick = <Item>(items: Item[]): Item => items[Math.floor(random() * items.length)]!;
  const name = sceneNameOf(seed);
  const paint = name ? painters[name] : pick(Object.values(painters));
  return paint(random, palettes[palette ?? -1] ?? pick(palettes), progress * 2 * Math.PI);
}

/** The share of a portrait image's extra height that goes to the sky. */
const SKY_SHARE = 0.65;

/** Maps pixels onto the scene without distortion: wide images show more to the sides, tall ones more sky. */
export function frameScene(scene: Scene, { width, height }: Size): (column: number, row: number) => Colour {
  const pixelsPerUnit = width >= height ? height : Math.sqrt(width * height);
  const left = (1 - width / pixelsPerUnit) / 2;
  const top = (1 - height / pixelsPerUnit) * SKY_SHARE;
  return (column, row) => scene(left + column / pixelsPerUnit, top + row / pixelsPerUnit);
}
