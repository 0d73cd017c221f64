import { asRecord, parseJson } from '@/lib/values';
import { prepareSongCover } from '@/services/media/coverHandOff';
import { getUserScopedItem, setUserScopedItem } from '@/services/music/musicPageKeys';
import type { MusicFormState } from '@/services/music/musicStyles/formState';
import { stripLyricTags } from '../../model/lyrics';
import type { SongDetail } from '../../model/songDetail';

/** Each function stores the data that another page starts with, and returns that page's path. */

/** The form's other fields, such as the prompt and the lyrics, stay as the user left them. */
export function handStyleToMusicPage(style: MusicFormState): string {
  const stored = asRecord(parseJson(getUserScopedItem('vm_params')));
  setUserScopedItem('vm_params', JSON.stringify({ ...stored, ...style }));
  return '/vesaro-music';
}

export const handSongToCoverStudio = (song: SongDetail): string =>
  prepareSongCover({
    id: song.id,
    title: song.title || '',
    isSaved: Boolean(song.isSaved),
    lyrics: stripLyricTags(song.lyrics),
    genre: song.genre ?? '',
    moods: song.moods ?? [],
  });
