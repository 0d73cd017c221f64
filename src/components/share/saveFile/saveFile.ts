import { userSignal } from '@/lib/state/userStore';
import { isNativeAndroid, isNativePlatform } from '@/platform/bridge';
import type { DeviceCollection, SavedFile } from '@/platform/plugins/fileSave';
import { bffFetch } from '@/services/api/bffFetch';
import { saveBlobToDevice, saveUrlToDevice } from '@/services/media/deviceFiles/save';
import { shareBySystem } from '../systemShare/systemShare';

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
  if (isNativePlatform()) return shareFile(file, fileName);
  downloadBlob(file, fileName);
  return { saved: true };
}

/** A file that is still on a server. */
export interface RemoteFile {
  url: string;
  fileName: string;
  mimeType: string;
}

export async function saveRemoteFile(
  { url, fileName, mimeType }: RemoteFile,
  collection: DeviceCollection = 'downloads',
): Promise<SaveOutcome> {
  if (isNativeAndroid()) return requireSaved(await saveUrlToDevice(url, fileName, mimeType, collection));
  // A link to another host would open the file in place of saving it.
  const file = await fetchFile(url, mimeType);
  return saveFile(new Blob([file], { type: mimeType }), fileName, collection);
}

function requireSaved(file: SavedFile): SaveOutcome {
  if (!file.saved) throw new Error('not_saved');
  return file;
}

const shareFile = async (file: Blob, fileName: string): Promise<SaveOutcome> => ({
  // With a text or a title beside the file, some targets would take only that.
  saved: await shareBySystem({ files: [new File([file], fileName, { type: file.type })] }),
});

/** Safari reads the file only when the user has agreed to the download. */
const REVOKE_AFTER_MS = 60_000;

function downloadBlob(blob: Blob, fileName: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(blob);
  link.download = fileName;
  document.body.append(link);
  link.click();
  link.remove();
  setTimeout(() => URL.revokeObjectURL(link.href), REVOKE_AFTER_MS);
}

async function fetchFile(url: string, mimeType: string): Promise<Blob> {
  // The hosts of songs don't let other sites read them.
  const isSong = mimeType.startsWith('audio/');
  const reply = await bffFetch(
    isSong ? `/api/audio-lab/source-proxy?source_url=${encodeURIComponent(url)}` : url,
    // The next account must not be offered the file.
    { signal: userSignal() },
  );
  if (!reply.ok) throw new Error(`file_fetch_${reply.status}`);
  return reply.blob();
}
