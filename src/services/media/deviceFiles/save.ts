import { isNativeAndroid } from '@/platform/bridge';
import { type DeviceCollection, type SavedFile, VesaroFileSave } from '@/platform/plugins/fileSave';

const SLICE_BYTES = 32_768;

function requireAndroidApp(): void {
  if (!isNativeAndroid()) throw new Error('仅 Android APP 支持原生媒体保存');
}

/**
 * The native bridge transfers only text. The bytes are converted in slices, because the number of a call's
 * arguments is limited.
 */
async function toBase64(blob: Blob): Promise<string> {
  const bytes = new Uint8Array(await blob.arrayBuffer());
  const slices: string[] = [];
  for (let start = 0; start < bytes.length; start += SLICE_BYTES) {
    slices.push(String.fromCharCode(...bytes.subarray(start, start + SLICE_BYTES)));
  }
  return btoa(slices.join(''));
}

export async function saveBlobToDevice(
  blob: Blob,
  fileName: string,
  collection: DeviceCollection = 'downloads',
): Promise<SavedFile> {
  requireAndroidApp();
  const mimeType = blob.type || 'application/octet-stream';
  return VesaroFileSave.save({ fileName, mimeType, collection, base64: await toBase64(blob) });
}

export async function saveUrlToDevice(
  url: string,
  fileName: string,
  mimeType: string,
  collection: DeviceCollection = 'downloads',
): Promise<SavedFile> {
  requireAndroidApp();
  return VesaroFileSave.saveFromUrl({ url, fileName, mimeType, collection });
}
