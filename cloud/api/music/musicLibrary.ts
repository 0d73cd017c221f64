import type { Context } from 'hono';
import { type CloudEnv, type Family, HttpError, type Queries } from '../../contract';
import { withOrigin } from '../../origin';
import { setInteraction } from '../../records/interactions';
import { findSongs, isValidAudioSignature, type LibrarySong, songRow } from '../../records/librarySongs';
import { findVaultSongs, type VaultSong, vaultAudio } from '../../records/vaultSongs';
import { isUuid, jsonBody, pageOf, requireProfile, viewerIdOf } from '../../requests';

type Ids = Record<string, string | undefined>;

/** What the caller asks to hear: a published song, a song of the own vault, or both at once. */
async function findAsked(rows: Queries, profileId: string, asked: Ids, now: number) {
  const ids = [asked.vault_item_id, asked.library_id, asked.track_id].filter((id) => id && isUuid(id));
  if (ids.length === 0) return null;
  const [item] = await findVaultSongs(
    rows,
    now,
    `from music_vault_items item where item.user_id = $1 and item.id = any ($2)
      and (item.status = 'saved' or item.expires_at > $3) limit 1`,
    [profileId, ids, new Date(now)],
  );
  const [song] = await findSongs(rows, profileId, 'where song.id = any ($2) limit 1', [
    item?.library_id ? [item.library_id] : ids,
  ]);
  return item || song ? { item, song } : null;
}

/** A song that only its owner has, in the form of the library's rows. */
const ownSongRow = (item: VaultSong) => ({
  ...item.metadata,
  id: null,
  title: item.title,
  audio_url: vaultAudio(item),
  cover_image_url: item.metadata.cover_image ?? null,
  cover_thumbnail_url: item.metadata.cover_thumbnail ?? null,
  profile_work_resolved: true,
  comments_enabled: false,
  ai_file_marked: false,
  ai_skip_tail_seconds: 0,
});

const heardRow = ({ item, song }: { item?: VaultSong; song?: LibrarySong }, now: number) => ({
  ...(song ? songRow(song, now) : ownSongRow(item!)),
  vault_item_id: item?.id ?? null,
});

export const musicLibrary: Family = (routes, { db }) => {
  async function published(c: Context<CloudEnv>): Promise<LibrarySong> {
    const id = c.req.param('id');
    const [song] = isUuid(id) ? await findSongs(db, viewerIdOf(c), 'where song.id = $2', [id]) : [];
    if (!song) throw new HttpError(404, '歌曲不存在或已下架');
    return song;
  }

  async function asked(c: Context<CloudEnv>): Promise<Record<string, unknown>> {
    const { profileId } = requireProfile(c);
    const found = await findAsked(db, profileId, c.req.query(), c.get('now'));
    if (!found) throw new HttpError(404, '歌曲不存在或已下架');
    return heardRow(found, c.get('now'));
  }

  routes.get('/api/desktop/music/playback/resolve', async (c) => {
    const { id, audio_url_expires_at, ...row } = await asked(c);
    return c.json({
      ok: true,
      library_id: id,
      track_id: row.vault_item_id ?? id,
      vault_item_id: row.vault_item_id,
      audio_url: row.audio_url,
      audio_urls: row.audio_url ? [row.audio_url] : [],
      url_expires_at: audio_url_expires_at ?? new Date(c.get('now') + 3600_000).toISOString(),
      authorization_mode: row.authorization_mode ?? 'public',
      lyrics: row.lyrics ?? '',
      ai_file_marked: row.ai_file_marked,
      ai_skip_tail_seconds: row.ai_skip_tail_seconds,
    });
  });

  routes.get('/api/music-library/list', async (c) => {
    const { limit, offset } = pageOf(c);
    const order = c.req.query('sort') === 'latest' ? 'song.published_at' : 'song.play_count';
    const songs = await findSongs(db, viewerIdOf(c), `order by ${order} desc, song.id limit $2 offset $3`, [
      limit,
      offset,
    ]);
    return c.json({ ok: true, data: songs.map((song) => songRow(song, c.get('now'))) });
  });

  routes.get('/api/music-library/resolve', async (c) => c.json({ ok: true, data: await asked(c) }));

  routes.get('/api/music-library/:id', async (c) => {
    requireProfile(c);
    const song = await published(c);
    return c.json({ ok: true, data: songRow(song, c.get('now')) });
  });

  /** Players can't send a sign-in, so the address itself says how long it is good. */
  routes.get('/api/music-library/:id/audio', async (c) => {
    const id = c.req.param('id');
    const { expires, signature } = c.req.query();
    if (!isValidAudioSignature(id, Number(expires), signature, c.get('now')))
      throw new HttpError(403, '播放地址已过期');
    const song = await db.one<{ audio_url: string | null }>(
      'select audio_url from music_library where id = $1',
      [id],
    );
    if (!song?.audio_url) throw new HttpError(404, '歌曲不存在或已下架');
    return c.redirect(withOrigin(song.audio_url, c.get('origin')));
  });

  routes.post('/api/music-library/:id/like', async (c) => {
    const { profileId } = requireProfile(c);
    const { id } = await published(c);
    const { liked } = await jsonBody(c);
    if (typeof liked !== 'boolean') throw new HttpError(400, '请求格式错误');
    await setInteraction(db, profileId, { interaction: 'like', type: 'music_library', id }, liked);
    return c.json({ ok: true, like_count: (await published(c)).like_count });
  });

  routes.post('/api/music-library/:id/play', async (c) => {
    const { id } = await published(c);
    const played = await db.one<{ play_count: number }>(
      'update music_library set play_count = play_count + 1 where id = $1 returning play_count',
      [id],
    );
    return c.json({ ok: true, play_count: played!.play_count });
  });
};
