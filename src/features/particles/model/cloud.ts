import { hashOfSine } from '@/lib/numbers';

/** Flat vertex attributes, all in the same order of points. */
export interface ParticleCloud {
  /** x, y, z in world units, y up. */
  positions: Float32Array;
  /** RGBA with one byte each, which needs a quarter of the memory of floats during the upload to the GPU. */
  colors: Uint8Array;
  /**
   * For each point its luminance, and its closeness to the shape's edge: 1 at the edge, 0 at
   * the deepest inside.
   */
  dataAttrs: Float32Array;
}

export interface Grid {
  columns: number;
  rows: number;
}

/** An image scaled to one pixel per grid cell. */
export interface SampledImage extends Grid {
  /** Width divided by height of the source. The grid's own ratio is rounded. */
  aspect: number;
  /** RGBA. */
  pixels: Uint8ClampedArray;
  isCropped: boolean;
  /** RGBA of the lasso mask. */
  maskPixels?: Uint8ClampedArray;
}

/** The length of the image's long side in world units. */
const WORLD_SIZE = 7;
const DARK_LUMINANCE = 0.025;
/**
 * If the share of dark cells is larger than this, they count as background, and the shape's
 * edge runs along them.
 */
const BACKGROUND_SHARE = 0.2;
const MASK_THRESHOLD = 128;

/** Offsets of the points, in cells, that break up the moiré pattern of a regular grid. */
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
 * `sineHash(a * 127.1 + b * 311.7)` for indices below `length`. It takes the sines from tables, by the angle
 * sum identity: computing them for every point took half of the build time.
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

/**
 * The city-block distance of each cell to the grid's border or to the outside of the shape, computed in
 * two chamfer passes.
 */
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

/** Creates a point for each cell that is inside the mask and isn't black. */
export function cloudFromSamples(image: SampledImage, density: number, isAligned: boolean): ParticleCloud {
  const { columns, rows, aspect, pixels } = image;
  const { luminance, isShown, shownCount, isInShape } = classifyCells(image);
  const { distances, deepest } = edgeDistances(image, isInShape);

  const width = WORLD_SIZE * Math.min(1, aspect);
  const height = WORLD_SIZE * Math.min(1, 1 / aspect);
  const stagger = density < STAGGER_BELOW_DENSITY ? STAGGER : 0;
  const randomJitter = RANDOM_JITTER * Math.min(MAX_JITTER_GAIN, density / REFERENCE_DENSITY);
  const cellHash = createCellHash(Math.max(columns, rows));
  /** The offset in cells along one axis. `along` is the point's index on that axis. */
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
