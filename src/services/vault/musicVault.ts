import { asList, asText, isRecord } from '@/lib/values';
import { type ApiRequestInit, apiJson } from '@/services/api/apiRequest';
import { ignoreMissing, repeatIfCut } from '@/services/api/failures';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import { announceSongChange } from '@/services/music/songChanges';
import { type MusicVaultItem, normalizeMusicVaultItem } from './model/musicItem';

const request = (path: string, init: ApiRequestInit) =>
  apiJson(`/api/role/music/${path}`, init, { ok: 'true' });

/** Every song, stem and stem group of the signed-in user, in the server's order. */
export async function listVaultMusic(signal?: AbortSignal): Promise<MusicVaultItem[]> {
  const { items } = await request('list', { signal });
  return asList(items).filter(isRecord).map(normalizeMusicVaultItem);
}

/** Keeps a temporary song, and gives its permanent URL when the server tells one. A refusal is an `ApiError`. */
export async function saveVaultMusic(id: string): Promise<string> {
  const reply = await repeatIfCut(() => request('save', { json: { item_id: id } }));
  notifyMembershipAccountChanged();
  return asText(reply.audio_url);
}

/** A stem group takes its stems along. */
export async function deleteVaultMusic(id: string): Promise<void> {
  await repeatIfCut(() => request(encodeURIComponent(id), { method: 'DELETE' })).catch(ignoreMissing);
  // The song has left its playlists too.
  invalidateMusicLibraryCache();
  notifyMembershipAccountChanged();
}

/** Puts a saved song into the music library. Both texts are empty when the server doesn't tell them. */
export async function publishVaultMusic(
  id: string,
  description: string,
): Promise<{ audioUrl: string; libraryId: string }> {
  const reply = await request('publish', { json: { item_id: id, description } });
  const libraryId = String(reply.library_id ?? '');
  announceSongChange({ id, libraryId });
  return { audioUrl: asText(reply.new_audio_url), libraryId };
}
