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
