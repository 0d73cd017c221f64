import { type ReactNode, useCallback, useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { NoticeDialog } from '@/components/overlays/NoticeDialog';
import { listenerList } from '@/lib/async/listeners';
import { onWake } from '@/lib/dom/wakeEvents';
import { useLatest } from '@/lib/react/useLatest';
import { useRetryOnWake } from '@/lib/react/useRetryOnWake';
import { getPreferredDownloadDomain } from '@/services/media/deviceFiles/downloadMirror';
import type { ImageScope, ImageSource } from '@/services/vault/roleImages';
import { Card, type CardActions } from './Card';
import { type ColumnCount, cardSizes } from './cardSizes';
import { FilterMenu } from './FilterMenu';
import { createImageLists } from './imageLists';
import {
  emptyText,
  filterImages,
  type GalleryImage,
  type GalleryStats,
  galleryStats,
  type ImageFilter,
  mergeImages,
} from './images';
import { PickerBar } from './PickerBar';
import { BrowseToolbar, PickerToolbar } from './Toolbar';
import { useImageDeletion } from './useImageDeletion';
import { useImageSaving } from './useImageSaving';
import { useShownPart } from './useShownPart';
import './ImageGallery.css';

export interface ImageGalleryProps {
  open: boolean;
  /** Allows loading the images, which the caller can do before it opens the gallery. */
  active?: boolean;
  /** Called with null while some images haven't been read, or can't be. */
  onStats?: (stats: GalleryStats | null) => void;
  /** Lets the user pick one image instead of viewing them. */
  selectionMode?: boolean;
  /** If the URL is an object URL, the caller has to revoke it. */
  onSelectImage?: (url: string, id: string, source: ImageSource) => void;
  confirmLabel?: string;
  selectionTitle?: string;
  selectionSources?: ImageSource | 'all';
  onCancelSelection?: () => void;
  scope?: ImageScope;
  /** Takes thumbnails only from the server's renditions, never from an image's URL. */
  strictThumbnailCards?: boolean;
  prioritizeMv?: boolean;
  /** Shown between the toolbar and the images. */
  children?: ReactNode;
}

/** A tap on "retry" reads the failed lists of every gallery, as the vault counts all their images together. */
const retries = listenerList();

/** The user's own images: to view, save, download and delete, or to pick one. */
export function ImageGallery({
  open,
  active = open,
  onStats,
  selectionMode = false,
  onSelectImage,
  confirmLabel = '选为封面',
  selectionTitle = '从生成图片中选择封面',
  selectionSources = 'generated',
  onCancelSelection,
  scope = 'all',
  strictThumbnailCards = false,
  prioritizeMv = false,
  children,
}: ImageGalleryProps) {
  const { t } = useTranslation('memo');
  const [mirror] = useState(getPreferredDownloadDomain);
  const [columns, setColumns] = useState<ColumnCount>(2);
  const [chosenFilter, setChosenFilter] = useState<ImageFilter>('all');
  const [selected, setSelected] = useState<GalleryImage | null>(null);
  const [error, setError] = useState('');
  const [downloadFailure, setDownloadFailure] = useState('');

  const lists = useMemo(() => createImageLists(scope), [scope]);
  const { generated, uploaded, loaded } = useSyncExternalStore(lists.subscribe, lists.state);
  useEffect(() => {
    if (!active) return;
    void lists.load();
    return onWake(['visible'], () => void lists.refresh());
  }, [active, lists]);

  const images = useMemo(
    () => mergeImages(generated.rows, uploaded.rows, { scope, prioritizeMv, now: Date.now() }),
    [generated.rows, uploaded.rows, scope, prioritizeMv],
  );
  const hasFailed = generated.failed || uploaded.failed;
  const isUncounted = !loaded || [generated, uploaded].some((list) => list.failed && list.rows.length === 0);
  useRetryOnWake(hasFailed, lists.retry);
  useEffect(() => retries.subscribe(() => void lists.retry()), [lists]);
  function retry(): Promise<unknown> {
    retries.notify();
    return lists.retry();
  }
  const hasMore = generated.hasMore || uploaded.hasMore;
  const onStatsNow = useLatest(onStats);
  useEffect(
    () => onStatsNow.current?.(isUncounted ? null : { ...galleryStats(images), hasMore }),
    [images, hasMore, isUncounted, onStatsNow],
  );

  const browseFilter = scope === 'mv' ? 'generated' : chosenFilter;
  const filter = selectionMode ? selectionSources : browseFilter;
  const filtered = useMemo(
    () => filterImages(images, filter, selectionMode),
    [images, filter, selectionMode],
  );

  const wantsGenerated = generated.hasMore && filter !== 'uploaded';
  const wantsUploaded = uploaded.hasMore && filter !== 'generated' && filter !== 'pending' && scope !== 'mv';
  const { count, sentinel, hasSentinel } = useShownPart({
    resetKey: [scope, filter, open ? 'open' : 'closed'].join(':'),
    length: loaded ? filtered.length : 0,
    hasMore: loaded && (wantsGenerated || wantsUploaded),
    loadedCount: generated.rows.length + uploaded.rows.length,
    onMore: () => {
      if (wantsGenerated && !generated.loadingMore) lists.loadMore('generated');
      if (wantsUploaded && !uploaded.loadingMore) lists.loadMore('uploaded');
    },
  });

  const { savingId, save } = useImageSaving(lists, setError);
  const forget = useCallback((image: GalleryImage) => {
    setSelected((current) => (current?.key === image.key ? null : current));
  }, []);
  const { check, checkingKey, confirmation, refusal } = useImageDeletion(lists, forget);
  const actions: CardActions = useMemo(
    () => ({
      onSelect: setSelected,
      onSave: save,
      onDelete: check,
      onDownloadFailed: setDownloadFailure,
    }),
    [save, check],
  );

  const imageOptions = { strict: strictThumbnailCards, mirror };
  const isEmpty =
    loaded && !hasFailed && !generated.loadingMore && !uploaded.loadingMore && filtered.length === 0;
  return (
    <section className="ag-gallery">
      {selectionMode ? (
        <PickerToolbar title={selectionTitle} onCancel={onCancelSelection} />
      ) : (
        <BrowseToolbar
          count={isUncounted ? null : filtered.length}
          hasMore={wantsGenerated || wantsUploaded}
          columns={columns}
          onColumns={setColumns}
        >
          {scope === 'mv' ? (
            <span className="ag-toolbar-label">图片素材</span>
          ) : (
            <FilterMenu filter={chosenFilter} onChange={setChosenFilter} />
          )}
        </BrowseToolbar>
      )}
      {children}

      {error && (
        <div className="ag-error" role="alert">
          {error}
          <button type="button" className="icon-button" aria-label="关闭" onClick={() => setError('')}>
            ✕
          </button>
        </div>
      )}

      {active && !loaded && (
        <div className="ag-grid ag-skeleton" style={cardSizes(2)} aria-hidden="true">
          {Array.from({ length: 4 }, (_, index) => (
            <div key={index} className="ag-card" />
          ))}
        </div>
      )}
      {open && loaded && (
        <div className="ag-grid" style={cardSizes(columns)}>
          {filtered.slice(0, count).map((image) => (
            <Card
              key={image.key}
              {...imageOptions}
              image={image}
              selecting={selectionMode}
              isSelected={selected?.key === image.key}
              canDownload={scope !== 'all'}
              isSaving={savingId === image.id}
              isSaveBusy={savingId !== ''}
              isChecking={checkingKey === image.key}
              actions={actions}
            />
          ))}
        </div>
      )}
      {open && loaded && hasFailed && <LoadFailed small={filtered.length > 0} onRetry={retry} />}
      {isEmpty && <p className="ag-empty">{emptyText(scope, filter, selectionMode)}</p>}
      {open && hasSentinel && <div ref={sentinel} className="ag-sentinel" />}

      {open && selectionMode && selected && (
        <PickerBar
          key={selected.key}
          {...imageOptions}
          image={selected}
          confirmLabel={confirmLabel}
          onConfirm={onSelectImage}
          onError={setError}
        />
      )}

      <ConfirmDialog {...confirmation} />
      <NoticeDialog {...refusal} />
      <NoticeDialog
        open={downloadFailure !== ''}
        title={t('vault.image_download.failed_title')}
        message={downloadFailure}
        onClose={() => setDownloadFailure('')}
      />
    </section>
  );
}
