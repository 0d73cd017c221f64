import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';

/** The cover studio is another page, so the way there and back is kept in session storage. */

const RETURN_KEY = 'vesaro_cover_return';
const NAME_KEY = 'vesaro_cover_name';
const REOPEN_KEY = 'vesaro_reopen_playlist';

const session = () => sessionStorage;

/** Notes what the studio needs to know, and returns its path. */
export function prepareCoverStudioTrip(playlistId: string, name: string): string {
  writeText(RETURN_KEY, '/archive?expand=music', session);
  writeText(NAME_KEY, name, session);
  return `/cover-studio?type=playlist&id=${encodeURIComponent(playlistId)}`;
}

/** The playlist that the studio has just given a cover; told only once. */
export function takePlaylistToReopen(): string | null {
  const id = readText(REOPEN_KEY, session);
  removeStored(REOPEN_KEY, session);
  return id;
}
