import { expect, it } from 'vitest';
import { encodeCanvas, loadImageElement } from '@/lib/canvas/imageCanvas';
import { DEFAULT_PIXEL_PARAMS, type PixelArtParams } from './params';
import { renderPixelArt } from './renderPixelArt';

const newCanvas = () => document.createElement('canvas');

/** Renders a square of 100 px, black on the left and white on the right. */
async function render(params: Partial<PixelArtParams>, shownWidth?: number) {
  const source = Object.assign(newCanvas(), { width: 100, height: 100 });
  const context = source.getContext('2d')!;
  context.fillRect(0, 0, 100, 100);
  context.fillStyle = '#fff';
  context.fillRect(50, 0, 50, 100);
  const outputCanvas = newCanvas();
  const result = renderPixelArt({
    image: await loadImageElement(source.toDataURL(), 'unreadable'),
    outputCanvas,
    processCanvas: newCanvas(),
    params: { ...DEFAULT_PIXEL_PARAMS, preset: 'mono', backgroundColor: '#0000ff', ...params },
    shownWidth,
  });
  const colorAt = (x: number, y: number) =>
    outputCanvas.getContext('2d')!.getImageData(x, y, 1, 1).data.join();
  return { result, outputCanvas, colorAt };
}

it('paints whole cells only', async () => {
  const { result, outputCanvas } = await render({ preset: 'nes' });
  expect(result).toMatchObject({ gridWidth: 12, gridHeight: 12, paletteSize: 64 });
  expect([outputCanvas.width, outputCanvas.height]).toEqual([96, 96]);
});

it.each([
  ['square', '255,255,255,255'],
  ['circle', '0,0,255,255'],
  ['diamond', '0,0,255,255'],
  ['rounded', '0,0,255,255'],
] as const)('paints %s cells, and edges in their own colour', async (shape, corner) => {
  const { colorAt } = await render({ shape, pixelSize: 10, edgeDetect: true, edgeColor: '#ff0000' });
  expect([colorAt(85, 55), colorAt(80, 50), colorAt(55, 55)]).toEqual([
    '255,255,255,255',
    corner,
    '255,0,0,255',
  ]);
});

it.each([
  [2, false],
  [4, true],
])('at a cell size of %i, grid lines show: %s', async (pixelSize, isDrawn) => {
  const { colorAt } = await render({ pixelSize, showGrid: true });
  expect(colorAt(80, 50) !== '255,255,255,255').toBe(isDrawn);
});

it.each([{ shape: 'rounded' }, { shape: 'circle' }, { showGrid: true }] as const)(
  'a preview with smaller cells is as bright as the export: %o',
  async (params) => {
    const brightness = async (shownWidth?: number) => {
      const { outputCanvas } = await render({ pixelSize: 8, ...params }, shownWidth);
      const { width, height } = outputCanvas;
      const { data } = outputCanvas.getContext('2d')!.getImageData(width / 2, 0, width / 2, height);
      return (
        data.filter((_, index) => index % 4 === 0).reduce((sum, red) => sum + red, 0) / (data.length / 4)
      );
    };
    const exported = await brightness();
    for (const cellSize of [1, 2, 3, 5]) {
      expect(Math.abs((await brightness(12 * cellSize)) - exported), `${cellSize} px`).toBeLessThan(12);
    }
  },
);

it('makes the cells smaller if the device has no canvas of the full size', async () => {
  const svg =
    '<svg xmlns="http://www.w3.org/2000/svg" width="70000" height="16"><rect width="70000" height="16"/></svg>';
  const outputCanvas = newCanvas();
  renderPixelArt({
    image: await loadImageElement(new Blob([svg], { type: 'image/svg+xml' }), 'unreadable'),
    outputCanvas,
    processCanvas: newCanvas(),
    params: { ...DEFAULT_PIXEL_PARAMS, pixelSize: 8 },
  });
  expect([outputCanvas.width, outputCanvas.height]).toEqual([8750 * 7, 14]);
  expect(await encodeCanvas(outputCanvas, 'image/png')).not.toBeNull();
});
