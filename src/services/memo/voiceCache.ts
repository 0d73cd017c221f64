import { keyedStore } from '@/lib/storage/keyedStore';

/**
 * A recording that is stored on the device under its memo's id, so that it can be played immediately, also
 * offline or before the upload.
 */
export interface VoiceBlobRecord {
  id: string;
  blob: Blob;
  mimeType: string;
  durationMs: number;
  createdAt: number;
}

const stored = keyedStore<VoiceBlobRecord>('vesaro-voice-cache', 'voice_blobs');
/** Keeps this run's recordings playable where IndexedDB is unusable. */
const inMemory = new Map<string, VoiceBlobRecord>();

export async function putVoiceBlob(record: VoiceBlobRecord): Promise<void> {
  inMemory.set(record.id, record);
  await stored.put(record).catch((error) => console.warn('[voice-cache] put failed:', error));
}

export async function getVoiceBlob(key: string): Promise<VoiceBlobRecord | null> {
  const known = inMemory.get(key);
  if (known) return known;
  try {
    const record = await stored.get(key);
    if (!record?.blob) return null;
    inMemory.set(key, record);
    return record;
  } catch (error) {
    console.warn('[voice-cache] get failed:', error);
    return null;
  }
}

export async function removeVoiceBlob(id: string): Promise<void> {
  inMemory.delete(id);
  await stored.remove(id).catch((error) => console.warn('[voice-cache] remove failed:', error));
}

/** An object URL, which the caller revokes, or the remote URL if the recording can't be downloaded. */
export async function getVoicePlaybackUrl(
  id: string,
  remoteUrl: string,
  { mimeType, durationMs = 0 }: { mimeType?: string; durationMs?: number } = {},
): Promise<string> {
  const cached = await getVoiceBlob(id);
  if (cached) return URL.createObjectURL(cached.blob);
  if (!remoteUrl) return '';
  try {
    const response = await fetch(remoteUrl);
    if (!response.ok) throw new Error(`fetch_failed_${response.status}`);
    const blob = await response.blob();
    const type = mimeType || blob.type || 'audio/webm';
    await putVoiceBlob({ id, blob, mimeType: type, durationMs, createdAt: Date.now() });
    return URL.createObjectURL(blob);
  } catch (error) {
    console.warn('[voice-cache] fallback to remote URL:', error);
    return remoteUrl;
  }
}
