import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useSubmission } from '@/components/overlays/useSubmission';
import { type RemoteFile, saveRemoteFile } from '@/components/share/saveFile/saveFile';
import { bffUrl } from '@/platform/urls';
import type { MvVaultItem } from '@/services/vault/model/mvItem';
import { getMvDownload } from '@/services/vault/vaultItems';
import { mvDownloadFileName } from '../model/downloadNames';
import type { Notice } from './useMvDeletion';

const TIP_MS = 3200;
const tell = (text: string) => showPassingTip(text, TIP_MS);

export type MvDownload = ReturnType<typeof useMvDownload>;

/** Saves one MV at a time on the device. */
export function useMvDownload(showNotice: (notice: Notice) => void) {
  const { t } = useTranslation('memo');
  const [itemId, setItemId] = useState('');
  const { isSubmitting, submit } = useSubmission(
    (message) => showNotice({ title: t('vault.mv_actions.download_failed_title'), message }),
    () => t('vault.mv_actions.download_failed'),
  );

  async function requestFile(item: MvVaultItem): Promise<RemoteFile> {
    const { downloadUrl, fileName, mimeType } = await getMvDownload(item.id);
    const url = /^https?:/i.test(downloadUrl) ? downloadUrl : bffUrl(downloadUrl);
    return { url, fileName: mvDownloadFileName(item, fileName), mimeType };
  }

  async function save(item: MvVaultItem): Promise<void> {
    const endTip = tell(t('vault.mv_actions.downloading'));
    const { location } = await requestFile(item)
      .then((file) => saveRemoteFile(file))
      .finally(endTip);
    if (location) tell(t('vault.mv_actions.download_success', { location }));
  }

  function start(item: MvVaultItem): void {
    if (isSubmitting) return;
    setItemId(item.id);
    void submit(() => save(item));
  }

  return { start, downloadingId: isSubmitting ? itemId : null };
}
