import { memo, useState } from 'react';
import { rewriteDownloadHost } from '@/services/media/deviceFiles/downloadMirror';
import { formatLocalDate } from '@/services/time/dateFormats';
import { CardImage } from './CardImage';
import { type GalleryImage, imageFilters, isPending, isSelectable } from './images';
import { type ImageOptions, useCardImage } from './useCardImage';
import { useImageDownload } from './useImageDownload';
import { Viewer } from './Viewer';

export interface CardActions {
  onSelect(image: GalleryImage): void;
  onSave(id: string): void;
  onDelete(image: GalleryImage): void;
  onDownloadFailed(text: string): void;
}

interface CardProps extends ImageOptions {
  image: GalleryImage;
  selecting: boolean;
  isSelected: boolean;
  canDownload: boolean;
  isSaving: boolean;
  /** An image is being saved, so no other can be. */
  isSaveBusy: boolean;
  isChecking: boolean;
  actions: CardActions;
}

/** One image of the grid, with its full-screen viewer. */
export const Card = memo(function Card({
  image,
  strict,
  mirror,
  selecting,
  isSelected,
  canDownload,
  isSaving,
  isSaveBusy,
  isChecking,
  actions,
}: CardProps) {
  const [isOpen, setOpen] = useState(false);
  const url = useCardImage(image, { strict, mirror });
  const { isDownloading, download } = useImageDownload(image.id, actions.onDownloadFailed);
  const date = formatLocalDate(image.createdAt) || image.createdAt.slice(0, 10);
  const name = image.title ? `${image.title} · ${date}` : date;
  const isGenerated = image.source === 'generated';
  const pending = isPending(image);

  if (selecting) {
    return (
      <button
        type="button"
        className="ag-card"
        title={date}
        aria-label={name}
        aria-pressed={isSelected}
        disabled={!isSelectable(image)}
        onClick={() => actions.onSelect(image)}
      >
        <CardImage image={image} url={url} />
        <span className="ag-check">
          {isSelected && (
            <svg viewBox="0 0 14 14" aria-hidden="true">
              <path d="m3 7.4 2.8 2.8L11 4.4" />
            </svg>
          )}
        </span>
      </button>
    );
  }

  return (
    <div className="ag-card">
      <button
        type="button"
        className="ag-card-open"
        title={date}
        aria-label={name}
        onClick={() => setOpen(true)}
      >
        <CardImage image={image} url={url} />
      </button>
      {pending && <span className="ag-badge">{imageFilters.pending}</span>}
      <div className="ag-bar">
        <span className="ag-date">{date}</span>
        {pending && (
          <button
            type="button"
            className={isSaving ? 'ag-save ag-save--running' : 'ag-save'}
            disabled={isSaveBusy}
            onClick={() => actions.onSave(image.id)}
          >
            {isSaving ? '保存中…' : '保存'}
          </button>
        )}
      </div>
      {isOpen && (
        <Viewer
          url={(isGenerated && rewriteDownloadHost(image.directUrl ?? '', mirror)) || url}
          name={name}
          isGenerated={isGenerated}
          canDownload={canDownload && isGenerated}
          isDownloading={isDownloading}
          isChecking={isChecking}
          onDownload={download}
          onDelete={() => actions.onDelete(image)}
          onClose={() => setOpen(false)}
        />
      )}
    </div>
  );
});
