import { asList, asText, isRecord } from '@/lib/values';
import { type ApiRequestInit, apiJson } from '@/services/api/apiRequest';
import { ignoreMissing, repeatIfCut } from '@/services/api/failures';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { notifyPlaylistChange } from '@/services/music/playlists';
import { announceSongChange } from '@/services/music/songChanges';
import { type MusicVaultItem, normalizeMusicVaultItem } from './model/musicItem';

const request = (path: string, init: ApiRequestInit) =>
  apiJson(`/api/role/music/${path}`, init, { ok: 'true' });

/** Every song, stem and stem group of the signed-in user, in the server's order. */
export async function listVaultMusic(signal?: AbortSignal): Promise<MusicVaultItem[]> {
  const { items } = await request('list', { signal });
  return asList(items).filter(isRecord).map(normalizeMusicVaultItem);
}

/**
 * Makes a temporary song permanent. Returns its permanent URL if the reply contains one. Throws an `ApiError`
 * for a refusal.
 */
export async function saveVaultMusic(id: string): Promise<string> {
  const reply = await repeatIfCut(() => request('save', { json: { item_id: id } }));
  notifyMembershipAccountChanged();
  return asText(reply.audio_url);
}

/** Deleting a stem group also deletes its stems. */
export async function deleteVaultMusic(id: string): Promise<void> {
  await repeatIfCut(() => request(encodeURIComponent(id), { method: 'DELETE' })).catch(ignoreMissing);
  // The song was also removed from its playlists.
  notifyPlaylistChange();
  notifyMembershipAccountChanged();
}

/** Publishes a saved song in the music library. Both texts are empty if the reply doesn't contain them. */
export async function publishVaultMusic(
  id: string,
  description: string,
): Promise<{ audioUrl: string; libraryId: string }> {
  const reply = await request('publish', { json: { item_id: id, description } });
  const libraryId = String(reply.library_id ?? '');
  announceSongChange({ id, libraryId });
  return { audioUrl: asText(reply.new_audio_url), libraryId };
}
