import type { Context } from 'hono';
import { z } from 'zod';
import { aiSkipTailSecondsFromMetadata, isProviderMarkedFile } from '@/services/media/model/aiProvenance';
import { type CloudEnv, HttpError, type Queries, type RouteModule } from '../../contract';
import { readBody, readQuery } from '../../input';
import { setInteraction } from '../../records/interactions';
import { findSongs, isValidAudioSignature, type LibrarySong, songRow } from '../../records/librarySongs';
import { derivedFacts, findVaultSongs, type VaultSong, vaultAudio } from '../../records/vaultSongs';
import { isUuid, pageOf, requireProfile, viewerIdOf } from '../../requests';

const songIds = {
  vault_item_id: z.string().optional(),
  library_id: z.string().optional(),
  track_id: z.string().optional(),
};

/** The song behind the IDs: a published song, one from the caller's vault, or both. */
async function findSong(rows: Queries, profileId: string, candidates: unknown[], now: number) {
  const ids = candidates.filter(isUuid);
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

/** A song from its owner's vault, in the format of the library's rows. */
function ownSongRow(item: VaultSong) {
  const { cover_image, cover_thumbnail, ...facts } = derivedFacts(item);
  return {
    ...item.metadata,
    ...facts,
    id: null,
    title: item.title,
    audio_url: vaultAudio(item),
    cover_image_url: cover_image,
    cover_thumbnail_url: cover_thumbnail,
    profile_work_resolved: true,
    comments_enabled: false,
    ai_file_marked: isProviderMarkedFile(item.metadata),
    ai_skip_tail_seconds: aiSkipTailSecondsFromMetadata(item.metadata),
  };
}

const playableRow = ({ item, song }: { item?: VaultSong; song?: LibrarySong }, now: number) => ({
  ...(song ? songRow(song, now) : ownSongRow(item!)),
  vault_item_id: item?.id ?? null,
});

export const musicLibrary: RouteModule = (routes, { db }) => {
  async function publishedSong(c: Context<CloudEnv>, viewerId = viewerIdOf(c)): Promise<LibrarySong> {
    const id = c.req.param('id');
    const [song] = isUuid(id) ? await findSongs(db, viewerId, 'where song.id = $2', [id]) : [];
    if (!song) throw new HttpError(404, '歌曲不存在或已下架');
    return song;
  }

  async function requestedSong(c: Context<CloudEnv>): Promise<Record<string, unknown>> {
    const { profileId } = requireProfile(c);
    const found = await findSong(db, profileId, Object.values(readQuery(c, songIds)), c.get('now'));
    if (!found) throw new HttpError(404, '歌曲不存在或已下架');
    return playableRow(found, c.get('now'));
  }

  routes.get('/api/desktop/music/playback/resolve', async (c) => {
    const { id, audio_url_expires_at, ...row } = await requestedSong(c);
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
    const { sort } = readQuery(c, { sort: z.string().optional() });
    const order = sort === 'latest' ? 'song.published_at' : 'song.play_count';
    const songs = await findSongs(db, viewerIdOf(c), `order by ${order} desc, song.id limit $2 offset $3`, [
      limit,
      offset,
    ]);
    return c.json({ ok: true, data: songs.map((song) => songRow(song, c.get('now'))) });
  });

  routes.get('/api/music-library/resolve', async (c) => c.json({ ok: true, data: await requestedSong(c) }));

  routes.get('/api/music-library/:id', async (c) => {
    requireProfile(c);
    const song = await publishedSong(c);
    return c.json({ ok: true, data: songRow(song, c.get('now')) });
  });

  /** Media elements can't send a bearer token, so the URL is signed. Without a signature, it plays public songs. */
  routes.get('/api/music-library/:id/audio', async (c) => {
    const { expires, signature, listener } = readQuery(c, {
      expires: z.coerce.number().catch(0).optional(),
      signature: z.string().optional(),
      listener: z.string().optional(),
    });
    const isSigned = expires !== undefined;
    if (isSigned && !isValidAudioSignature(c.req.param('id'), expires, signature, listener, c.get('now')))
      throw new HttpError(403, '播放地址已过期');
    const song = await publishedSong(c, isSigned ? listener : undefined);
    if (!song.audio_url) throw new HttpError(404, '歌曲不存在或已下架');
    return c.redirect(String(song.audio_url));
  });

  routes.post('/api/music-library/:id/like', async (c) => {
    const { profileId } = requireProfile(c);
    const { id } = await publishedSong(c);
    const { liked } = await readBody(c, { liked: z.boolean() });
    await setInteraction(db, profileId, { interaction: 'like', type: 'music_library', id }, liked);
    return c.json({ ok: true, like_count: (await publishedSong(c)).like_count });
  });

  routes.post('/api/music-library/:id/play', async (c) => {
    const { id } = await publishedSong(c);
    const played = await db.one<{ play_count: number }>(
      'update music_library set play_count = play_count + 1 where id = $1 returning play_count',
      [id],
    );
    return c.json({ ok: true, play_count: played!.play_count });
  });
};
