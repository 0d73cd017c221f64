import { createHmac, randomBytes } from 'node:crypto';
import type { Queries } from '../contract';
import { LOCAL_ORIGIN } from '../origin';
import { visibleToViewer } from './workRows';

const AUDIO_URL_TTL_MS = 3600_000;

export interface LibrarySong {
  id: string;
  publisher_id: string;
  title: string;
  cover_image_url: string | null;
  duration_ms: number;
  lyrics: string | null;
  ai_skip_tail_seconds: number;
  /** Whether the reader has published it. */
  is_own: boolean | null;
  [column: string]: unknown;
}

/** Published songs as the profile $1 may read them, with the data of the work on the publisher's page. */
const SONGS = `
  select song.*, song.publisher_id = $1 as is_own,
    person.display_name as publisher_name, person.avatar_url as publisher_avatar,
    (select count(*)::int from work_interactions
      where interaction_type = 'like' and target_type = 'music_library' and target_id = song.id::text) as like_count,
    work.id as profile_work_id, work.description as profile_work_description,
    work.visibility = 'public' and work.review_status = 'approved' as profile_work_shareable,
    case when work.metadata ->> 'prompt_public' = 'true' then work.metadata ->> 'prompt' end as profile_work_prompt,
    coalesce((work.metadata ->> 'work_intro_edit_count')::int, 0) as profile_work_intro_edit_count
  from (select * from music_library hit where ${visibleToViewer('hit', 'music_library')}) song
  join user_profiles person on person.id = song.publisher_id
  left join lateral (
    select * from profile_works where target_type = 'music_library' and target_id = song.id::text limit 1
  ) work on true`;

/**
 * The songs that the SQL of `rest` selects and sorts, for this reader; the parameters of `rest` start at $2.
 */
export const findSongs = (
  rows: Queries,
  readerId: string | null,
  rest: string,
  params: unknown[] = [],
): Promise<LibrarySong[]> => rows.query<LibrarySong>(`${SONGS} ${rest}`, [readerId, ...params]);

const key = randomBytes(32);
const signatureOf = (id: string, expiresAt: number, listener = '') =>
  createHmac('sha256', key).update(`${id} ${expiresAt} ${listener}`).digest('base64url');

/**
 * A signed URL that expires after an hour, or when the song is hidden. If its publisher is the `listener`, it goes on
 * playing.
 */
export function songAudio(id: string, now: number, listener?: string) {
  const expiresAt = now + AUDIO_URL_TTL_MS;
  const signature = signatureOf(id, expiresAt, listener);
  const query = `expires=${expiresAt}&signature=${signature}${listener ? `&listener=${listener}` : ''}`;
  return {
    audio_url: `${LOCAL_ORIGIN}/api/music-library/${id}/audio?${query}`,
    audio_url_expires_at: new Date(expiresAt).toISOString(),
    authorization_mode: 'signed_url',
  };
}

/** The song that such a URL plays, whenever it was signed. */
export const librarySongId = (url: string): string | undefined =>
  /\/api\/music-library\/([^/]+)\/audio/.exec(url)?.[1];

/** The URL of a song's file; that of the library is signed and redirects there. */
export async function songFileAt(rows: Queries, readerId: string, url: string): Promise<string> {
  const id = librarySongId(url);
  const [song] = id ? await findSongs(rows, readerId, 'where song.id::text = $2', [id]) : [];
  return String(song?.audio_url ?? url);
}

export const isValidAudioSignature = (
  id: string,
  expiresAt: number,
  signature: string | undefined,
  listener: string | undefined,
  now: number,
): boolean => expiresAt > now && signature === signatureOf(id, expiresAt, listener);

/** A song in the format of the library's responses. */
export const songRow = ({ is_own, ...song }: LibrarySong, now: number) => ({
  ...song,
  ...(song.audio_url ? songAudio(song.id, now, is_own ? song.publisher_id : undefined) : { audio_url: '' }),
  cover_thumbnail_url: song.cover_image_url,
  profile_work_prompt_public: song.profile_work_prompt !== null,
  profile_work_resolved: true,
  profile_work_owner_id: song.publisher_id,
  comments_enabled: true,
  ai_file_marked: song.ai_skip_tail_seconds > 0,
});

/** The same for a song in a playlist, where some fields have other names. */
export function playlistSongRow(song: LibrarySong, now: number) {
  const { id, cover_image_url, cover_thumbnail_url, ...row } = songRow(song, now);
  return { ...row, music_id: id, cover_image: cover_image_url, cover_thumbnail: cover_thumbnail_url };
}
