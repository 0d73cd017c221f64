import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from '@/components/overlays/Overlay';
import { ZoomableImage, type ZoomableImageProps } from '../ZoomableImage/ZoomableImage';
import './ImageViewer.css';

export interface ImageViewerProps {
  label: string;
  /** Several images get previous and next buttons and a counter. With none, only the children show. */
  images: readonly ZoomableImageProps[];
  initialIndex?: number;
  closeLabel?: string;
  closeIcon?: ReactNode;
  level?: number;
  /** Added to the overlay's classes. */
  className?: string;
  onClose: () => void;
  /** Shown over the image: labels, actions, a loading or error text. */
  children?: ReactNode;
}

/** Zoomable images over the whole screen, open while it is mounted. A tap beside the image closes it. */
export function ImageViewer({
  label,
  images,
  initialIndex = 0,
  closeLabel,
  closeIcon = '×',
  level,
  className = '',
  onClose,
  children,
}: ImageViewerProps) {
  const { t } = useTranslation('common');
  const [wanted, setWanted] = useState(initialIndex);
  const index = Math.min(wanted, images.length - 1);
  const image = images[index];

  return (
    <Overlay className={`image-viewer ${className}`} level={level} lockScroll onClose={onClose}>
      <div className="image-viewer-content" role="dialog" aria-modal="true" aria-label={label}>
        {image && <ZoomableImage className="image-viewer-image" alt={label} {...image} />}
        <button
          type="button"
          className="image-viewer-button image-viewer-close"
          aria-label={closeLabel ?? t('btn.close')}
          onClick={onClose}
        >
          {closeIcon}
        </button>
        {index > 0 && (
          <button
            type="button"
            className="image-viewer-button image-viewer-previous"
            aria-label={t('image_viewer.previous')}
            onClick={() => setWanted(index - 1)}
          >
            ‹
          </button>
        )}
        {index < images.length - 1 && (
          <button
            type="button"
            className="image-viewer-button image-viewer-next"
            aria-label={t('image_viewer.next')}
            onClick={() => setWanted(index + 1)}
          >
            ›
          </button>
        )}
        {images.length > 1 && (
          <p className="image-viewer-counter" aria-live="polite">
            {index + 1} / {images.length}
          </p>
        )}
        {children}
      </div>
    </Overlay>
  );
}
