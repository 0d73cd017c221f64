import { finiteNumber, type JsonRecord, trimmedText } from '@/lib/values';

export type ImageShape = 'landscape' | 'portrait' | 'square';

const WIDTH_FIELDS = ['width', 'image_width', 'original_width', 'source_width'];
const HEIGHT_FIELDS = ['height', 'image_height', 'original_height', 'source_height'];

function shapeOf(width = 0, height = 0): ImageShape | undefined {
  if (!(width > 0 && height > 0)) return undefined;
  if (width === height) return 'square';
  return width > height ? 'landscape' : 'portrait';
}

/** The shape of a ratio such as "16:9"; undefined for any other value. */
export function ratioShape(ratio: unknown): ImageShape | undefined {
  const [, width, height] = /^([\d.]+)\s*:\s*([\d.]+)$/.exec(trimmedText(ratio) ?? '') ?? [];
  return shapeOf(Number(width), Number(height));
}

export const declaredShape = (metadata: JsonRecord): ImageShape | undefined =>
  ratioShape(trimmedText(metadata.aspect_ratio) ?? metadata.aspectRatio);

export function measuredShape(metadata: JsonRecord): ImageShape | undefined {
  const size = (fields: string[]) =>
    fields.map((field) => finiteNumber(metadata[field]) ?? 0).find((px) => px > 0);
  return shapeOf(size(WIDTH_FIELDS), size(HEIGHT_FIELDS));
}

/** A declared ratio of 1:1 is often only a tool's default, so the size in pixels may override it. */
export function imageShape(metadata: JsonRecord): ImageShape {
  const declared = declaredShape(metadata) ?? 'square';
  return declared === 'square' ? (measuredShape(metadata) ?? 'square') : declared;
}
