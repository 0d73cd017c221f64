/** Lasso crops. All coordinates are in the image's natural pixels. */

export interface CropPoint {
  x: number;
  y: number;
}

export interface CropBox {
  x: number;
  y: number;
  w: number;
  h: number;
}

/** A crop that is stored with an item, and the size of the image that its points refer to. */
export interface CropSnapshot {
  points: CropPoint[];
  bbox: CropBox | null;
  imgW: number;
  imgH: number;
}

const MIN_POLYGON_POINTS = 3;

/** Fewer points don't enclose an area, so they count as no crop. */
export const isPolygon = <Points extends readonly CropPoint[]>(
  points: Points | null | undefined,
): points is Points => (points?.length ?? 0) >= MIN_POLYGON_POINTS;

/** As a share of the longer side of the polygon's bounds. */
const MARGIN_SHARE = 0.05;

/** The polygon's bounds, enlarged by a margin on every side and clamped to the image. */
export function widenedCropBox(width: number, height: number, points: readonly CropPoint[]): CropBox {
  const xs = points.map(({ x }) => x);
  const ys = points.map(({ y }) => y);
  const [minX, maxX] = [Math.min(...xs), Math.max(...xs)];
  const [minY, maxY] = [Math.min(...ys), Math.max(...ys)];
  const margin = MARGIN_SHARE * Math.max(maxX - minX, maxY - minY);
  const x = Math.max(0, minX - margin);
  const y = Math.max(0, minY - margin);
  return { x, y, w: Math.min(width, maxX + margin) - x, h: Math.min(height, maxY + margin) - y };
}
