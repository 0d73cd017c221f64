/*
 * Lets the user pick a background from the image library in two steps: selecting a candidate opens
 * a large preview, and the button there confirms it through onChoose. useSourceList supplies the
 * rows page by page, and the retry button uses the same loadMore as the paging. The grid, the
 * count and the preview are derived on each render from the rows that have a usable image address.
 */
import { type CSSProperties, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { ImageViewer } from '@/components/media/ImageViewer/ImageViewer';
import {
  type VaultCandidate,
  VaultCandidateList,
} from '@/components/media/VaultCandidateList/VaultCandidateList';
import { Dialog } from '@/components/overlays/Dialog';
import { KickerTitle } from '@/features/mv/KickerTitle';
import { useLoadMoreOnScroll } from '@/lib/react/useLoadMoreOnScroll';
import { trimmedText } from '@/lib/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { newestFirst } from '@/services/vault/model/newestFirst';
import type { VaultListItem } from '@/services/vault/vaultPages';
import { type BackgroundAsset, simpleMvImageUrl } from './form';
import { fetchImagePage } from './requests';
import { type SourceDialogProps, useSourceList } from './useSourceList';
import './BackgroundDialog.css';

/**
 * The column button steps through this range and wraps round: 3, 4, 2, 3.
 */
const COLUMNS = { min: 2, initial: 3, max: 4 };
const LOAD_MORE_DISTANCE_PX = 180;
const PREVIEW_MAX_ZOOM = 5;

/**
 * Falls back to the address as it stands when resolving gives null or undefined.
 */
const shownUrl = (url: string): string => resolveImageUrl(url) ?? url;

export function BackgroundDialog({
  chosenId,
  onChoose,
  onError,
  onClose,
}: SourceDialogProps<BackgroundAsset>) {
  const { t } = useTranslation('aiMvVideo');
  const { list, error } = useSourceList(fetchImagePage, t('err_image_library_load_failed'), onError);
  const scrolling = useLoadMoreOnScroll([list], { distancePx: LOAD_MORE_DISTANCE_PX });
  const [columns, setColumns] = useState(COLUMNS.initial);
  // Keeps the id rather than the image; closing the viewer clears it.
  const [previewId, setPreviewId] = useState('');
  // filter builds a new array, so the in-place sort leaves list.rows untouched. The count in the
  // toolbar covers the usable rows loaded so far, not the whole library.
  const images = list.rows.filter(simpleMvImageUrl).sort(newestFirst);
  // Looked up afresh on each render, so the viewer disappears if its image drops out of the usable
  // ones.
  const preview = images.find(({ id }) => id === previewId);
  const columnsLabel = t('image_columns_toggle', { count: columns });
  const titleOf = (image: VaultListItem) => image.title || t('untitled_image');

  // The cover uses the thumbnail when there is one and the full image otherwise; either address
  // goes through shownUrl.
  const toCandidate = (image: VaultListItem): VaultCandidate => ({
    id: image.id,
    type: 'image',
    title: titleOf(image),
    coverUrl: shownUrl(trimmedText(image.metadata.thumb_url) ?? simpleMvImageUrl(image)),
    fallbackLabel: t('untitled_image'),
    selected: image.id === chosenId,
  });

  // Passes on the address as simpleMvImageUrl gives it, without shownUrl, because the page
  // resolves it again for display.
  function confirm(image: VaultListItem): void {
    // An unsaved image may expire while the dialog is open.
    const imageUrl = simpleMvImageUrl(image);
    if (imageUrl) onChoose({ id: image.id, title: titleOf(image), imageUrl });
    else onError(t('err_image_library_no_url'));
  }

  // After a failed load the text stays empty, since LoadFailed already reports it and the library
  // must not be called empty. While loading, page 0 stands for the first load and gets its own
  // text; later pages get the one for more images.
  function statusText(): string {
    if (list.loading) return t(list.page === 0 ? 'loading_image_library' : 'loading_more_images');
    return images.length === 0 && !error ? t('empty_image_library') : '';
  }

  const title = t('simple_mv_image_library_title');
  return (
    <Dialog
      label={title}
      title={<KickerTitle kicker={t('simple_mv_image_library_kicker')} title={title} />}
      onClose={onClose}
    >
      <div className="simple-mv-image-tools">
        {t('image_candidate_count', { count: images.length })}
        <button
          type="button"
          className="icon-button"
          title={columnsLabel}
          onClick={() => setColumns(columns === COLUMNS.max ? COLUMNS.min : columns + 1)}
        >
          {Array.from({ length: columns }, (_, index) => (
            <i key={index} />
          ))}
        </button>
      </div>
      <div
        className="dialog-body simple-mv-images"
        style={{ '--columns': columns } as CSSProperties}
        {...scrolling}
      >
        <VaultCandidateList
          type="image"
          items={images.map(toCandidate)}
          onSelect={({ id }) => setPreviewId(id)}
        />
        {error && <LoadFailed small text={error} onRetry={list.loadMore} />}
        <p className="ai-mv-hint" role="status">
          {statusText()}
        </p>
      </div>
      {preview && (
        <ImageViewer
          label={preview.title || t('simple_mv_image_preview_title')}
          images={[
            {
              src: shownUrl(simpleMvImageUrl(preview)),
              alt: titleOf(preview),
              maxScale: PREVIEW_MAX_ZOOM,
            },
          ]}
          onClose={() => setPreviewId('')}
        >
          <button
            type="button"
            className="button button--primary simple-mv-image-confirm"
            onClick={() => confirm(preview)}
          >
            {t('simple_mv_image_confirm')}
          </button>
        </ImageViewer>
      )}
    </Dialog>
  );
}
