import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { type RemoteFile, saveRemoteFile } from '@/components/share/saveFile/saveFile';
import { bffUrl } from '@/platform/urls';
import type { MvVaultItem } from '@/services/vault/model/mvItem';
import { getMvDownload } from '@/services/vault/vaultItems';
import { mvDownloadFileName } from '../model/downloadNames';
import type { Notice } from './useMvDeletion';

const SAVED_TOAST_MS = 3200;

export type MvDownload = ReturnType<typeof useMvDownload>;

/** Saves one MV at a time on the device. */
export function useMvDownload(showNotice: (notice: Notice) => void) {
  const { t } = useTranslation('memo');
  const { tip, showTip } = useTip(SAVED_TOAST_MS);
  const [downloadingId, setDownloadingId] = useState<string | null>(null);

  async function requestFile(item: MvVaultItem): Promise<RemoteFile> {
    const { downloadUrl, fileName, mimeType } = await getMvDownload(item.id);
    const url = /^https?:/i.test(downloadUrl) ? downloadUrl : bffUrl(downloadUrl);
    return { url, fileName: mvDownloadFileName(item, fileName), mimeType };
  }

  async function save(item: MvVaultItem): Promise<void> {
    const { location } = await saveRemoteFile(requestFile(item));
    if (location) showTip(t('vault.mv_actions.download_success', { location }));
  }

  async function start(item: MvVaultItem): Promise<void> {
    if (downloadingId) return;
    setDownloadingId(item.id);
    await save(item).catch(() =>
      showNotice({
        title: t('vault.mv_actions.download_failed_title'),
        message: t('vault.mv_actions.download_failed'),
      }),
    );
    setDownloadingId(null);
  }

  return { start, downloadingId, tip };
}
