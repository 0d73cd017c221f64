import { useTranslation } from 'react-i18next';
import { Overlay } from '@/components/overlays/Overlay';
import { AiContentLabel } from '../AiContentLabel/AiContentLabel';
import { ZoomableImage } from '../ZoomableImage/ZoomableImage';

interface ViewerProps {
  url: string;
  /** When the picture was made. */
  date: string;
  isGenerated: boolean;
  canDownload: boolean;
  isDownloading: boolean;
  isChecking: boolean;
  onDownload: () => void;
  onDelete: () => void;
  onClose: () => void;
}

/** One picture over the whole screen. */
export function Viewer({
  url,
  date,
  isGenerated,
  canDownload,
  isDownloading,
  isChecking,
  onDownload,
  onDelete,
  onClose,
}: ViewerProps) {
  const { t } = useTranslation('memo');
  return (
    <Overlay className="ag-viewer" onClose={onClose}>
      <div className="ag-viewer-content" role="dialog" aria-modal="true" aria-label={date}>
        <ZoomableImage className="ag-viewer-picture" src={url} alt={date} referrerPolicy="no-referrer" />
        <button type="button" className="ag-viewer-close" aria-label="关闭" onClick={onClose}>
          ×
        </button>
        {isGenerated && <AiContentLabel className="ag-viewer-label" kind="generated" media="image" overlay />}
        <div className="ag-viewer-actions">
          {canDownload && (
            <button
              type="button"
              aria-label={t('vault.image_download.button_aria')}
              disabled={isDownloading || isChecking}
              onClick={onDownload}
            >
              {t(`vault.image_download.${isDownloading ? 'downloading' : 'button'}`)}
            </button>
          )}
          <button
            type="button"
            className="ag-viewer-delete"
            aria-label={t('vault.image_delete.button_aria')}
            disabled={isDownloading || isChecking}
            onClick={onDelete}
          >
            {t(`vault.image_delete.${isChecking ? 'checking' : 'button'}`)}
          </button>
        </div>
      </div>
    </Overlay>
  );
}
