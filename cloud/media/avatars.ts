import { type Colour, hex, mix } from './colours';
import { encodePng } from './png';
import { seededRandom } from './random';

const grounds = [
  ['#ffd9c7', '#f08a80'],
  ['#cfe8ff', '#6a9be0'],
  ['#e6dcff', '#9a7fe0'],
  ['#d5f2e3', '#5bb59a'],
  ['#fff0c9', '#e8b05c'],
  ['#f9d7e8', '#d67aa8'],
].map((pair) => pair.map(hex) as [Colour, Colour]);
const hairs = ['#1d1a1f', '#2b2226', '#3c2a25', '#5a3b2c', '#8a5a3c'].map(hex);
const skins = ['#f7d9c4', '#f0c7a8', '#e3b08c'].map(hex);
const clothes = ['#34405e', '#f5f1ea', '#7b4b5f', '#3f6f68', '#c96f4a', '#22242e'].map(hex);

/** Where hair falls, besides the crown of the head: each on a square whose sides are 1 long. */
const cuts: Record<string, (x: number, y: number) => boolean> = {
  short: () => false,
  bob: (x, y) => Math.abs(x) < 0.195 - Math.max(0, y - 0.5) * 0.3 && y > 0.38 && y < 0.58,
  long: (x, y) => Math.abs(x) < 0.2 + (y - 0.4) * 0.12 && y > 0.38 && y < 0.8,
  knot: (x, y) => Math.hypot(x, y - 0.155) < 0.075,
};

/** Head and shoulders, and a soft ground for them. A seed like "long-2" names the hair, any other leaves it to chance. */
function createPortrait(seed: string) {
  const random = seededRandom(`avatar ${seed}`);
  const pick = <Item>(items: Item[]): Item => items[Math.floor(random() * items.length)]!;
  const [ground, hair, skin, cloth] = [pick(grounds), pick(hairs), pick(skins), pick(clothes)];
  const cut = cuts[seed.split('-')[0]!] ?? pick(Object.values(cuts));
  const parting = -0.1 + random() * 0.2;

  const figureAt = (x: number, y: number): Colour | null => {
    const isFace = Math.hypot(x / 0.145, (y - 0.43) / 0.18) < 1;
    const fringe = 0.315 + Math.abs(x - parting) * 0.28;
    if (isFace && y > fringe) return skin;
    const isShoulder = Math.hypot(x / 0.34, (y - 1.04) / 0.34) < 1;
    const isNeck = Math.abs(x) < 0.06 && y > 0.5 && y < 0.76;
    if (isNeck || (isShoulder && Math.hypot(x / 0.1, (y - 0.7) / 0.085) < 1))
      return mix(skin, hair, y < 0.64 ? 0.16 : 0);
    if (isShoulder) return cloth;
    if (Math.hypot(x / 0.178, (y - 0.385) / 0.19) < 1 && y < 0.47) return hair;
    return cut(x, y) ? hair : null;
  };
  return { figureAt, groundAt: (y: number) => mix(...ground, y) };
}

/** `x` counts from the middle, and the height is 1. Four samples per pixel smooth the edges. */
function drawSmooth(width: number, height: number, colourAt: (x: number, y: number) => Colour) {
  const samples = [0.25, 0.75];
  return encodePng(width, height, (column, row) => {
    const sum: Colour = [0, 0, 0];
    for (const right of samples) {
      for (const down of samples) {
        const colour = colourAt((column + right - width / 2) / height, (row + down) / height);
        for (const channel of [0, 1, 2] as const) sum[channel] += colour[channel] / 4;
      }
    }
    return sum;
  });
}

export function drawAvatar(seed: string, size = 256): Uint8Array<ArrayBuffer> {
  const { figureAt, groundAt } = createPortrait(seed);
  return drawSmooth(size, size, (x, y) => figureAt(x, y) ?? groundAt(y));
}

/** A 16:9 look sheet: the portrait between two smaller views of itself. */
export function drawLookSheet(seed: string): Uint8Array<ArrayBuffer> {
  const { figureAt, groundAt } = createPortrait(seed);
  const [sideCentre, sideScale] = [0.61, 0.66];
  return drawSmooth(512, 288, (x, y) => {
    if (Math.abs(x) < 0.36) return figureAt(x, y) ?? groundAt(y);
    return figureAt((Math.abs(x) - sideCentre) / sideScale, 1 - (1 - y) / sideScale) ?? groundAt(y);
  });
}
