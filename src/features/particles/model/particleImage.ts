import type { CropBox, CropPoint } from './crop';
import type { ParticleParams } from './params';

/** A lasso crop that is ready for sampling. It applies only if both parts are set. */
export interface CropMask {
  /** The same size as the image: white inside the polygon, black outside. */
  maskCanvas: HTMLCanvasElement | null;
  bbox: CropBox | null;
}

/**
 * An image on the stage. The stage uses `img`, the mask and `params`; the other fields are for the editor.
 */
export interface ParticleImage extends CropMask {
  /** Already decoded, and from an origin that allows reading its pixels. */
  img: HTMLImageElement;
  params: Partial<ParticleParams>;
  cropPoints?: CropPoint[] | null;
  compressedBlob?: Blob | null;
  imageAssetId?: string | null;
  imageCropId?: string | null;
  sourceHash?: string | null;
}

const samplesAlike = (a: ParticleImage, b: ParticleImage): boolean =>
  a.img === b.img &&
  a.maskCanvas === b.maskCanvas &&
  a.bbox === b.bbox &&
  a.params.density === b.params.density &&
  a.params.pixelAlign === b.params.pixelAlign;

/** True if the lists have the same points, and differ only in values that the shaders apply. */
export const haveSamePoints = (a: readonly ParticleImage[], b: readonly ParticleImage[]): boolean =>
  a.length === b.length && a.every((image, index) => samplesAlike(image, b[index]!));
