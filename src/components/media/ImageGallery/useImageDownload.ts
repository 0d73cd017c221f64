import { useCallback, useRef, useState } from 'react';
import { saveFile } from '@/components/share/saveFile/saveFile';
import { downloadGeneratedImage, ImageRefusal } from '@/services/vault/roleImages';
import { imageFileName } from './images';

export interface DownloadListener {
  onFailed(reason: 'expired' | 'failed'): void;
  /** Called where only the app knows that the image was saved, and where. */
  onSaved(location: string): void;
}

/** Saves the full image on the device. */
export function useImageDownload(id: string, { onFailed, onSaved }: DownloadListener) {
  const [isDownloading, setDownloading] = useState(false);
  const isBusy = useRef(false);

  const download = useCallback(async () => {
    if (isBusy.current) return;
    isBusy.current = true;
    setDownloading(true);
    try {
      const { blob, fileName } = await downloadGeneratedImage(id);
      if (blob.size === 0) throw new Error('empty_image');
      const name = imageFileName(id, blob.type, fileName);
      const { location } = await saveFile(blob, name, 'pictures');
      if (location) onSaved(location);
    } catch (error) {
      const isExpired = error instanceof ImageRefusal && error.status === 410;
      onFailed(isExpired ? 'expired' : 'failed');
    }
    isBusy.current = false;
    setDownloading(false);
  }, [id, onFailed, onSaved]);

  return { isDownloading, download };
}
