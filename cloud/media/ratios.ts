export interface Size {
  width: number;
  height: number;
}

/** Images are drawn on the CPU by a few threads, so they stay small. */
export const MAX_IMAGE_EDGE_PX = 960;

const IMAGE_AREA_PX = 640 * 640;

/** Width divided by height, from "16:9" or "1024x768"; anything else, such as "auto", is square. */
export function aspectOf(ratio: string): number {
  const [width = 0, height = 0] = ratio.split(/[:x×*/]/).map(Number);
  const aspect = width / height;
  return Number.isFinite(aspect) && aspect > 0 ? aspect : 1;
}

/** The pixel size of a generated image with the given aspect ratio. */
export function imageSize(ratio: string): Size {
  const aspect = aspectOf(ratio);
  const stretch = Math.max(aspect, 1 / aspect);
  const long = Math.min(MAX_IMAGE_EDGE_PX, Math.round(Math.sqrt(IMAGE_AREA_PX * stretch)));
  const short = Math.max(1, Math.round(long / stretch));
  return aspect >= 1 ? { width: long, height: short } : { width: short, height: long };
}
