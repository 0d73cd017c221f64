/*
 * Uploads recordings and turns their ids into playable URLs. Both go through one asset store, set
 * up here with the audio table, bucket and local cache; this code adds the choice of format and a
 * second attempt after a refused token.
 */
import { keyedStore } from '@/lib/storage/keyedStore';
import { refreshAccessToken } from '@/services/api/accessTokens';
import { assetStore, type CachedAsset, type VaultAsset } from './assetStore';

export interface VaultAudioAsset extends VaultAsset {
  duration_ms: number;
  bitrate: number | null;
}

interface VaultAudioCacheRecord extends CachedAsset {
  durationMs: number;
}

export interface VaultAudioUpload {
  blob: Blob;
  /** The recorder's MIME type, possibly with codecs. */
  mimeType: string;
  durationMs: number;
  bitrate?: number | null;
}

const DEFAULT_FORMAT = { type: 'audio/webm', extension: 'webm' };
const FORMATS = [
  DEFAULT_FORMAT,
  { type: 'audio/mp4', extension: 'm4a' },
  { type: 'audio/ogg', extension: 'ogg' },
  { type: 'audio/mpeg', extension: 'mp3' },
];

/**
 * Matches error messages with pg_select_401 or sign_url_403, for example, but not pg_select_404,
 * which a new token wouldn't cure.
 */
const REFUSED_TOKEN = /(?:pg_select|sign_url)_40[13]\b/;

const recordings = assetStore<VaultAudioAsset, VaultAudioCacheRecord>({
  table: 'vault_audio_assets',
  bucket: 'vault-audios',
  cache: keyedStore('vesaro-vault-audio-cache', 'audio_blobs'),
  downloadColumns: 'id,storage_key,mime_type,duration_ms',
  // The row's type wins over the blob's. The creation time is that of this cache record, not of
  // the recording.
  cacheRecord: (asset, blob) => ({
    id: asset.id,
    blob,
    mimeType: asset.mime_type || blob.type || DEFAULT_FORMAT.type,
    durationMs: asset.duration_ms || 0,
    createdAt: Date.now(),
  }),
});

/** Resolves to the user's asset with the same content, which is uploaded only if there is none. */
export function uploadVaultAudioAsset(upload: VaultAudioUpload): Promise<VaultAudioAsset> {
  const { blob, mimeType, durationMs, bitrate = null } = upload;
  // Turns "audio/webm;codecs=opus" into "audio/webm", the form in which the formats are listed.
  const bareType = mimeType.split(';')[0]!.trim().toLowerCase();
  return recordings.upload({
    blob,
    contentType: (FORMATS.find(({ type }) => type === bareType) ?? DEFAULT_FORMAT).type,
    extension: (FORMATS.find(({ type }) => mimeType.startsWith(type)) ?? DEFAULT_FORMAT).extension,
    columns: { duration_ms: durationMs, bitrate },
  });
}

/** An object URL, which the caller revokes, or the signed URL if the recording can't be downloaded. */
export async function getVaultAudioUrl(id: string): Promise<string> {
  try {
    // The await is needed here: without it a rejection would bypass the catch block.
    return await recordings.url(id);
  } catch (error) {
    const isTokenRefused = error instanceof Error && REFUSED_TOKEN.test(error.message);
    // The second attempt is outside the try block, so its failure goes to the caller and there is
    // no third. If the refresh yields nothing, the first error is thrown.
    if (isTokenRefused && (await refreshAccessToken())) return recordings.url(id);
    throw error;
  }
}

export const getVaultAudioAsset = recordings.find;
