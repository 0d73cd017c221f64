import { reportStorageFull } from '@/lib/storage/storageFull';
import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';
import { getAuthUid } from '@/platform/storedSession';

/** The local-storage keys of the AI music page, which are separate for each account. */
export const MUSIC_PAGE_KEYS = [
  'vm_params',
  'vm_audio_url',
  'vm_duration_ms',
  'vm_trace_id',
  'vm_vault_item_id',
  'vm_save_status',
  'vm_ai_song_title',
  'vm_result_song_title',
  'vm_result_tags',
  'vm_result_params',
  'vm_result_cover_image',
  'vm_result_library_id',
  'vm_result_published',
  'vm_result_expires_at',
  'vm_prev_results',
  'vm_gen_count',
  'vm_has_generated',
  'vm_pending_gen',
  'vm_missed_runs',
  'vm_unsent_songs',
  'vm_pending_lyrics',
  'vm_lyrics_offer',
] as const;

function scopedKey(name: string): string {
  const uid = getAuthUid();
  return uid ? `${name}__${uid}` : name;
}

export const getUserScopedItem = (name: string): string | null => readText(scopedKey(name));

export function setUserScopedItem(name: string, text: string): void {
  if (!writeText(scopedKey(name), text)) reportStorageFull();
}

export function removeUserScopedItem(name: string): void {
  removeStored(scopedKey(name));
}

export function clearMusicPageKeys(): void {
  for (const name of MUSIC_PAGE_KEYS) removeUserScopedItem(name);
}

/** Removes the unscoped keys, which every account on the device would share. */
export function clearLegacyMusicPageKeys(): void {
  for (const name of MUSIC_PAGE_KEYS) removeStored(name);
}
