import { readText, removeStored, storedRecord, writeText } from '@/lib/storage/storedRecord';
import { asRecord, isRecord } from '@/lib/values';
import type { CoverSubject } from './model/coverSubject';

/** Session storage passes data between the vault and the cover studio, a separate page. */

const MAX_MOODS = 8;
const PLAYLIST_TO_REOPEN = 'vesaro_reopen_playlist';
export const VAULT_MUSIC_PATH = '/archive?expand=music';

const session = () => sessionStorage;

/** By the studio's path, because the studio of another song may still be open in the history. */
const subjects = storedRecord('vesaro_cover_subjects', asRecord, session);

function handOver(path: string, subject: CoverSubject): string {
  subjects.write({ ...subjects.read(), [path]: subject });
  return path;
}

interface SongToCover extends Required<Omit<CoverSubject, 'name'>> {
  id: string;
  title: string;
  isSaved: boolean;
}

/** Stores what the studio needs, and returns its path. */
export function prepareSongCover({ id, title, isSaved, lyrics, genre, moods }: SongToCover): string {
  const words = moods.map((word) => String(word ?? '').trim()).filter(Boolean);
  return handOver(`/cover-studio?type=song&id=${encodeURIComponent(id)}&saved=${isSaved ? 1 : 0}`, {
    name: title,
    lyrics,
    genre: genre.trim(),
    moods: words.slice(0, MAX_MOODS),
  });
}

/** Stores what the studio needs, and returns its path. */
export const preparePlaylistCover = (playlistId: string, name: string): string =>
  handOver(`/cover-studio?type=playlist&id=${encodeURIComponent(playlistId)}`, { name });

/** Null if the studio was opened by its address alone. */
export function readCoverSubject(path: string): CoverSubject | null {
  const subject = subjects.read()?.[path];
  return isRecord(subject) ? (subject as unknown as CoverSubject) : null;
}

/** Called at sign-out, because the stored data belong to the account. */
export function clearCoverHandOff(): void {
  subjects.remove();
  removeStored(PLAYLIST_TO_REOPEN, session);
}

export const notePlaylistToReopen = (id: string): boolean => writeText(PLAYLIST_TO_REOPEN, id, session);

/** The playlist that has just got a cover in the studio. Returned only once. */
export function takePlaylistToReopen(): string | null {
  const id = readText(PLAYLIST_TO_REOPEN, session);
  removeStored(PLAYLIST_TO_REOPEN, session);
  return id || null;
}
