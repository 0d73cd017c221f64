import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { BottomSheet } from '@/components/overlays/BottomSheet';
import { formatDay } from '@/lib/calendar/formatDay';
import { useLoadMoreOnScroll } from '@/lib/react/useLoadMoreOnScroll';
import { usePagedList } from '@/lib/react/usePagedList';
import { newestFirst } from '@/services/vault/model/newestFirst';
import { Tabs } from './Tabs';
import { VaultPickerThumbnail } from './VaultPickerThumbnail';
import { fetchGeneratedItems, fetchUploadedItems, type VaultPickerItem } from './vaultItems';
import './VaultImagePicker.css';

const FILTERS = ['all', 'uploaded', 'generated'] as const;
const LOAD_MORE_DISTANCE_PX = 180;

interface VaultImagePickerProps {
  onPick(item: VaultPickerItem): void;
  onClose(): void;
}

/** Open while it is mounted, so that each opening loads the vault again. */
export function VaultImagePicker({ onPick, onClose }: VaultImagePickerProps) {
  const { t } = useTranslation('styleImage');
  const [filter, setFilter] = useState<(typeof FILTERS)[number]>('all');
  const uploaded = usePagedList('uploaded', fetchUploadedItems);
  const generated = usePagedList('generated', fetchGeneratedItems);

  const isReady = uploaded.page > 0 && generated.page > 0;
  const failed = [uploaded, generated].filter((list) => list.error);
  const lists = { all: [uploaded, generated], uploaded: [uploaded], generated: [generated] }[filter];
  const items = isReady ? lists.flatMap((list) => list.rows).sort(newestFirst) : [];
  const scrolling = useLoadMoreOnScroll(lists, { distancePx: LOAD_MORE_DISTANCE_PX, paused: !isReady });

  function notice(): string | null {
    if (failed.length > 0) return null;
    if (!isReady || lists.some((list) => list.loading)) return t('vault_picker_loading');
    const isExhausted = lists.every((list) => !list.hasMore);
    return items.length === 0 && isExhausted ? t('vault_picker_empty') : null;
  }

  return (
    <BottomSheet
      title={t('vault_picker_title')}
      closeLabel={t('vault_picker_close')}
      classNames={{ panel: 'bottom-sheet style-picker' }}
      onClose={onClose}
    >
      <div className="style-picker-head">
        <p>{t('vault_picker_subtitle')}</p>
        <Tabs
          label={t('source_actions_aria')}
          tabs={FILTERS}
          current={filter}
          nameOf={(tab) => t(`vault_filter_${tab}`)}
          onChange={setFilter}
        />
      </div>
      <div className="dialog-body" {...scrolling}>
        <ul className="style-picker-grid">
          {items.map((item) => (
            <li key={`${item.source}:${item.id}`}>
              <button
                type="button"
                className="style-picker-card"
                aria-label={`${t('vault_pick')} ${item.title}`}
                onClick={() => onPick(item)}
              >
                <span className="style-picker-thumbnail">
                  <VaultPickerThumbnail item={item} />
                </span>
                <span className="style-picker-facts">
                  {t(`vault_${item.source}`)}
                  <small>
                    {item.width && item.height ? `${item.width}×${item.height}` : formatDay(item.created_at)}
                  </small>
                </span>
                <span className="style-picker-pick">{t('vault_pick')}</span>
              </button>
            </li>
          ))}
        </ul>
        {failed.length > 0 && (
          <LoadFailed
            small={items.length > 0}
            text={t('vault_picker_error')}
            onRetry={() => {
              for (const list of failed) list.loadMore();
            }}
          />
        )}
        <p className="style-picker-notice" role="status">
          {notice()}
        </p>
      </div>
    </BottomSheet>
  );
}
