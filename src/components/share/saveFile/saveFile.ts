import { userSignal } from '@/lib/state/userStore';
import { isNativeAndroid, isNativePlatform } from '@/platform/bridge';
import type { DeviceCollection, SavedFile } from '@/platform/plugins/fileSave';
import { bffFetch } from '@/services/api/bffFetch';
import { saveBlobToDevice, saveUrlToDevice } from '@/services/media/deviceFiles/save';
import { shareBySystem } from '../systemShare/systemShare';
import { downloadBlob, startDownload, startPromisedDownload } from './browserDownload';

/*
 * These functions save a file on any device: by Android's plugin, a download of the browser, or the share sheet of an
 * iPhone, whose web view has no downloads. They reject if that fails.
 */

export interface SaveOutcome {
  /** False if the user has changed their mind. */
  saved: boolean;
  /** Where the file is, on phones that tell. Browsers and the share sheet show that themselves. */
  location?: string;
}

export async function saveFile(
  file: Blob,
  fileName: string,
  collection: DeviceCollection = 'downloads',
): Promise<SaveOutcome> {
  if (isNativeAndroid()) return requireSaved(await saveBlobToDevice(file, fileName, collection));
  if (isNativePlatform()) return shareFile(file, fileName, file.type);
  downloadBlob(file, fileName);
  return { saved: true };
}

/** A file that is still on a server. */
export interface RemoteFile {
  url: string;
  fileName: string;
  mimeType: string;
}

/** A file whose URL is still requested is passed as a promise, within the tap. */
export async function saveRemoteFile(
  file: RemoteFile | Promise<RemoteFile>,
  collection: DeviceCollection = 'downloads',
): Promise<SaveOutcome> {
  if (isNativePlatform()) {
    const { url, fileName, mimeType } = await file;
    return isNativeAndroid()
      ? requireSaved(await saveUrlToDevice(url, fileName, mimeType, collection))
      : shareFile(await fetchFile(url, mimeType), fileName, mimeType);
  }
  if (file instanceof Promise) await startPromisedDownload(file);
  else startDownload(file);
  return { saved: true };
}

function requireSaved(file: SavedFile): SaveOutcome {
  if (!file.saved) throw new Error('not_saved');
  return file;
}

const shareFile = async (file: Blob, fileName: string, type: string): Promise<SaveOutcome> => ({
  // With a text or a title beside the file, some targets would take only that.
  saved: await shareBySystem({ files: [new File([file], fileName, { type })] }),
});

async function fetchFile(url: string, mimeType: string): Promise<Blob> {
  // The hosts of songs don't let the web view read them.
  const isSong = mimeType.startsWith('audio/');
  const reply = await bffFetch(
    isSong ? `/api/audio-lab/source-proxy?source_url=${encodeURIComponent(url)}` : url,
    // The next account must not be offered the file.
    { signal: userSignal() },
  );
  if (!reply.ok) throw new Error(`file_fetch_${reply.status}`);
  return reply.blob();
}
