import { hashOfSine } from '@/lib/numbers';

/** Flat vertex attributes in one point order. */
export interface ParticleCloud {
  /** x, y, z in world units, y up. */
  positions: Float32Array;
  /** RGBA, a byte each: a quarter of the memory that floats would take on their way to the graphics card. */
  colors: Uint8Array;
  /** Luminance, and nearness to the edge of the shape: 1 on it, 0 deepest inside. */
  dataAttrs: Float32Array;
}

export interface Grid {
  columns: number;
  rows: number;
}

/** An image scaled to one pixel a cell. */
export interface SampledImage extends Grid {
  /** Width by height of the source, which the rounded grid only approximates. */
  aspect: number;
  /** RGBA. */
  pixels: Uint8ClampedArray;
  isCropped: boolean;
  /** RGBA of the lasso mask. */
  maskPixels?: Uint8ClampedArray;
}

/** World units of the image's long side. */
const WORLD_SIZE = 7;
const DARK_LUMINANCE = 0.025;
/** With a larger share of dark cells they are taken for a background, and the shape's edge runs along them. */
const BACKGROUND_SHARE = 0.2;
const MASK_THRESHOLD = 128;

/** Stagger and jitter, in cells, break up the moiré of a regular grid. */
const REFERENCE_DENSITY = 400;
const STAGGER = 0.25;
const STAGGER_BELOW_DENSITY = 600;
const HASH_JITTER = 0.3;
const RANDOM_JITTER = 0.22;
const MAX_JITTER_GAIN = 3;

export const emptyCloud = (): ParticleCloud => ({
  positions: new Float32Array(),
  colors: new Uint8Array(),
  dataAttrs: new Float32Array(),
});

/**
 * `sineHash(a * 127.1 + b * 311.7)` for indices below `length`. The angle sum takes the sines from tables:
 * computed for every point, they were half of the build.
 */
function createCellHash(length: number): (a: number, b: number) => number {
  const table = (wave: (angle: number) => number, step: number) =>
    Float64Array.from({ length }, (_, index) => wave(index * step));
  const [sinA, cosA] = [table(Math.sin, 127.1), table(Math.cos, 127.1)];
  const [sinB, cosB] = [table(Math.sin, 311.7), table(Math.cos, 311.7)];
  return (a, b) => hashOfSine(sinA[a]! * cosB[b]! + cosA[a]! * sinB[b]!);
}

export function gridFor(aspect: number, density: number): Grid {
  const count = (cells: number) => Math.max(2, Math.round(cells));
  return aspect > 1
    ? { columns: count(density), rows: count(density / aspect) }
    : { columns: count(density * aspect), rows: count(density) };
}

function classifyCells({ columns, rows, pixels, maskPixels, isCropped }: SampledImage) {
  const cells = columns * rows;
  const luminance = new Float32Array(cells);
  const isInMask = new Uint8Array(cells);
  const isShown = new Uint8Array(cells);
  let shownCount = 0;
  for (let cell = 0; cell < cells; cell++) {
    const at = cell * 4;
    luminance[cell] = (0.299 * pixels[at]! + 0.587 * pixels[at + 1]! + 0.114 * pixels[at + 2]!) / 255;
    if (maskPixels && maskPixels[at]! < MASK_THRESHOLD) continue;
    isInMask[cell] = 1;
    if (luminance[cell]! < DARK_LUMINANCE) continue;
    isShown[cell] = 1;
    shownCount++;
  }
  const cutsBackground = !isCropped && (cells - shownCount) / cells > BACKGROUND_SHARE;
  return { luminance, isShown, shownCount, isInShape: cutsBackground ? isShown : isInMask };
}

/** City-block distance of each cell to the grid's border or the shape's outside, by two chamfer passes. */
function edgeDistances({ columns, rows }: Grid, isInShape: Uint8Array) {
  const distances = new Float32Array(columns * rows);
  for (let row = 1; row < rows - 1; row++) {
    for (let column = 1; column < columns - 1; column++) {
      const cell = row * columns + column;
      if (!isInShape[cell]) continue;
      distances[cell] = Math.min(distances[cell - 1]!, distances[cell - columns]!) + 1;
    }
  }
  let deepest = 1;
  for (let cell = distances.length - 1; cell >= 0; cell--) {
    if (distances[cell] === 0) continue;
    distances[cell] = Math.min(distances[cell]!, distances[cell + 1]! + 1, distances[cell + columns]! + 1);
    deepest = Math.max(deepest, distances[cell]!);
  }
  return { distances, deepest };
}

/** One point for each cell that is inside the mask and not black. */
export function cloudFromSamples(image: SampledImage, density: number, isAligned: boolean): ParticleCloud {
  const { columns, rows, aspect, pixels } = image;
  const { luminance, isShown, shownCount, isInShape } = classifyCells(image);
  const { distances, deepest } = edgeDistances(image, isInShape);

  const width = WORLD_SIZE * Math.min(1, aspect);
  const height = WORLD_SIZE * Math.min(1, 1 / aspect);
  const stagger = density < STAGGER_BELOW_DENSITY ? STAGGER : 0;
  const randomJitter = RANDOM_JITTER * Math.min(MAX_JITTER_GAIN, density / REFERENCE_DENSITY);
  const cellHash = createCellHash(Math.max(columns, rows));
  /** In cells, along the axis on which the point has the index `along`. */
  const offset = (along: number, across: number) =>
    isAligned
      ? 0
      : (across % 2 === 0 ? -stagger : stagger) +
        (cellHash(along, across) - 0.5) * HASH_JITTER +
        (Math.random() - 0.5) * randomJitter;

  const cellColors = new Uint32Array(pixels.buffer, pixels.byteOffset, columns * rows);
  const positions = new Float32Array(shownCount * 3);
  const colors = new Uint32Array(shownCount);
  const dataAttrs = new Float32Array(shownCount * 2);
  let point = 0;
  function addRow(row: number): void {
    for (let column = 0, cell = row * columns; column < columns; column++, cell++) {
      if (!isShown[cell]) continue;
      positions[point * 3] = ((column + offset(column, row)) / (columns - 1) - 0.5) * width;
      positions[point * 3 + 1] = (0.5 - (row - offset(row, column)) / (rows - 1)) * height;
      colors[point] = cellColors[cell]!;
      dataAttrs[point * 2] = luminance[cell]!;
      dataAttrs[point * 2 + 1] = 1 - distances[cell]! / deepest;
      point++;
    }
  }
  for (let row = 0; row < rows; row++) addRow(row);
  return { positions, colors: new Uint8Array(colors.buffer), dataAttrs };
}
