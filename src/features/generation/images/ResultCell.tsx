/*
 * Shows one place in the results grid: a finished image with its actions and a larger viewer, or a
 * placeholder while the image is pending. The thumbnail and the viewer share one source. Saving is
 * left to the parent, which reports its state through `isSaving` and `item.saved`.
 */
import { type CSSProperties, type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AiContentLabel } from '@/components/media/AiContentLabel/AiContentLabel';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import { useResolvedUrl } from '@/lib/react/useResolvedUrl';
import { rewriteDownloadHost } from '@/services/media/deviceFiles/downloadMirror';
import { getCachedResultImage } from '@/services/media/imageResultCache';
import type { ImageResultItem } from '../model/imageResults';
import './ResultCell.css';

interface ResultCellProps {
  item: ImageResultItem;
  /**
   * Counts from 0. It also reaches the stylesheet as `--slot`, and the image's name shows it plus
   * one: slot 0 is image 1.
   */
  slot: number;
  preferredDomain: string | null;
  isSaving: boolean;
  onSave(): void;
  /** Further buttons over the image. */
  children?: ReactNode;
}

export function ResultCell({ item, slot, preferredDomain, isSaving, onSave, children }: ResultCellProps) {
  const { t } = useTranslation('developImage');
  const localCopy = useResolvedUrl(item.url, () => getCachedResultImage(item.itemId, item.url));
  // Until a cached copy resolves, or when there is none, the image comes from its remote address
  // with the preferred download host applied.
  const source = localCopy ?? rewriteDownloadHost(item.url, preferredDomain);
  const [isZoomed, setZoomed] = useState(false);
  const name = t('result_image', { n: slot + 1 });
  // The button is marked `aria-disabled` instead of `disabled`, which keeps it focusable, so its
  // click handler has to ignore saved and saving items itself.
  const unsavedLabel = t(isSaving ? 'saving' : 'save');

  return (
    <li className="image-result">
      <div
        className="image-result-frame"
        style={{ aspectRatio: item.aspectRatio, '--slot': slot } as CSSProperties}
      >
        <button type="button" className="image-result-zoom" onClick={() => setZoomed(true)}>
          <img src={source} alt={name} loading="lazy" />
        </button>
        <div className="image-result-actions">
          {item.itemId && (
            <button
              type="button"
              aria-disabled={item.saved || isSaving}
              onClick={() => item.saved || isSaving || onSave()}
            >
              {item.saved ? t('saved') : unsavedLabel}
            </button>
          )}
          {children}
        </div>
      </div>
      <AiContentLabel kind="generated" media="image" />
      {isZoomed && (
        <ImageViewer label={name} images={[{ src: source }]} onClose={() => setZoomed(false)}>
          <AiContentLabel kind="generated" media="image" overlay className="image-result-zoom-label" />
        </ImageViewer>
      )}
    </li>
  );
}

export function WaitingCell({ aspectRatio }: { aspectRatio: number }) {
  const { t } = useTranslation('developImage');
  return (
    <li className="image-result">
      <div
        className="image-result-waiting"
        role="img"
        aria-label={t('result_waiting')}
        style={{ aspectRatio }}
      >
        <i />
        <i />
        <i />
      </div>
    </li>
  );
}
