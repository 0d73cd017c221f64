import type { CropPoint } from '@/features/particles/model/crop';

/** The mean width of the enclosed area: the area divided by its longer side. */
export function lassoWidth(points: readonly CropPoint[]): number {
  const doubledArea = points.reduce((sum, { x, y }, index) => {
    const next = points[(index + 1) % points.length]!;
    return sum + x * next.y - next.x * y;
  }, 0);
  const extent = (values: number[]) => Math.max(...values) - Math.min(...values);
  const length = Math.max(extent(points.map(({ x }) => x)), extent(points.map(({ y }) => y)));
  return length > 0 ? Math.abs(doubledArea) / 2 / length : 0;
}
