/*
 * Shows the files held by one form slot, with a counter and buttons to add and remove them. The
 * component keeps no state itself: `useAssetUpload` supplies the input's props, the lock, the room
 * left and the error, and the component draws them.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { type AssetSlot, useAssetUpload } from '@/features/videoModel/useAssetUpload';
import './ViduAssetField.css';

export function ViduAssetField({ label, ...slot }: AssetSlot & { label: string }) {
  const { t } = useTranslation('viduVideo');
  const upload = useAssetUpload(slot);

  // With two files and a `max` of 3 the counter reads `2/3`. While `isLocked` is true, neither
  // adding nor removing is possible; without `hasRoom` the add button is not drawn at all.
  return (
    <fieldset aria-label={label} className="vidu-assets">
      <div className="mv-form-label">
        {label} <small>{`${slot.assets.length}/${slot.max}`}</small>
      </div>
      <input {...upload.inputProps} />
      <div className="vidu-assets-list">
        {slot.assets.map((asset) => (
          <span key={asset.key} className="vidu-asset" title={asset.name}>
            <span>{asset.name}</span>
            <button
              type="button"
              className="icon-button"
              title={t('remove_asset')}
              aria-label={t('remove_asset')}
              disabled={upload.isLocked}
              onClick={() => upload.remove(asset)}
            >
              ×
            </button>
          </span>
        ))}
        {upload.hasRoom && (
          <button type="button" className="vidu-add" disabled={upload.isLocked} onClick={upload.open}>
            <span aria-hidden="true">+</span> {t(upload.uploading ? 'uploading' : 'choose_asset')}
          </button>
        )}
        <ErrorLine text={upload.error} />
      </div>
    </fieldset>
  );
}
