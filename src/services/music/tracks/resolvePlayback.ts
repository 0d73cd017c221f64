import { isRecord, type JsonRecord } from '@/lib/values';
import type { Track } from '@/player/model/track';
import { bffFetch } from '@/services/api/bffFetch';
import { errorFromReply, replyBody } from '@/services/api/replies';

/** The body of a successful reply, else an empty record. Without a query parameter no request is made. */
async function lookUp(path: string, parameters: Record<string, string | undefined>): Promise<JsonRecord> {
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(parameters)) if (value) query.set(name, value);
  if (query.toString() === '') return {};
  const response = await bffFetch(`${path}?${query}`);
  return response.ok ? replyBody(response) : {};
}

async function fetchPlaybackRow({ id, libraryId, vaultItemId }: Track): Promise<JsonRecord | null> {
  const reply = await lookUp('/api/desktop/music/playback/resolve', {
    vault_item_id: vaultItemId,
    library_id: libraryId,
    track_id: vaultItemId || libraryId ? undefined : id,
  });
  if (!reply.audio_url) return null;
  return {
    id: reply.library_id || libraryId || reply.track_id || id,
    vault_item_id: reply.vault_item_id || vaultItemId,
    audio_url: reply.audio_url,
    audio_urls: reply.audio_urls,
    audio_url_expires_at: reply.url_expires_at,
    authorization_mode: reply.authorization_mode,
    lyrics: reply.lyrics,
    ai_file_marked: reply.ai_file_marked === true,
    ai_skip_tail_seconds: reply.ai_skip_tail_seconds,
  };
}

async function fetchLibraryRow(track: Track): Promise<JsonRecord | null> {
  const id = track.libraryId || track.id;
  const matched = await lookUp('/api/music-library/resolve', {
    track_id: id,
    vault_item_id: track.vaultItemId,
    audio_url: track.audioUrl,
    title: track.title,
  });
  if (isRecord(matched.data)) return matched.data;
  if (!id) return null;
  const response = await bffFetch(`/api/music-library/${encodeURIComponent(id)}`);
  // During an outage nobody knows whether the song still exists.
  if (response.status >= 500) throw await errorFromReply(response, `HTTP ${response.status}`);
  const { data } = response.ok ? await replyBody(response) : {};
  return isRecord(data) ? data : null;
}

/**
 * A song row with a fresh audio URL, for `mergeTrackWithLibraryRow`; with `includeMetadata` the full library
 * row. Null when the server doesn't know the song; rejects when it can't be reached.
 */
export async function resolvePlayback(
  track: Track,
  { includeMetadata = false } = {},
): Promise<JsonRecord | null> {
  const playbackRow = includeMetadata ? null : await fetchPlaybackRow(track);
  return playbackRow ?? fetchLibraryRow(track);
}
