import { ParticleStage } from '@/features/particles/ParticleStage';
import { releaseUrl } from '@/lib/media/objectUrls';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { MEMO_BASE_PARTICLE_PARAMS } from '@/services/memo/model/looks';
import { restoreVaultItem } from './restore';

interface VaultParticleViewerProps {
  itemId: string;
  fallbackImage?: string;
  className?: string;
  /** The accessible name of the button that covers the image. */
  label: string;
  onClickFullscreen(): void;
}

/** Resolves to undefined for a memo that can't be shown as particles. */
async function loadScene(itemId: string) {
  try {
    const item = await restoreVaultItem(itemId);
    // Not needed here: the audio bar loads the recording itself.
    releaseUrl(item.audioUrl);
    if (!item.image || !item.particleParams) return undefined;
    const { image: img, maskCanvas, bbox, cropPoints, imageAssetId, imageCropId } = item;
    const params = { ...MEMO_BASE_PARTICLE_PARAMS, ...item.particleParams };
    return {
      images: [{ img, maskCanvas, bbox, cropPoints, imageAssetId, imageCropId, params }],
      densityFalloff: item.globalParams?.densityFalloff,
      danceStrength: item.globalParams?.danceStrength,
    };
  } catch (error) {
    console.warn('[VaultParticleViewer] restore failed:', error);
    return undefined;
  }
}

/**
 * A memo's image as the particle cloud that its author designed. The plain cover shows until it has
 * loaded, or if that fails.
 */
export function VaultParticleViewer(props: VaultParticleViewerProps) {
  const { itemId, fallbackImage, className, label, onClickFullscreen } = props;
  const { data: scene, setData: setScene } = useLatestLoad(itemId, () => loadScene(itemId));
  if (!scene && !fallbackImage) return null;

  return (
    <button type="button" className={className} aria-label={label} onClick={onClickFullscreen}>
      {scene ? (
        <ParticleStage
          {...scene}
          currentIndex={0}
          readOnly
          enableObserveGestures
          autoViewportCompensation
          onUnavailable={() => setScene(() => undefined)}
        />
      ) : (
        <img src={fallbackImage} alt="" />
      )}
    </button>
  );
}
