import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { i18next } from '@/texts/setup';
import { AiContentLabel } from '../AiContentLabel/AiContentLabel';
import { ImageViewer } from '../ImageViewer/ImageViewer';

interface ViewerProps {
  url: string;
  name: string;
  isGenerated: boolean;
  canDownload: boolean;
  isDownloading: boolean;
  isChecking: boolean;
  onDownload: () => void;
  onDelete: () => void;
  onClose: () => void;
}

/** Shows one image over the whole screen. */
export function Viewer({
  url,
  name,
  isGenerated,
  canDownload,
  isDownloading,
  isChecking,
  onDownload,
  onDelete,
  onClose,
}: ViewerProps) {
  const { t } = useTranslation('memo');
  const [brokenUrl, setBrokenUrl] = useState('');
  const isMissing = url === brokenUrl;
  return (
    <ImageViewer
      label={name}
      images={isMissing ? [] : [{ src: url, onError: () => setBrokenUrl(url) }]}
      className="ag-viewer"
      closeLabel="关闭"
      onClose={onClose}
    >
      {isMissing && <p className="ag-viewer-missing">{i18next.t('load_failed', { ns: 'common' })}</p>}
      {isGenerated && <AiContentLabel className="ag-viewer-label" kind="generated" media="image" overlay />}
      <div className="ag-viewer-actions" data-bottom-bar>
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
    </ImageViewer>
  );
}
