import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useSubmission } from '@/components/overlays/useSubmission';
import { saveFile } from '@/components/share/saveFile/saveFile';
import { downloadGeneratedImage, ImageRefusal } from '@/services/vault/roleImages';
import { i18next } from '@/texts/setup';
import { imageFileName } from './images';

const SAVED_TIP_MS = 3200;

/** Saves the full image on the device. */
export function useImageDownload(id: string, onFailed: (text: string) => void) {
  const { isSubmitting, submit } = useSubmission(onFailed, (error) => {
    const isExpired = error instanceof ImageRefusal && error.status === 410;
    return i18next.t(`vault.image_download.${isExpired ? 'expired' : 'failed'}_message`, { ns: 'memo' });
  });

  const download = () =>
    submit(async () => {
      const { blob, fileName } = await downloadGeneratedImage(id);
      if (blob.size === 0) throw new Error('empty_image');
      const { location } = await saveFile(blob, imageFileName(id, blob.type, fileName), 'pictures');
      if (!location) return;
      showPassingTip(
        i18next.t('vault.image_download.success_message', { ns: 'memo', location }),
        SAVED_TIP_MS,
      );
    });

  return { isDownloading: isSubmitting, download };
}
