import { crc32, deflateSync } from 'node:zlib';
import type { Colour } from './colours';

/** Encodes an image whose pixels `colourAt` gives. */
export function encodePng(
  width: number,
  height: number,
  colourAt: (x: number, y: number) => Colour,
): Uint8Array<ArrayBuffer> {
  const rowBytes = 1 + width * 3;
  const rows = new Uint8Array(height * rowBytes);
  for (let y = 0; y < height; y++) {
    // Each pixel as its difference from the one before: soft gradients shrink to a tenth that way.
    const start = y * rowBytes;
    rows[start] = 1;
    let before: Colour = [0, 0, 0];
    for (let x = 0; x < width; x++) {
      const colour = colourAt(x, y);
      const at = start + 1 + x * 3;
      rows[at] = Math.trunc(colour[0]) - Math.trunc(before[0]);
      rows[at + 1] = Math.trunc(colour[1]) - Math.trunc(before[1]);
      rows[at + 2] = Math.trunc(colour[2]) - Math.trunc(before[2]);
      before = colour;
    }
  }

  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 2, 0, 0, 0], 8);
  return new Uint8Array(
    Buffer.concat([
      Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
      chunk('IHDR', header),
      chunk('IDAT', deflateSync(rows)),
      chunk('IEND', Buffer.alloc(0)),
    ]),
  );
}

function chunk(type: string, data: Uint8Array): Buffer {
  const content = Buffer.concat([Buffer.from(type), data]);
  const frame = Buffer.alloc(content.length + 8);
  frame.writeUInt32BE(data.length, 0);
  frame.set(content, 4);
  frame.writeUInt32BE(crc32(content), content.length + 4);
  return frame;
}
