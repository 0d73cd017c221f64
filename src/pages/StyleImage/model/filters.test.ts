import { expect, it } from 'vitest';
import { adjustColors, floydSteinbergDither, mapToPalette, sobelEdgeMask } from './filters';
import { medianCutPalette, nearestPaletteColor, samplePixels } from './palette';
import type { Raster, Rgb } from './raster';

const grey = (level: number): Rgb => [level, level, level];
const MONO = [grey(0), grey(255)];

const greys = (rows: number[][], alpha = 255): Raster => ({
  data: Uint8ClampedArray.from(rows.flat().flatMap((level) => [...grey(level), alpha])),
  width: rows[0]!.length,
  height: rows.length,
});
const levels = ({ data }: Raster) => [...data.filter((_, index) => index % 4 === 0)];

it.each([
  ['greys by luma, truncating', [0, 0, -100], [124, 124, 124]],
  ['clamps only at the end', [100, -50, -100], [176, 176, 176]],
  ['stretches the contrast', [0, 100, 100], [255, 22, 0]],
])('%s', (_, [brightness, contrast, saturation], expected) => {
  const data = Uint8ClampedArray.of(200, 100, 54, 7);
  adjustColors(data, brightness!, contrast!, saturation!);
  expect([...data]).toEqual([...expected, 7]);
});

it.each([
  [[], 4, [128]],
  [[9, 9, 9], 4, [9]],
  [[201, 0, 100, 11], 2, [5, 150]],
  [[201, 0, 100, 11], 3, [5, 100, 201]],
  [[0, 0, 0, 90], 3, [0, 0, 90]],
])('cuts %j into at most %i colours', (samples, size, expected) => {
  expect(medianCutPalette(samples.map(grey), size)).toEqual(expected.map(grey));
});

it('prefers the earlier colour on a tie', () => {
  expect(nearestPaletteColor(10, 10, 10, [grey(20), grey(0)])).toEqual(grey(20));
});

it('skips transparent pixels, except when dithering', () => {
  const clear = greys([[40]], 127);
  expect(samplePixels(clear)).toEqual([]);
  expect(levels(mapToPalette(clear, MONO))).toEqual([40]);
  expect(levels(floydSteinbergDither(clear, MONO))).toEqual([0]);
});

it('diffuses the error without changing its input', () => {
  const image = greys([
    [100, 100],
    [100, 100],
  ]);
  expect(levels(floydSteinbergDither(image, MONO))).toEqual([0, 255, 0, 0]);
  expect(levels(image)).toEqual([100, 100, 100, 100]);
});

it('marks inner pixels whose gradient exceeds the threshold', () => {
  const row = [0, 0, 0, 11, 11];
  expect([...sobelEdgeMask(greys([row, row, row]))].join('')).toBe('00000' + '00110' + '00000');
});
