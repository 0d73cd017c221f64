import type { Queries } from '../contract';
import { visibleToViewer } from './workRows';

export interface LibraryPlaylist {
  id: string;
  name: string;
  [column: string]: unknown;
}

/**
 * Published playlists as the profile $1 may read them. Favourites are collected playlists, wherever they were
 * collected.
 */
const PLAYLISTS = `
  select list.id, list.name, list.cover_url, list.description, list.publisher_id, list.tags, list.is_featured,
    list.sort_weight, list.play_count, list.published_at, list.created_at,
    person.display_name as publisher_name, coalesce(person.avatar_url, '') as publisher_avatar,
    favorites.count as favorite_count, favorites.count as subscribe_count,
    0 as recommend_count, 0 as share_count,
    (select count(*)::int from playlist_library_songs where playlist_id = list.id) as song_count
  from (select * from playlist_library hit where ${visibleToViewer('hit', 'playlist_library')}) list
  join user_profiles person on person.id = list.publisher_id
  cross join lateral (
    select count(*)::int as count from work_interactions
    where interaction_type = 'collect' and target_type = 'playlist_library' and target_id = list.id::text
  ) favorites`;

/**
 * The playlists that the SQL of `rest` selects and sorts, for this reader; the parameters of `rest` start at
 * $2.
 */
export const findPlaylists = (
  rows: Queries,
  readerId: string | null,
  rest: string,
  params: unknown[] = [],
): Promise<LibraryPlaylist[]> => rows.query<LibraryPlaylist>(`${PLAYLISTS} ${rest}`, [readerId, ...params]);
