import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { type AssetSlot, useAssetUpload } from '@/features/videoModel/useAssetUpload';
import { moveItem } from '@/lib/moveItem';
import './OneClickAssetSection.css';

interface OneClickAssetSectionProps extends AssetSlot {
  label: string;
  hint: string;
  onOpenVault(): void;
}

export function OneClickAssetSection({ label, hint, onOpenVault, ...slot }: OneClickAssetSectionProps) {
  const { t } = useTranslation('viduVideo');
  const { assets, max, mediaType } = slot;
  const upload = useAssetUpload(slot, { addEach: true });
  const move = (from: number, to: number) => slot.onChange((held) => moveItem(held, from, to));

  return (
    <fieldset className="one-click-assets" aria-label={label} disabled={upload.isLocked}>
      <header>
        <div className="mv-form-label">
          <strong>{label}</strong> <small>{`${assets.length}/${max}`}</small>
        </div>
        <p className="mv-form-hint">{hint}</p>
      </header>
      <input {...upload.inputProps} />
      <ul data-media={mediaType}>
        {assets.map((asset, index) => (
          <li key={asset.key} className="one-click-tile">
            {mediaType === 'image' ? (
              <img src={asset.preview_url} alt={asset.name} decoding="async" />
            ) : (
              <span className="one-click-tile-note" aria-hidden="true">
                ♪
              </span>
            )}
            <p title={asset.name}>{asset.name}</p>
            {max > 1 && (
              <div className="one-click-tile-order">
                <TileButton
                  sign="↑"
                  name={t('one_click_mv_move_up')}
                  disabled={index === 0}
                  onClick={() => move(index, index - 1)}
                />
                {index + 1}
                <TileButton
                  sign="↓"
                  name={t('one_click_mv_move_down')}
                  disabled={index === assets.length - 1}
                  onClick={() => move(index, index + 1)}
                />
              </div>
            )}
            <TileButton sign="×" name={t('remove_asset')} onClick={() => upload.remove(asset)} />
          </li>
        ))}
      </ul>
      {upload.hasRoom && (
        <div className="one-click-sources">
          <button type="button" className="button button--small" onClick={upload.open}>
            <span aria-hidden="true">+</span> {t(upload.uploading ? 'uploading' : 'local_upload')}
          </button>
          <button type="button" className="button button--small" onClick={onOpenVault}>
            <span aria-hidden="true">⌂</span> {t('from_vault')}
          </button>
        </div>
      )}
      <ErrorLine text={upload.error} />
    </fieldset>
  );
}

interface TileButtonProps {
  sign: string;
  name: string;
  disabled?: boolean;
  onClick(): void;
}

const TileButton = ({ sign, name, ...button }: TileButtonProps) => (
  <button type="button" className="icon-button" title={name} aria-label={name} {...button}>
    {sign}
  </button>
);
