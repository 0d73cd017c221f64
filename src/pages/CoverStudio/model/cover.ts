/*
 * Turns the query string of the cover page into a target, and the filled-in form plus its subject
 * into an image batch request. Both steps are pure functions, so callers keep the state and do the
 * sending.
 */
import type { CoverSubject } from '@/services/media/model/coverSubject';
import type { ImageBatchRequest } from '@/services/media/model/imageBatch';
import type { ImageQueue } from '@/services/media/model/imageQueues';

export const COVER_ASPECT = '1:1';

export interface CoverTarget {
  type?: 'song' | 'playlist';
  id?: string;
}

/**
 * An unknown type becomes undefined while the id stays, and an empty id counts as missing.
 */
export function readCoverTarget(query: URLSearchParams): CoverTarget {
  const type = query.get('type');
  return {
    type: type === 'song' || type === 'playlist' ? type : undefined,
    id: query.get('id') || undefined,
  };
}

export interface CoverForm {
  prompt: string;
  /** Uses the lyrics in place of the prompt. */
  fromLyrics: boolean;
  n: number;
  imageModel: ImageQueue;
  showTitle: boolean;
}

/**
 * Prompt and lyrics exclude each other: the unused one goes out as an empty string. Genre and
 * moods are left out when empty.
 */
export const coverRequest = (
  form: CoverForm,
  { name, lyrics = '', genre, moods = [] }: CoverSubject,
): ImageBatchRequest => ({
  prompt: form.fromLyrics ? '' : form.prompt,
  lyrics: form.fromLyrics ? lyrics : '',
  aspect_ratio: COVER_ASPECT,
  n: form.n,
  image_model: form.imageModel,
  role_id: 'image_creator_cover_studio',
  song_title: name,
  show_song_title: form.showTitle,
  ...(genre && { song_genre: genre }),
  ...(moods.length > 0 && { song_moods: moods }),
});
