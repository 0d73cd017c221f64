/*
 * Keeps a list of tried songs for each profile. Each row holds the track as it was sent and an
 * array of ids by which the song may be known, and that array connects the routes: adding looks
 * for an overlap with it, listing joins the vault and the library through it, and deleting accepts
 * whichever id it contains. Listing lays current titles and covers over the stored track and then
 * gives published songs a new audio URL.
 */
import type { JsonRecord } from '@/lib/values';
import { hasLibraryIdentity } from '@/player/model/identity';
import { HttpError, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { songAudio } from '../../records/librarySongs';
import { visibleToViewer } from '../../records/workRows';
import { requireProfile } from '../../requests';

const MAX_TRACKS = 50;

interface TriedSong {
  track: JsonRecord;
  /**
   * True if the song was found in the listener's vault, false if it was found in the library, and
   * null if in neither.
   */
  isOwn: boolean | null;
  libraryId: string | null;
}

/** A published song is listed with a new URL, or with none if its author has hidden or deleted it. */
function playableTrack({ track, isOwn, libraryId }: TriedSong, listener: string, now: number): JsonRecord {
  // The listener's own songs, and tracks without a library identity, keep the audio fields they
  // were stored with.
  if (isOwn || !hasLibraryIdentity(track)) return track;
  const audio = libraryId ? songAudio(libraryId, now, listener) : null;
  return {
    ...track,
    audioUrl: audio?.audio_url ?? '',
    audioUrls: [],
    audioUrlExpiresAt: audio?.audio_url_expires_at ?? null,
    authorizationMode: audio?.authorization_mode,
  };
}

/** The songs that a user has tried, stored as the app sends them, and listed with their present titles and covers. */
export const trialList: RouteModule = (routes, { db }) => {
  routes.get('/api/role/trial/list', async (c) => {
    const { profileId } = requireProfile(c);
    // The lateral join yields at most one match per track, and a vault song (rank 1) wins over a
    // library song (rank 2). Null fields are stripped before the merge because the right side of
    // || wins: a missing cover would otherwise erase the stored one. A track without a match is
    // merged with an empty object and stays as it is.
    const found = await db.query<TriedSong>(
      `select track || coalesce(present, '{}') as track, known.rank = 1 as "isOwn", known.library_id as "libraryId"
        from trial_tracks left join lateral (
          select rank, library_id, jsonb_strip_nulls(jsonb_build_object(
            'title', title, 'coverImage', cover, 'coverThumbnail', coalesce(thumbnail, cover))) as present
          from (
            select 1 as rank, null::uuid as library_id, title,
              metadata ->> 'cover_image' as cover, metadata ->> 'cover_thumbnail' as thumbnail
            from music_vault_items where user_id = $1 and id::text = any (ids) and not auto_saved
            union all
            select 2, id, title, cover_image_url, null from music_library song
            where id::text = any (ids) and ${visibleToViewer('song', 'music_library')}
          ) song order by rank limit 1
        ) known on true
        where user_id = $1 order by place`,
      [profileId],
    );
    return c.json({ ok: true, tracks: found.map((song) => playableTrack(song, profileId, c.get('now'))) });
  });

  routes.post('/api/role/trial/add', async (c) => {
    const { profileId } = requireProfile(c);
    const { track } = await readBody(c, { track: field.object });
    // Ids that are absent or malformed are left out; one usable id is enough to store the track.
    const ids = [track.id, track.libraryId, track.vaultItemId].filter(
      (id) => field.key.safeParse(id).success,
    );
    if (ids.length === 0) throw new HttpError(400, '请求格式错误');
    await db.transaction(async (rows) => {
      // Both statements below use these values in this order. A single shared id makes two tracks
      // the same song, and the update replaces the ids as well as the track.
      const values = [profileId, ids, JSON.stringify(track)];
      // The app sends a song again at each play, and whenever it has learnt more details.
      const known = await rows.one(
        'update trial_tracks set ids = $2, track = $3 where user_id = $1 and ids && $2 returning place',
        values,
      );
      // An updated song keeps its place and adds no row, so there is nothing to trim.
      if (known) return;
      await rows.query('insert into trial_tracks (user_id, ids, track) values ($1, $2, $3)', values);
      // Keeps the 50 highest places. With 51 rows after the insert, the one with the lowest place
      // goes.
      await rows.query(
        `delete from trial_tracks where user_id = $1 and place not in (
          select place from trial_tracks where user_id = $1 order by place desc limit ${MAX_TRACKS})`,
        [profileId],
      );
    });
    return c.json({ ok: true });
  });

  routes.delete('/api/role/trial/:id', async (c) => {
    const { profileId } = requireProfile(c);
    // Any of the song's ids will do. An id that matches nothing is answered with ok as well.
    await db.query('delete from trial_tracks where user_id = $1 and $2 = any (ids)', [
      profileId,
      c.req.param('id'),
    ]);
    return c.json({ ok: true });
  });
};
