import { clickDownloadLink, downloadBlobInBrowser } from '@/lib/dom/downloadLink';
import { isNativeAndroid, isNativePlatform } from '@/platform/bridge';
import type { DeviceCollection } from '@/platform/plugins/fileSave';
import { saveBlobToDevice, saveUrlToDevice } from '@/services/media/deviceFiles/save';

/** A file that is still on a server. */
export interface RemoteFile {
  url: string;
  mimeType: string;
}

export interface SaveOutcome {
  /** False only if the user has changed their mind; a failure rejects. */
  saved: boolean;
  /** Where the file is, on phones that tell. Browsers and the system's share sheet show that themselves. */
  location?: string;
}

/** Saves a file on any device: by Android's plugin, the share sheet of an iPhone, or a download of the browser. */
export async function saveFile(
  file: Blob | RemoteFile,
  fileName: string,
  collection: DeviceCollection = 'downloads',
): Promise<SaveOutcome> {
  if (isNativeAndroid()) {
    const outcome = await (file instanceof Blob
      ? saveBlobToDevice(file, fileName, collection)
      : saveUrlToDevice(file.url, fileName, file.mimeType, collection));
    if (!outcome.saved) throw new Error('not_saved');
    return outcome;
  }
  if (isNativePlatform()) return shareFile(await toFile(file, fileName));
  if (file instanceof Blob) downloadBlobInBrowser(file, fileName);
  else clickDownloadLink(file.url, fileName);
  return { saved: true };
}

async function toFile(file: Blob | RemoteFile, fileName: string): Promise<File> {
  if (file instanceof Blob) return new File([file], fileName, { type: file.type });
  const reply = await fetch(file.url);
  if (!reply.ok) throw new Error(`file_fetch_${reply.status}`);
  return new File([await reply.blob()], fileName, { type: file.mimeType });
}

/** The web view of an iPhone has no downloads. Its share sheet can save a file, and opens only shortly after a tap. */
async function shareFile(file: File): Promise<SaveOutcome> {
  try {
    // With a text or a title beside the file, some targets would take only that.
    await navigator.share({ files: [file] });
    return { saved: true };
  } catch (error) {
    const name = error instanceof DOMException ? error.name : '';
    if (name === 'AbortError') return { saved: false };
    if (name !== 'NotAllowedError') throw error;
    const { askForTap } = await import('./askForTap');
    return (await askForTap()) ? shareFile(file) : { saved: false };
  }
}
