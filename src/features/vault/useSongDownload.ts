import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { saveRemoteFile } from '@/components/share/saveFile/saveFile';
import { audioMimeForFileName, musicDownloadFileName } from './model/downloadNames';

const TOAST_MS = 3200;

/** Saves a song on the device: render `tip`, which tells the outcome where nothing else does. */
export function useSongDownload() {
  const { t } = useTranslation('memo');
  const [isDownloading, setDownloading] = useState(false);
  const { tip, showTip } = useTip(TOAST_MS);

  async function download(title: string, url: string): Promise<void> {
    setDownloading(true);
    const fileName = musicDownloadFileName(title, url);
    const song = { url, fileName, mimeType: audioMimeForFileName(fileName) };
    try {
      const { location } = await saveRemoteFile(song, 'music');
      if (location) showTip(t('vault.song.download_success', { location }));
    } catch {
      showTip(t('vault.song.download_failed'));
    }
    setDownloading(false);
  }

  return { isDownloading, download, tip };
}
