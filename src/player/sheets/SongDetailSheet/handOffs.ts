import { removeStored, writeText } from '@/lib/storage/storedRecord';
import { asRecord, parseJson } from '@/lib/values';
import { getUserScopedItem, setUserScopedItem } from '@/services/music/musicPageKeys';
import type { MusicFormState } from '@/services/music/musicStyles/formState';
import { stripLyricTags } from '../../model/lyrics';
import type { SongDetail } from '../../model/songDetail';

/** Each function leaves in storage what another page starts from, and returns that page's path. */

const MAX_COVER_MOODS = 8;
const session = () => sessionStorage;

/** The form's other fields, such as the prompt and the lyrics, stay as the user left them. */
export function handStyleToMusicPage(style: MusicFormState): string {
  const stored = asRecord(parseJson(getUserScopedItem('vm_params')));
  setUserScopedItem('vm_params', JSON.stringify({ ...stored, ...style }));
  return '/vesaro-music';
}

export function handSongToCoverStudio(song: SongDetail): string {
  const moods = (song.moods ?? []).map((mood) => mood.trim()).filter(Boolean);
  const hints = {
    vesaro_cover_genre: song.genre?.trim(),
    vesaro_cover_moods: moods.length > 0 ? JSON.stringify(moods.slice(0, MAX_COVER_MOODS)) : '',
    vesaro_cover_lyrics: stripLyricTags(song.lyrics),
  };
  writeText('vesaro_cover_return', '/archive?expand=music', session);
  writeText('vesaro_cover_name', song.title || '', session);
  for (const [key, value] of Object.entries(hints)) {
    if (value) writeText(key, value, session);
    else removeStored(key, session);
  }
  return `/cover-studio?type=song&id=${encodeURIComponent(song.id)}&saved=${song.isSaved ? 1 : 0}`;
}
