/*
 * Manages the songs in a user's vault, from the list through saving and publishing to deletion. A
 * new song has an expiry until it is saved, and only a saved one can be published, which links it
 * to a library entry by `library_id`. Routes that change a song load it through `ownSong`, which
 * hides copies taken from the library; deletion alone accepts those too. Steps that touch capacity
 * or the library share a transaction with the change of the song.
 */
import { z } from 'zod';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { changeGridUsage } from '../../records/points';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import {
  changePublishedCover,
  publicationReply,
  publishSong,
  withTimedLyrics,
} from '../../records/songPublishing';
import {
  findVaultSongs,
  gridUnitsOf,
  type VaultSong,
  vaultAudio,
  vaultMetadata,
} from '../../records/vaultSongs';
import { type Owner, pageOf, requireProfile } from '../../requests';

const NOT_FOUND = '歌曲不存在';
const MAX_TITLE_LENGTH = 100;
const MAX_DESCRIPTION_LENGTH = 160;

/**
 * Runs of whitespace become one space after the length check, so `My   song` is stored as `My
 * song`.
 */
const songTitle = field
  .requiredText('歌曲名称', MAX_TITLE_LENGTH)
  .transform((title) => title.replace(/\s+/g, ' '));

/** The songs in a user's vault: the saved ones, and new ones until they expire. */
export const musicVault: RouteModule = (routes, { db }) => {
  routes.get('/api/role/music/list', async (c) => {
    const { profileId } = requireProfile(c);
    const now = c.get('now');
    const { limit, offset } = pageOf(c, { maxLimit: 200, allByDefault: true });
    // Shared by the page and the count, so both see the same songs. It uses `$1` and `$2`; the
    // page query adds its limit and offset as `$3` and `$4`.
    const unexpired = `from music_vault_items item
      where item.user_id = $1 and (item.status = 'saved' or item.expires_at > $2)`;
    const owner = [profileId, new Date(now)];
    const [items, counted] = await Promise.all([
      findVaultSongs(db, now, `${unexpired} order by item.created_at desc, item.id limit $3 offset $4`, [
        ...owner,
        limit,
        offset,
      ]),
      db.one<{ total: number }>(`select count(*)::int as total ${unexpired}`, owner),
    ]);
    const total = counted!.total;
    // `has_more` follows from the total: offset 40 with 20 items out of 75 gives 60 < 75, so more
    // remain.
    return c.json({
      ok: true,
      total,
      has_more: offset + items.length < total,
      items: items.map((item) => ({
        id: item.id,
        title: item.title,
        created_at: item.created_at,
        updated_at: item.updated_at,
        metadata: vaultMetadata(item),
      })),
    });
  });

  routes.post('/api/role/music/save', async (c) => {
    const owner = requireProfile(c);
    const now = c.get('now');
    const { item_id: id } = await readBody(c, { item_id: field.key });
    const audioUrl = await db.transaction(async (rows) => {
      const song = await ownSong(rows, owner, id);
      // A repeated save returns the audio again without a second charge.
      if (song.status === 'saved') return vaultAudio(song);
      // An unsaved song is expected to have an expiry, hence the `!`. As in the list, it has
      // expired once that moment is reached.
      if (song.expires_at!.getTime() <= now) throw new HttpError(410, '歌曲已过期，请重新生成');
      // The row still has its old status, so the units are computed for a copy marked as saved:
      // the charge must be what the song takes up afterwards.
      await changeGridUsage(rows, owner.profileId, gridUnitsOf({ ...song, status: 'saved' }), now);
      // In Postgres `-` binds tighter than `||`, so `temp_url` is removed first and `audio_url` is
      // then merged into the rest.
      await rows.query(
        `update music_vault_items set status = 'saved', expires_at = null,
          metadata = metadata - 'temp_url' || jsonb_build_object('audio_url', $2::text) where id = $1`,
        [song.id, vaultAudio(song)],
      );
      return vaultAudio(song);
    });
    return c.json({ ok: true, audio_url: audioUrl });
  });

  routes.post('/api/role/music/publish', async (c) => {
    const owner = requireProfile(c);
    const { item_id: id, ...options } = await readBody(c, {
      item_id: field.key,
      title: songTitle.nullish(),
      description: field.text(MAX_DESCRIPTION_LENGTH).nullish(),
      visibility: z.enum(['public', 'private']).default('public'),
      publish_prompt: z.boolean().default(false),
      auto_recognize_lyrics: z.boolean().default(false),
      client_request_id: field.key.nullish(),
    });
    const published = await db.transaction(async (rows) => {
      const song = await ownSong(rows, owner, id);
      const requestId = options.client_request_id;
      // Must come before the checks below: when a client repeats a publish request whose answer
      // was lost, the song already has a `library_id` and would otherwise be refused with 409. The
      // same request id returns the published song instead.
      if (requestId && song.library_id && song.metadata.publish_request_id === requestId) return song;
      if (song.status !== 'saved') throw new HttpError(409, '歌曲未入库，请先保存');
      if (song.library_id) throw new HttpError(409, '该歌曲已发布');
      // Songs with a `type` in their metadata, such as the value `stem` that the deletion looks
      // for, are parts of another song.
      if (song.metadata.type) throw new HttpError(409, '分轨不可发布');
      // The timed lyrics have to be ready before `publishSong` runs, since it publishes the song
      // that it is given.
      const final = options.auto_recognize_lyrics ? await withTimedLyrics(rows, song, c.get('now')) : song;
      // Without a title of its own, the publication takes the one in the vault.
      return publishSong(rows, final, c.get('now'), {
        title: options.title ?? song.title,
        description: options.description ?? '',
        visibility: options.visibility,
        promptPublic: options.publish_prompt,
        requestId,
      });
    });
    return c.json({ ok: true, ...publicationReply(published) });
  });

  routes.patch('/api/role/music/:itemId/title', async (c) => {
    const owner = requireProfile(c);
    const { title } = await readBody(c, { title: songTitle });
    // Only the owner's id check matters here; the title is written to the vault row, and
    // `library_id` is not consulted.
    const { id } = await ownSong(db, owner, c.req.param('itemId'));
    await db.query('update music_vault_items set title = $2 where id = $1', [id, title]);
    return c.json({ ok: true, item_id: id, title });
  });

  routes.post('/api/role/music/cover', async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      song_id: field.key,
      cover_url: field.url,
      image_source_type: field.text().nullish(),
      image_id: field.text().nullish(),
    });
    const { id, library_id } = await ownSong(db, owner, body.song_id);
    // Merged into the stored metadata with `||`, so other keys survive. `cover_image_source_type`
    // is also what the music journey looks at to tell a chosen cover from an automatic one.
    const metadata = {
      cover_image: body.cover_url,
      cover_thumbnail: body.cover_url,
      cover_image_source_type: body.image_source_type,
      cover_image_id: body.image_id,
    };
    // The vault row and the published copy change together, so the two cannot end up with
    // different covers.
    await db.transaction(async (rows) => {
      await rows.query('update music_vault_items set metadata = metadata || $2::jsonb where id = $1', [
        id,
        JSON.stringify(metadata),
      ]);
      if (library_id) await changePublishedCover(rows, library_id, body.cover_url);
    });
    return c.json({ ok: true });
  });

  // A published song stays in the library, which has its own copy.
  routes.delete('/api/role/music/:id', async (c) => {
    const owner = requireProfile(c);
    await db.transaction(async (rows) => {
      // Uses `requireOwnedRow` directly, as `ownSong` would answer 404 for an automatically saved
      // copy, which its owner may still delete.
      const song = await requireOwnedRow<VaultSong>(
        rows,
        'music_vault_items',
        owner,
        c.req.param('id'),
        NOT_FOUND,
      );
      // Takes the stems along: they carry the id of their song as `group_id`, and without it they
      // would stay behind as orphans.
      await rows.query(
        `delete from music_vault_items where user_id = $1
          and (id::text = $2 or (metadata ->> 'type' = 'stem' and metadata ->> 'group_id' = $2))`,
        [owner.profileId, song.id],
      );
      // Computed from the row as it was before the deletion, with its actual status. The refund is
      // based on the song alone, not on the stems deleted with it.
      await changeGridUsage(rows, owner.profileId, -gridUnitsOf(song), c.get('now'));
    });
    return c.json({ ok: true });
  });
};

/** A song that its owner may change; copies from the library always show the library's data. */
async function ownSong(rows: Queries, owner: Owner, id: string): Promise<VaultSong> {
  // Answers 404 for a missing or foreign song, and the check below gives an automatically saved
  // copy the same message, so callers need no case of their own for it.
  const song = await requireOwnedRow<VaultSong>(rows, 'music_vault_items', owner, id, NOT_FOUND);
  if (song.auto_saved) throw new HttpError(404, NOT_FOUND);
  return song;
}
