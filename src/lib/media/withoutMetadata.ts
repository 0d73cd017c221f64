type Bytes = Uint8Array<ArrayBuffer>;

const text = (bytes: Bytes, start: number, end: number): string =>
  String.fromCharCode(...bytes.subarray(start, end));
const viewOf = ({ buffer, byteOffset, byteLength }: Bytes) => new DataView(buffer, byteOffset, byteLength);

/** How the image has to be turned to stand upright, as a TIFF directory says; 1 means that it does. */
function orientationOf(directory: Bytes): number {
  const tiff = viewOf(directory);
  const isLittleEndian = tiff.getUint16(0) === 0x4949;
  const start = tiff.getUint32(4, isLittleEndian) + 2;
  const end = start + tiff.getUint16(start - 2, isLittleEndian) * 12;
  for (let entry = start; entry < end; entry += 12) {
    if (tiff.getUint16(entry, isLittleEndian) === 0x0112) return tiff.getUint16(entry + 8, isLittleEndian);
  }
  return 1;
}

/** An Exif segment that holds the orientation alone. */
const exifSegment = (orientation: number): Bytes =>
  Uint8Array.of(
    ...[0xff, 0xe1, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8],
    ...[0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0],
  );

/** Where the compressed pixels end that begin at `start`. */
function endOfScan(jpeg: Bytes, start: number): number {
  let at = jpeg.indexOf(0xff, start);
  // Within the pixels, this byte is followed by a zero or a restart marker.
  while (at >= 0 && (jpeg[at + 1] === 0 || (jpeg[at + 1]! & 0xf8) === 0xd0)) at = jpeg.indexOf(0xff, at + 2);
  return at < 0 ? jpeg.length : at;
}

function jpegParts(jpeg: Bytes): Bytes[] | null {
  const parts = [jpeg.subarray(0, 2)];
  let at = 2;
  while (at < jpeg.length) {
    const marker = jpeg[at + 1]!;
    if (jpeg[at] !== 0xff) return null;
    if (marker === 0xff) {
      at += 1;
      continue;
    }
    // Phones append further images and videos, with data of their own.
    if (marker === 0xd9) return [...parts, jpeg.subarray(at, at + 2)];
    const start = at;
    at += 2 + viewOf(jpeg).getUint16(at + 2);
    if (marker === 0xda) at = endOfScan(jpeg, at);
    const name = text(jpeg, start + 4, start + 16);
    if (marker < 0xe0 || /^(?:JFIF|ICC_PROFILE|Adobe\0)/.test(name)) parts.push(jpeg.subarray(start, at));
    else if (marker === 0xe1 && name.startsWith('Exif')) {
      const orientation = orientationOf(jpeg.subarray(start + 10, at));
      if (orientation !== 1) parts.push(exifSegment(orientation));
    }
  }
  return parts;
}

function pngParts(png: Bytes): Bytes[] | null {
  const parts = [png.subarray(0, 8)];
  let at = 8;
  while (at < png.length) {
    const start = at;
    at += 12 + viewOf(png).getUint32(at);
    const type = text(png, start + 4, start + 8);
    if (type === 'eXIf' && orientationOf(png.subarray(start + 8, at)) !== 1) return null;
    if (/^(?:[A-Z]{4}|acTL|fcTL|fdAT|bKGD|cHRM|cICP|gAMA|iCCP|pHYs|sBIT|sRGB|tRNS)$/.test(type))
      parts.push(png.subarray(start, at));
    if (type === 'IEND') break;
  }
  return parts;
}

function webpParts(webp: Bytes): Bytes[] | null {
  const parts = [webp.slice(0, 12)];
  let at = 12;
  while (at < webp.length) {
    const start = at;
    const length = viewOf(webp).getUint32(at + 4, true);
    at += 8 + length + (length % 2);
    const type = text(webp, start, start + 4);
    if (type === 'EXIF') {
      const tiff = text(webp, start + 8, start + 12) === 'Exif' ? start + 14 : start + 8;
      if (orientationOf(webp.subarray(tiff, at)) !== 1) return null;
    }
    if (!/^(?:VP8[ LX]|ALPH|ANIM|ANMF|ICCP)$/.test(type)) continue;
    const part = webp.slice(start, at);
    // The flags that announce Exif and XMP.
    if (type === 'VP8X') part[8]! &= ~0x0c;
    parts.push(part);
  }
  const size = parts.reduce((sum, { length }) => sum + length, 0) - 8;
  viewOf(parts[0]!).setUint32(4, size, true);
  return parts;
}

function gifParts(gif: Bytes): Bytes[] | null {
  const colourTable = (flags = 0) => (flags & 0x80 ? 6 << (flags & 7) : 0);
  let at = 13 + colourTable(gif[10]);
  const parts = [gif.subarray(0, at)];
  while (at < gif.length && gif[at] !== 0x3b) {
    const start = at;
    const isImage = gif[at] === 0x2c;
    if (!isImage && gif[at] !== 0x21) return null;
    at += isImage ? 11 + colourTable(gif[at + 9]) : 2;
    while (gif[at]) at += gif[at]! + 1;
    at += 1;
    const isTiming =
      gif[start + 1] === 0xf9 || /^(?:NETSCAPE|ANIMEXTS)/.test(text(gif, start + 3, start + 11));
    if (isImage || isTiming) parts.push(gif.subarray(start, at));
  }
  return [...parts, gif.subarray(at, at + 1)];
}

const formats: [start: RegExp, type: string, partsOf: (bytes: Bytes) => Bytes[] | null][] = [
  [/^\xff\xd8/, 'image/jpeg', jpegParts],
  [/^\x89PNG/, 'image/png', pngParts],
  [/^RIFF.{4}WEBP/s, 'image/webp', webpParts],
  [/^GIF8/, 'image/gif', gifParts],
];

/**
 * The same image without the data that cameras and editors add, such as where and when it was taken. Pixels, colours and
 * orientation stay. Null if the file isn't a JPEG, PNG, WebP or GIF, whatever its type says, or can't be rewritten.
 */
export async function withoutMetadata(file: File): Promise<File | null> {
  try {
    const bytes = new Uint8Array(await file.arrayBuffer());
    const start = text(bytes, 0, 12);
    const [, type, partsOf] = formats.find(([pattern]) => pattern.test(start)) ?? [];
    const parts = partsOf?.(bytes);
    return parts ? new File(parts, file.name, { type }) : null;
  } catch {
    // A damaged file names places beyond its end; one that was moved meanwhile can't be read.
    return null;
  }
}
