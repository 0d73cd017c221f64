export interface PixelSize {
  width: number;
  height: number;
}

/** The size in whole pixels that fits into the square, never enlarged. A thin strip keeps one pixel. */
export function fitInSquare({ width, height }: PixelSize, maxEdge: number): PixelSize {
  const scale = Math.min(maxEdge / Math.max(width, height), 1);
  const scaled = (length: number) => Math.max(1, Math.round(length * scale));
  return { width: scaled(width), height: scaled(height) };
}

/** Null if the browser provides no 2D context. */
export function drawScaled(
  source: CanvasImageSource,
  { width, height }: PixelSize,
  ground?: string,
): HTMLCanvasElement | null {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (!context) return null;
  if (ground) {
    context.fillStyle = ground;
    context.fillRect(0, 0, width, height);
  }
  context.imageSmoothingEnabled = true;
  context.imageSmoothingQuality = 'high';
  context.drawImage(source, 0, 0, width, height);
  return canvas;
}

export const encodeCanvas = (
  canvas: HTMLCanvasElement,
  type: string,
  quality?: number,
): Promise<Blob | null> => new Promise((resolve) => canvas.toBlob(resolve, type, quality));

/** An image element that has loaded the image; a file is shown through an object URL for that moment. */
export function loadImageElement(source: Blob | string, failure: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = new Image();
    const url = typeof source === 'string' ? source : URL.createObjectURL(source);
    const release = () => {
      if (typeof source !== 'string') URL.revokeObjectURL(url);
    };
    image.onload = () => {
      release();
      resolve(image);
    };
    image.onerror = () => {
      release();
      reject(new Error(failure));
    };
    // Without CORS, an image from another origin taints the canvas, whose pixels then can't be read.
    if (/^https?:/i.test(url)) image.crossOrigin = 'anonymous';
    image.src = url;
  });
}

/** The image, ready to draw. A file is decoded off the main thread; an SVG or a URL needs an element. */
export async function decodeImage(
  source: Blob | string,
  failure: string,
): Promise<ImageBitmap | HTMLImageElement> {
  const bitmap = typeof source !== 'string' && (await createImageBitmap(source).catch(() => null));
  return bitmap || loadImageElement(source, failure);
}
