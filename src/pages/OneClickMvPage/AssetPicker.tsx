import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { EmptySongsText } from '@/components/audio/EmptySongsText';
import { VaultPickerDialog } from '@/features/mv/VaultPickerDialog';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { usePagedList } from '@/lib/react/usePagedList';
import { asText } from '@/lib/values';
import { apiJson } from '@/services/api/apiRequest';
import { errorText } from '@/services/api/errorText';
import type { ViduAsset } from '@/services/mv/model/vidu';
import { importViduAssetFromVault } from '@/services/mv/viduVideo';
import { newestFirst } from '@/services/vault/model/newestFirst';
import { fetchVaultPage } from '@/services/vault/vaultPages';
import { imageCandidate, songCandidate } from './candidates';

const SOURCES = {
  audio: { list: 'music', toCandidate: songCandidate, title: 'music_audio', empty: 'empty_library' },
  image: { list: 'image', toCandidate: imageCandidate, title: 'mv_images', empty: 'empty_image_library' },
} as const;

const readList = (path: string) =>
  apiJson(path, {}, { errorMessage: (body) => asText(body.detail) || asText(body.message) });

interface AssetPickerProps {
  mediaType: keyof typeof SOURCES;
  onImport(asset: ViduAsset): void;
  onClose(): void;
}

/** Turns a song or an image of the vault into an asset; open while it is mounted. */
export function AssetPicker({ mediaType, onImport, onClose }: AssetPickerProps) {
  const { t } = useTranslation('viduVideo');
  const source = SOURCES[mediaType];
  const list = usePagedList(source.list, (page) => fetchVaultPage(source.list, page, readList));
  const [importing, setImporting] = useState(false);
  const [importError, setImportError] = useState('');
  const visit = useLatestOnly();
  const candidates = [...list.rows].sort(newestFirst).flatMap((item) => source.toCandidate(item) ?? []);
  const loadingText = list.loading && candidates.length === 0 ? t('vault_loading') : '';

  async function importItem({ id }: { id: string }): Promise<void> {
    if (importing) return;
    const isOpen = visit.watch();
    setImporting(true);
    setImportError('');
    try {
      const asset = await importViduAssetFromVault(id, mediaType);
      // Closing the picker cancels the choice.
      if (!isOpen()) return;
      onImport(asset);
      onClose();
    } catch (failure) {
      setImportError(errorText(failure, t('vault_asset_load_failed')));
    }
    setImporting(false);
  }

  return (
    <VaultPickerDialog
      kicker={t('from_vault')}
      title={t(source.title)}
      type={source.list}
      candidates={candidates}
      hasMore={list.hasMore}
      loading={list.loading}
      error={importError || (list.error ? errorText(list.error, t('vault_load_failed')) : '')}
      isListError={!importError}
      status={importing ? t('vault_importing') : loadingText}
      emptyText={<EmptySongsText text={t(source.empty)} songs={mediaType === 'audio' ? list.rows : []} />}
      onLoadMore={list.loadMore}
      onSelect={importItem}
      onClose={onClose}
    />
  );
}
