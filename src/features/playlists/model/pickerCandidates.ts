/** The id of the picker's first source. The others have the ids of the user's playlists. */
export const ALL_SAVED_MUSIC_SOURCE = '__all_saved_music__';

/** A saved song of the vault that can be added to a playlist. */
export interface SavedMusicOption {
  /** The vault item's id. */
  id: string;
  title: string;
  audio_url: string;
  duration_ms: number;
  genre?: string | null;
  moods?: string[] | null;
  cover_image?: string | null;
}

export interface PlaylistPickerCandidate extends Omit<SavedMusicOption, 'audio_url'> {
  cache_key_base: string;
}
