import { memo } from 'react';
import { clamp } from '@/lib/numbers';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { fetchPublicJson, loadPublicImage } from '@/services/media/deviceFiles/publicAssets';
import { buildCropMask, NO_CROP } from '@/services/vault/cropMask';
import type { CropSnapshot } from './model/crop';
import type { ParticleParams } from './model/params';
import type { ParticleImage } from './model/particleImage';
import { ParticleStage } from './ParticleStage';

export interface ParticleSceneProps {
  /** Paths of public assets: an image, and its lasso crop as a `CropSnapshot`. */
  imgSrc: string;
  cropUrl: string;
  /** Its `cameraDistance` is also the minimum distance for pinching. */
  params: Partial<ParticleParams> & Pick<ParticleParams, 'cameraDistance'>;
  densityFalloff: number;
  cameraZMax?: number;
  paused?: boolean;
  className?: string;
  /** Logged with the error when the image can't be loaded. */
  failureWarning: string;
}

/** If the lasso crop can't be loaded, the whole image is shown as particles. */
async function loadSceneImage({ imgSrc, cropUrl, params }: ParticleSceneProps): Promise<ParticleImage> {
  const [img, crop] = await Promise.all([
    loadPublicImage(imgSrc),
    fetchPublicJson<CropSnapshot>(cropUrl)
      .then(({ imgW, imgH, points }) => buildCropMask(imgW, imgH, points))
      .catch(() => NO_CROP),
  ]);
  return { img, ...crop, params: { ...params } };
}

/**
 * A decorative point cloud of an image that ships with the app. It can be rotated and pinched.
 * Empty until loaded.
 */
export const ParticleScene = memo(function ParticleScene(props: ParticleSceneProps) {
  const { imgSrc, params, densityFalloff, cameraZMax = 35, paused, className, failureWarning } = props;
  const { data: images, setData: setImages } = useLatestLoad(imgSrc, async (signal) => {
    try {
      return [await loadSceneImage(props)];
    } catch (error) {
      if (!signal.aborted) console.warn(failureWarning, error);
      throw error;
    }
  });
  if (!images) return null;

  const zoomTo = (distance: number) => {
    const cameraDistance = clamp(distance, params.cameraDistance, cameraZMax);
    if (cameraDistance === images[0]?.params.cameraDistance) return;
    setImages(() => images.map((image) => ({ ...image, params: { ...image.params, cameraDistance } })));
  };

  return (
    <ParticleStage
      className={className}
      images={images}
      currentIndex={0}
      densityFalloff={densityFalloff}
      paused={paused}
      stillWithoutGpu
      readOnly
      enableObserveGestures
      autoViewportCompensation
      onPinchZoom={zoomTo}
    />
  );
});
