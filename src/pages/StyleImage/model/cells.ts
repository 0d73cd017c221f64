import type { PixelArtParams, PixelShape } from './params';
import { parseHexColor, type Raster, writeColor } from './raster';

type Context = CanvasRenderingContext2D;

const MIN_GRID_CELL_PX = 4;
const GRID_LINE_PX = 0.5;

export function contextOf(canvas: HTMLCanvasElement, settings?: CanvasRenderingContext2DSettings): Context {
  const context = canvas.getContext('2d', settings);
  if (!context) throw new Error('Canvas 2D context unavailable');
  return context;
}

/** Resizing also clears the canvas and resets its context. */
export function resize({ canvas }: Context, width: number, height: number): void {
  canvas.width = width;
  canvas.height = height;
}

function newContext(width: number, height: number): Context {
  const context = contextOf(document.createElement('canvas'));
  resize(context, width, height);
  return context;
}

/** Each traces its shape into a cell of that size at the origin. */
const outlines: Record<Exclude<PixelShape, 'square'>, (context: Context, size: number) => void> = {
  circle(context, size) {
    context.arc(size / 2, size / 2, (size / 2) * 0.92, 0, Math.PI * 2);
  },
  diamond(context, size) {
    const centre = size / 2;
    const reach = centre * 0.88;
    context.moveTo(centre, centre - reach);
    context.lineTo(centre + reach, centre);
    context.lineTo(centre, centre + reach);
    context.lineTo(centre - reach, centre);
  },
  rounded(context, size) {
    const near = Math.max(1, size * 0.08);
    const far = size - near;
    const radius = Math.max(1, size * 0.22);
    context.moveTo(near + radius, near);
    context.lineTo(far - radius, near);
    context.quadraticCurveTo(far, near, far, near + radius);
    context.lineTo(far, far - radius);
    context.quadraticCurveTo(far, far, far - radius, far);
    context.lineTo(near + radius, far);
    context.quadraticCurveTo(near, far, near, far - radius);
    context.lineTo(near, near + radius);
    context.quadraticCurveTo(near, near, near + radius, near);
  },
};

/** One opaque pixel for each cell. */
function cellColors(
  { data, width, height }: Raster,
  edges: Uint8Array | null,
  edgeColor: string,
): HTMLCanvasElement {
  const context = newContext(width, height);
  const cells = new ImageData(data.slice(), width, height);
  const edge = parseHexColor(edgeColor);
  for (let cell = 0; cell < width * height; cell++) {
    if (edges?.[cell]) writeColor(cells.data, cell * 4, edge);
    cells.data[cell * 4 + 3] = 255;
  }
  context.putImageData(cells, 0, 0);
  return context.canvas;
}

/** A cell of background with the shape cut out of it. */
function stencil(shape: keyof typeof outlines, size: number, backgroundColor: string): HTMLCanvasElement {
  const context = newContext(size, size);
  context.fillStyle = backgroundColor;
  context.fillRect(0, 0, size, size);
  context.globalCompositeOperation = 'destination-out';
  outlines[shape](context, size);
  context.fill();
  return context.canvas;
}

function shrink(image: HTMLCanvasElement, size: number): HTMLCanvasElement {
  const context = newContext(size, size);
  context.imageSmoothingQuality = 'high';
  context.drawImage(image, 0, 0, size, size);
  return context.canvas;
}

function drawGridLines(context: Context, cellSize: number, lineWidth: number): void {
  const { width, height } = context.canvas;
  context.strokeStyle = 'rgba(0,0,0,0.25)';
  context.lineWidth = lineWidth;
  const line = (fromX: number, fromY: number, toX: number, toY: number) => {
    context.beginPath();
    context.moveTo(fromX, fromY);
    context.lineTo(toX, toY);
    context.stroke();
  };
  for (let x = 0; x <= width; x += cellSize) line(x, 0, x, height);
  for (let y = 0; y <= height; y += cellSize) line(0, y, width, y);
}

/** Whether the device has a canvas of that size: iPhones before iOS 18 end at 4096 × 4096 pixels. */
function isDrawable(width: number, height: number): boolean {
  const context = newContext(width, height);
  context.fillRect(0, 0, 1, 1);
  const isFilled = context.getImageData(0, 0, 1, 1).data[3] === 255;
  // Phones have little memory for canvases.
  resize(context, 0, 0);
  return isFilled;
}

/** The size of a cell in the source, or the largest one below that the device can draw. */
function largestCellSize({ width, height }: Raster, { pixelSize }: PixelArtParams): number {
  let size = pixelSize;
  while (size > 1 && !isDrawable(width * size, height * size)) size--;
  return size;
}

/**
 * A photo can have millions of cells, too many to draw a path for each. So they are all enlarged in one draw,
 * and a repeated stencil then gives them their shape. In a preview, `shownSize` makes the cells smaller.
 */
export function drawPixelCells(
  context: Context,
  grid: Raster,
  edges: Uint8Array | null,
  params: PixelArtParams,
  shownSize?: number,
): void {
  const { pixelSize, shape } = params;
  const cellSize = shownSize ?? largestCellSize(grid, params);
  const width = grid.width * cellSize;
  const height = grid.height * cellSize;
  const colors = cellColors(grid, edges, params.edgeColor);
  resize(context, width, height);
  context.imageSmoothingEnabled = false;
  context.drawImage(colors, 0, 0, width, height);
  if (shape !== 'square') {
    const cell = stencil(shape, pixelSize, params.backgroundColor);
    context.fillStyle = context.createPattern(
      cellSize < pixelSize ? shrink(cell, cellSize) : cell,
      'repeat',
    )!;
    context.fillRect(0, 0, width, height);
  }
  if (params.showGrid && pixelSize >= MIN_GRID_CELL_PX) {
    drawGridLines(context, cellSize, (GRID_LINE_PX * cellSize) / pixelSize);
  }
}
