import { asRecord, asText, finiteNumber } from '@/lib/values';
import { aiSkipTailSecondsFromMetadata, isProviderMarkedFile } from '@/services/media/model/aiProvenance';
import type { MusicJob } from '@/services/music/model/musicJob';
import {
  isSavedMusic,
  type MusicVaultItem,
  musicDurationMs,
  UNTITLED_SONG,
} from '@/services/vault/model/musicItem';
import { overDefaults } from '../form/form';
import { hasStyleParams, type MusicParams, musicParamsFromMetadata } from '../form/params';
import { musicParamsTags } from '../form/summaries';

/** What all songs of a run have in common. */
export interface RunSnapshot {
  songTitle: string;
  tags: string;
  params: MusicParams;
}

export interface MusicResult extends RunSnapshot {
  audioUrl: string;
  durationMs: number;
  traceId: string;
  vaultItemId: string;
  lyrics: string | null;
  /** When the vault deletes it unless it is saved, in epoch milliseconds. Known once the vault's list has been read. */
  expiresAt?: number;
  /** Kept in the vault permanently. */
  saved: boolean;
  coverImage: string | null;
  libraryId: string;
  published: boolean;
  aiFileMarked?: boolean;
  aiSkipTailSeconds?: number;
}

const MAX_PREVIOUS_RESULTS = 10;

/** Results with the same non-empty key are the same song. */
export function musicResultKey({ vaultItemId, traceId, audioUrl }: MusicResult): string {
  if (vaultItemId.trim()) return `vault:${vaultItemId.trim()}`;
  if (traceId.trim()) return `trace:${traceId.trim()}`;
  return audioUrl.trim() && `audio:${audioUrl.trim()}`;
}

/** Appends without duplicates, and drops the oldest results beyond the limit. */
export function mergeMusicResults(
  list: readonly MusicResult[],
  additions: readonly MusicResult[],
): MusicResult[] {
  const all = [...list, ...additions];
  const keys = all.map(musicResultKey);
  return all
    .filter((_, index) => !keys[index] || keys.indexOf(keys[index]) === index)
    .slice(-MAX_PREVIOUS_RESULTS);
}

export function musicResultFromJob(job: MusicJob, snapshot: RunSnapshot, modelId = ''): MusicResult {
  const aiFileMarked = job.ai_file_marked === true;
  const tailSeconds =
    finiteNumber(job.ai_skip_tail_seconds) ??
    aiSkipTailSecondsFromMetadata({ model: job.model || modelId, provider_marked: aiFileMarked });
  return {
    ...snapshot,
    audioUrl: asText(job.audio_url),
    durationMs: finiteNumber(job.duration_ms) ?? 0,
    traceId: asText(job.trace_id),
    vaultItemId: asText(job.vault_item_id),
    lyrics: snapshot.params.lyrics,
    saved: false,
    coverImage: null,
    libraryId: '',
    published: false,
    aiFileMarked,
    aiSkipTailSeconds: Math.max(0, tailSeconds),
  };
}

export function musicResultFromVaultItem(
  { id, title, metadata }: MusicVaultItem,
  fallbackTitle: string,
  snapshot?: RunSnapshot,
): MusicResult {
  const saved = isSavedMusic(metadata);
  const own = musicParamsFromMetadata(metadata);
  const params = hasStyleParams(own) ? own : (snapshot?.params ?? own);
  const lyrics = own.lyrics ?? snapshot?.params.lyrics ?? null;
  return {
    audioUrl: asText(
      saved ? metadata.audio_url || metadata.temp_url : metadata.temp_url || metadata.audio_url,
    ),
    durationMs: musicDurationMs(metadata),
    traceId: asText(metadata.trace_id),
    vaultItemId: id,
    // Renaming a song changes only the item's own title.
    songTitle: title || asText(metadata.song_title) || snapshot?.songTitle || fallbackTitle || UNTITLED_SONG,
    tags: musicParamsTags(params) || snapshot?.tags || '',
    params: { ...params, lyrics },
    lyrics,
    expiresAt: Date.parse(asText(metadata.expires_at)) || undefined,
    saved,
    coverImage: asText(metadata.cover_image) || null,
    libraryId: String(metadata.library_id ?? ''),
    published: metadata.published === true,
    aiFileMarked: isProviderMarkedFile(metadata),
    aiSkipTailSeconds: aiSkipTailSecondsFromMetadata(metadata),
  };
}

export function parseParams(json: unknown): MusicParams {
  const stored = asRecord(json);
  return { ...overDefaults(musicParamsFromMetadata({}), stored), lyrics: asText(stored.lyrics) || null };
}

export function parseSnapshot(json: unknown): RunSnapshot {
  const { songTitle, tags, params } = asRecord(json);
  return { songTitle: asText(songTitle), tags: asText(tags), params: parseParams(params) };
}

export function parseResult(json: unknown): MusicResult {
  const stored = asRecord(json);
  const blank = {
    audioUrl: '',
    durationMs: 0,
    traceId: '',
    vaultItemId: '',
    saved: false,
    libraryId: '',
    published: false,
  };
  return {
    ...overDefaults(blank, stored),
    ...parseSnapshot(stored),
    lyrics: asText(stored.lyrics) || null,
    coverImage: asText(stored.coverImage) || null,
    expiresAt: finiteNumber(stored.expiresAt) ?? undefined,
    aiFileMarked: typeof stored.aiFileMarked === 'boolean' ? stored.aiFileMarked : undefined,
    aiSkipTailSeconds: finiteNumber(stored.aiSkipTailSeconds) ?? undefined,
  };
}
