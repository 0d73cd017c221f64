import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';
import { asList, parseJson } from '@/lib/values';

/** Session storage passes the cover studio, a separate page, its data and the page to return to. */

const MAX_MOODS = 8;
export const VAULT_MUSIC_PATH = '/archive?expand=music';

const session = () => sessionStorage;

const sessionText = (key: string) => ({
  read: () => readText(key, session) ?? '',
  write: (text: string) => writeText(key, text, session),
  remove: () => removeStored(key, session),
});

export const coverReturnPath = sessionText('vesaro_cover_return');
const name = sessionText('vesaro_cover_name');
const lyrics = sessionText('vesaro_cover_lyrics');
const genre = sessionText('vesaro_cover_genre');
const moods = sessionText('vesaro_cover_moods');
const playlistToReopen = sessionText('vesaro_reopen_playlist');

/** The song's data from which the server derives a suitable cover. */
export interface CoverHints {
  lyrics: string;
  genre: string;
  moods: string[];
}

const cleanMoods = (words: unknown[]): string[] =>
  words
    .map((word) => String(word ?? '').trim())
    .filter(Boolean)
    .slice(0, MAX_MOODS);

/** Stores what the studio needs, and returns its path. */
export function prepareSongCover(song: CoverHints & { id: string; title: string; isSaved: boolean }): string {
  const words = cleanMoods(song.moods);
  const hints = [
    [lyrics, song.lyrics],
    [genre, song.genre.trim()],
    [moods, words.length > 0 ? JSON.stringify(words) : ''],
  ] as const;
  for (const [stored, text] of hints) {
    if (text) stored.write(text);
    else stored.remove();
  }
  coverReturnPath.write(VAULT_MUSIC_PATH);
  name.write(song.title);
  return `/cover-studio?type=song&id=${encodeURIComponent(song.id)}&saved=${song.isSaved ? 1 : 0}`;
}

/** Stores what the studio needs, and returns its path. */
export function preparePlaylistCover(playlistId: string, playlistName: string): string {
  coverReturnPath.write(VAULT_MUSIC_PATH);
  name.write(playlistName);
  return `/cover-studio?type=playlist&id=${encodeURIComponent(playlistId)}`;
}

export const readCoverName = name.read;

const readCoverMoods = (): string[] => cleanMoods(asList(parseJson(moods.read())));

export const readCoverHints = (): CoverHints => ({
  lyrics: lyrics.read(),
  genre: genre.read(),
  moods: readCoverMoods(),
});

/** Called at sign-out, because the stored data belong to the account. */
export function clearCoverHandOff(): void {
  for (const note of [coverReturnPath, name, lyrics, genre, moods, playlistToReopen]) note.remove();
}

export const notePlaylistToReopen = playlistToReopen.write;

/** The playlist that has just got a cover in the studio. Returned only once. */
export function takePlaylistToReopen(): string | null {
  const id = playlistToReopen.read();
  playlistToReopen.remove();
  return id || null;
}
