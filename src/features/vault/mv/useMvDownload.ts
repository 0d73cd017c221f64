import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { clickDownloadLink } from '@/lib/dom/downloadLink';
import { isNativeAndroid } from '@/platform/bridge';
import { bffUrl } from '@/platform/urls';
import { saveUrlToDevice } from '@/services/media/deviceFiles/save';
import type { MvVaultItem } from '@/services/vault/model/mvItem';
import { getMvDownload } from '@/services/vault/vaultItems';
import { mvDownloadFileName } from '../model/downloadNames';
import type { Notice } from './useMvDeletion';

const SAVED_TOAST_MS = 3200;

export type MvDownload = ReturnType<typeof useMvDownload>;

/** Saves one MV at a time to the phone's downloads, or lets the browser download it. */
export function useMvDownload(showNotice: (notice: Notice) => void) {
  const { t } = useTranslation('memo');
  const { tip, showTip } = useTip(SAVED_TOAST_MS);
  const [downloadingId, setDownloadingId] = useState<string | null>(null);

  async function save(item: MvVaultItem): Promise<void> {
    const { downloadUrl, fileName, mimeType } = await getMvDownload(item.id);
    const url = /^https?:/i.test(downloadUrl) ? downloadUrl : bffUrl(downloadUrl);
    const name = mvDownloadFileName(item, fileName);
    if (!isNativeAndroid()) return clickDownloadLink(url, name);
    const { saved, location } = await saveUrlToDevice(url, name, mimeType, 'downloads');
    if (!saved) throw new Error('not_saved');
    showTip(t('vault.mv_actions.download_success', { location }));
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
