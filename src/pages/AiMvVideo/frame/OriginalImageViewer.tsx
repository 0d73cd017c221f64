import { useTranslation } from 'react-i18next';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { useMvProxiedImages } from '@/features/mv/useMvProxiedImages';
import type { MvImageItem } from '@/services/mv/mvImageSources';
import { NO_RETRY_DELAYS } from '@/services/mv/mvImages';
import './OriginalImageViewer.css';

const MAX_ZOOM = 5;

interface OriginalImageViewerProps {
  item: MvImageItem;
  label?: string;
  onClose: () => void;
}

/**
 * The full-size image of a script, character, scene or storyboard. Because of its size it is loaded again
 * only when the user asks for it.
 */
export function OriginalImageViewer({ item, label, onClose }: OriginalImageViewerProps) {
  const { t } = useTranslation('aiMvVideo');
  const { displayUrls, failedIds, retry } = useMvProxiedImages([item], NO_RETRY_DELAYS, 'original');
  const src = displayUrls[item.id];
  const hasFailed = failedIds[item.id];

  return (
    <ImageViewer
      label={label ?? t('view_original_image')}
      closeLabel={t('close')}
      images={src ? [{ src, maxScale: MAX_ZOOM }] : []}
      onClose={onClose}
    >
      {!src && (
        <div className="ai-mv-original-status" role="status">
          {t(hasFailed ? 'original_image_load_failed' : 'loading_original_image')}
          {hasFailed && (
            <button type="button" className="button button--small" onClick={() => retry(item.id)}>
              {t('retry_original_image')}
            </button>
          )}
        </div>
      )}
    </ImageViewer>
  );
}
