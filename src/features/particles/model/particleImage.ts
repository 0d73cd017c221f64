import type { CropBox, CropPoint } from './crop';
import type { ParticleParams } from './params';

/** A lasso crop ready to sample. It applies only when both parts are there. */
export interface CropMask {
  /** As large as the image: white inside the polygon, black outside. */
  maskCanvas: HTMLCanvasElement | null;
  bbox: CropBox | null;
}

/** One image on the stage, which reads `img`, the mask and `params`; the rest travels along for the editor. */
export interface ParticleImage extends CropMask {
  /** Decoded, with pixels that may be read back. */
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

/** True when the lists differ at most in what the shaders apply. */
export const haveSamePoints = (a: readonly ParticleImage[], b: readonly ParticleImage[]): boolean =>
  a.length === b.length && a.every((image, index) => samplesAlike(image, b[index]!));
