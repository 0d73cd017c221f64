import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useSubmission } from '@/components/overlays/useSubmission';
import { saveRemoteFile } from '@/components/share/saveFile/saveFile';
import { audioMimeForFileName, musicDownloadFileName } from './model/downloadNames';

const TIP_MS = 3200;
const tell = (text: string) => showPassingTip(text, TIP_MS);

/** Saves a song on the device, and tells the outcome where nothing else does, also after the user has left. */
export function useSongDownload() {
  const { t } = useTranslation('memo');
  const { isSubmitting, submit } = useSubmission(tell, () => t('vault.song.download_failed'));

  const download = (title: string, url: string) =>
    submit(async () => {
      const fileName = musicDownloadFileName(title, url);
      const song = { url, fileName, mimeType: audioMimeForFileName(fileName) };
      const endTip = tell(t('vault.mv_actions.downloading'));
      const { location } = await saveRemoteFile(song, 'music').finally(endTip);
      if (location) tell(t('vault.song.download_success', { location }));
    });

  return { isDownloading: isSubmitting, download };
}
