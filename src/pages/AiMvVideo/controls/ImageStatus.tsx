import { useTranslation } from 'react-i18next';
import type { MvTextKey } from '../store/texts';
import type { ImageState } from './imageState';
import './ImageStatus.css';

/** A state without a text shows no badge. */
export type ImageStateTexts = Partial<Record<ImageState, MvTextKey>>;

/** Positioned in the lower left corner of its positioned parent. */
export function ImageStateBadge({ state, texts }: { state: ImageState; texts: ImageStateTexts }) {
  const { t } = useTranslation('aiMvVideo');
  const key = texts[state];
  return key ? (
    <span className="mv-image-state" data-state={state}>
      {t(key)}
    </span>
  ) : null;
}

/** For an image that exists but didn't load. */
export function ReloadPreviewRow({ onReload }: { onReload(): void }) {
  const { t } = useTranslation('aiMvVideo');
  return (
    <div className="mv-image-reload">
      <span>{t('image_preview_load_failed')}</span>
      <button type="button" className="button button--small" onClick={() => onReload()}>
        {t('retry_preview')}
      </button>
    </div>
  );
}
