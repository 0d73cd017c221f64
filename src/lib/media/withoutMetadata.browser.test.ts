import { expect, test } from 'vitest';
import { withoutMetadata } from './withoutMetadata';

const SECRET = 'GPS 31.2304 N 121.4737 E';
const secret = new TextEncoder().encode(SECRET);
const ascii = (text: string) => [...text].map((letter) => letter.charCodeAt(0));
const bigEndian = (value: number) => [value >>> 24, (value >>> 16) & 255, (value >>> 8) & 255, value & 255];
const littleEndian = (value: number) => bigEndian(value).reverse();

/** Exif data with an orientation, and a place in its text. */
const exif = (orientation: number) => [
  ...[...ascii('II*\0'), ...littleEndian(8), 1, 0, 0x12, 1, 3, 0, ...littleEndian(1), orientation, 0, 0, 0],
  ...[0, 0, 0, 0, ...secret],
];

const segment = (marker: number, content: number[]) => [
  ...[0xff, marker, (content.length + 2) >> 8, (content.length + 2) & 255],
  ...content,
];
const pngChunk = (type: string, content: number[]) => [
  ...[...bigEndian(content.length), ...ascii(type), ...content, 0, 0, 0, 0],
];
const webpChunk = (type: string, content: number[]) => [
  ...[...ascii(type), ...littleEndian(content.length), ...content, ...(content.length % 2 ? [0] : [])],
];

/** Red at the left, blue at the right. */
async function drawn(type: string): Promise<number[]> {
  const canvas = new OffscreenCanvas(40, 20);
  const context = canvas.getContext('2d')!;
  for (const [at, colour] of ['red', 'blue'].entries()) {
    context.fillStyle = colour;
    context.fillRect(at * 20, 0, 20, 20);
  }
  return [...new Uint8Array(await (await canvas.convertToBlob({ type })).arrayBuffer())];
}

async function pixelsOf(image: Blob): Promise<[size: string, pixels: Uint8ClampedArray]> {
  const bitmap = await createImageBitmap(image);
  const context = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!;
  context.drawImage(bitmap, 0, 0);
  return [`${bitmap.width} × ${bitmap.height}`, context.getImageData(0, 0, bitmap.width, bitmap.height).data];
}

async function jpeg(orientation: number): Promise<number[]> {
  const bytes = await drawn('image/jpeg');
  const [soi, rest] = [bytes.slice(0, 2), bytes.slice(2)];
  const added = [
    ...segment(0xe1, [...ascii('Exif\0\0'), ...exif(orientation)]),
    ...segment(0xe1, [...ascii('http://ns.adobe.com/xap/1.0/\0'), ...secret]),
    ...segment(0xed, [...ascii('Photoshop 3.0\0'), ...secret]),
    ...segment(0xfe, [...secret]),
  ];
  // Phones append a second image, or a video.
  return [...soi, ...added, ...rest, ...soi, ...added, ...rest];
}

async function png(orientation: number): Promise<number[]> {
  const bytes = await drawn('image/png');
  const added = [
    ...pngChunk('eXIf', exif(orientation)),
    ...pngChunk('tEXt', [...ascii('Place\0'), ...secret]),
  ];
  return [...bytes.slice(0, 33), ...added, ...bytes.slice(33)];
}

async function webp(orientation: number): Promise<number[]> {
  const bytes = await drawn('image/webp');
  const image = bytes.slice(String.fromCharCode(...bytes).search(/VP8[ L]/));
  const head = webpChunk('VP8X', [0x0c, 0, 0, 0, 39, 0, 0, 19, 0, 0]);
  const added = [...webpChunk('EXIF', exif(orientation)), ...webpChunk('XMP ', [...secret])];
  const chunks = [...ascii('WEBP'), ...head, ...image, ...added];
  return [...ascii('RIFF'), ...littleEndian(chunks.length), ...chunks];
}

const extension = (label: number, ...blocks: number[][]) => [
  ...[0x21, label, ...blocks.flatMap((block) => [block.length, ...block]), 0],
];
/** Two frames of one pixel. */
const gif = [
  ...[...ascii('GIF89a'), 1, 0, 1, 0, 0x80, 0, 0, 255, 0, 0, 0, 0, 255],
  ...[...extension(0xff, ascii('NETSCAPE2.0'), [1, 0, 0]), ...extension(0xfe, [...secret])],
  ...[0, 1].flatMap((pixel) => [
    ...[...extension(0xf9, [0, 10, 0, 0]), 0x2c, 0, 0, 0, 0, 1, 0, 1, 0, 0, 2, 2, pixel ? 0x4c : 0x44, 1, 0],
  ]),
  ...[...extension(0xff, ascii('XMP DataXMP'), [...secret]), 0x3b],
];

test.each([
  ['a JPEG', 'image/jpeg', () => jpeg(1), '40 × 20'],
  ['a turned JPEG', 'image/jpeg', () => jpeg(6), '20 × 40'],
  ['a PNG', 'image/png', () => png(1), '40 × 20'],
  ['a WebP', 'image/webp', () => webp(1), '40 × 20'],
  ['a GIF', 'image/gif', () => gif, '1 × 1'],
])('%s loses its place, and looks the same', async (_name, type, make, size) => {
  const file = new File([Uint8Array.from(await make())], 'a', { type });
  expect(await file.text()).toContain(SECRET);
  const clean = (await withoutMetadata(file))!;
  expect(await clean.text()).not.toContain(SECRET.slice(0, 8));
  expect([clean.name, clean.type, await pixelsOf(clean)]).toEqual(['a', type, await pixelsOf(file)]);
  expect((await pixelsOf(clean))[0]).toBe(size);
  expect(await withoutMetadata(clean).then((again) => again!.size)).toBe(clean.size);
});

test('a GIF goes on moving', async () => {
  const file = new File([Uint8Array.from(gif)], 'a.gif', { type: 'image/gif' });
  const decoder = new ImageDecoder({
    data: await (await withoutMetadata(file))!.arrayBuffer(),
    type: file.type,
  });
  await decoder.tracks.ready;
  expect(decoder.tracks.selectedTrack).toMatchObject({ frameCount: 2, repetitionCount: Infinity });
});

test.each([
  ['a turned PNG', () => png(6)],
  ['a turned WebP', () => webp(6)],
  ['a damaged JPEG', async () => (await jpeg(1)).slice(0, 30)],
  ['another format', () => ascii('nothing')],
])('%s is not rewritten', async (_name, make) => {
  expect(await withoutMetadata(new File([Uint8Array.from(await make())], 'a'))).toBeNull();
});
