/*
 * Serves the practice track and records the line timings that people tap for songs. A timing is
 * stored in beat_syncs whether or not it is used; if it names a library song and fits the stored
 * lyrics, it also becomes that song's timed lyrics. All of this happens in one transaction, so an
 * error such as an unknown song leaves no record either.
 */
import { readFile } from 'node:fs/promises';
import { z } from 'zod';
import { sendBytes } from '../../bytes';
import { HttpError, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { findSongs } from '../../records/librarySongs';
import { parseLrc, withStamps } from '../../records/lyricTiming';
import { requireProfile } from '../../requests';

const PRACTICE_FOLDER = new URL('../../media/practiceTrack/', import.meta.url);
const PRACTICE_FILES = {
  'snail-champion.mp3': 'audio/mpeg',
  'snail-champion.txt': 'text/plain; charset=utf-8',
};
const MAX_LINES = 2000;

/**
 * Null lyrics count as untimed. Infinity sets no upper limit on the times, since only their
 * presence matters here.
 */
const isTimed = (lyrics: string | null): boolean => parseLrc(lyrics ?? '', Infinity).length > 0;

export const beatCatcher: RouteModule = (routes, { db }) => {
  for (const [name, contentType] of Object.entries(PRACTICE_FILES)) {
    routes.get(`/api/role/music-journey/beat-catcher-demo/${name}`, async (c) =>
      sendBytes(c, new Uint8Array(await readFile(new URL(name, PRACTICE_FOLDER))), contentType),
    );
  }

  routes.post('/api/role/music-journey/beat-sync', async (c) => {
    const { profileId } = requireProfile(c);
    const record = await readBody(c, {
      song_id: field.uuid.nullish(),
      song_title: field.requiredText('歌名', 300),
      lrc_text: field.requiredText('歌词').refine(isTimed, '歌词缺少时间标签'),
      line_count: z.int().min(1).max(MAX_LINES),
      source: z.enum(['journey', 'free']),
    });

    const outcome = await db.transaction(async (rows) => {
      let applied = false;
      let alreadyTimed = false;
      if (record.song_id) {
        const [song] = await findSongs(rows, profileId, 'where song.id = $2', [record.song_id]);
        if (!song) throw new HttpError(404, '歌曲不存在');
        if (!song.lyrics?.trim()) throw new HttpError(409, '这首歌没有歌词');
        // Anybody may add a song's timing; only its publisher may correct one.
        alreadyTimed = isTimed(song.lyrics) && song.publisher_id !== profileId;
        // Null means that the timing doesn't fit the stored lines. The text that gets stored is
        // built from the song's own lyrics, so a sender can add times but no words. A missing or
        // zero duration sets no upper limit.
        const timedLyrics = withStamps(song.lyrics, record.lrc_text, song.duration_ms || Infinity);
        // The app repeats a record whose answer was lost.
        applied = timedLyrics === song.lyrics || (!alreadyTimed && timedLyrics !== null);
        if (applied) {
          const timed = [record.song_id, timedLyrics];
          await rows.query('update music_library set lyrics = $2 where id = $1', timed);
          // Vault items keep their own copy of the lyrics, which would otherwise go stale. The
          // merge replaces only the lyrics key of the metadata, and automatically saved items are
          // left alone.
          await rows.query(
            `update music_vault_items set metadata = metadata || jsonb_build_object('lyrics', $2::text)
              where library_id = $1 and not auto_saved`,
            timed,
          );
        }
      }
      await rows.query(
        `insert into beat_syncs (user_id, song_id, song_title, lrc_text, line_count, source, created_at)
          values ($1, $2, $3, $4, $5, $6, $7)`,
        [
          profileId,
          record.song_id ?? null,
          record.song_title,
          record.lrc_text,
          record.line_count,
          record.source,
          c.get('now'),
        ],
      );
      return { applied, already_timed: alreadyTimed };
    });
    return c.json({ ok: true, ...outcome });
  });
};
