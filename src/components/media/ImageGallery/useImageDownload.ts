import { useCallback, useRef, useState } from 'react';
import { downloadBlobInBrowser } from '@/lib/dom/downloadLink';
import { isNativeAndroid } from '@/platform/bridge';
import { saveBlobToDevice } from '@/services/media/deviceFiles/save';
import { downloadGeneratedImage, ImageRefusal } from '@/services/vault/roleImages';
import { imageFileName } from './images';

export interface DownloadListener {
  onFailed(reason: 'expired' | 'failed'): void;
  /** Called after saving on a phone. Browsers show their downloads themselves. */
  onSaved(location: string): void;
}

/** Saves the full image to the phone's photos, or lets the browser download it. */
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
      if (isNativeAndroid()) {
        const { saved, location } = await saveBlobToDevice(blob, name, 'pictures');
        if (!saved) throw new Error('not_saved');
        onSaved(location);
      } else {
        downloadBlobInBrowser(blob, name);
      }
    } catch (error) {
      const isExpired = error instanceof ImageRefusal && error.status === 410;
      onFailed(isExpired ? 'expired' : 'failed');
    }
    isBusy.current = false;
    setDownloading(false);
  }, [id, onFailed, onSaved]);

  return { isDownloading, download };
}
