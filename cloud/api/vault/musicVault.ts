import { type Family, HttpError, type Queries } from '../../contract';
import { field, readBody } from '../../input';
import { ownRow } from '../../records/ownRow';
import { findVaultSongs, type VaultSong, vaultMetadata } from '../../records/vaultSongs';
import { type Owner, pageOf, requireProfile } from '../../requests';

const MAX_TITLE_LENGTH = 100;

/** The songs of a person's vault: the saved ones, and new ones while they last. */
export const musicVault: Family = (routes, { db }) => {
  routes.get('/api/role/music/list', async (c) => {
    const { profileId } = requireProfile(c);
    const now = c.get('now');
    const { limit, offset } = pageOf(c, { maxLimit: 200, allByDefault: true });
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

  routes.patch('/api/role/music/:itemId/title', async (c) => {
    const owner = requireProfile(c);
    const { title } = await readBody(c, { title: field.requiredText('歌曲名称', MAX_TITLE_LENGTH) });
    const newTitle = title.replace(/\s+/g, ' ');
    const id = await ownSongId(db, owner, c.req.param('itemId'));
    await db.query('update music_vault_items set title = $2 where id = $1', [id, newTitle]);
    return c.json({ ok: true, item_id: id, title: newTitle });
  });

  routes.post('/api/role/music/cover', async (c) => {
    const owner = requireProfile(c);
    const {
      song_id,
      cover_url: cover,
      image_source_type: source,
      image_id: imageId,
    } = await readBody(c, {
      song_id: field.key,
      cover_url: field.url,
      image_source_type: field.text().nullish(),
      image_id: field.text().nullish(),
    });
    const id = await ownSongId(db, owner, song_id);
    const metadata = {
      cover_image: cover,
      cover_thumbnail: cover,
      cover_image_source_type: source,
      cover_image_id: imageId,
    };
    await db.query('update music_vault_items set metadata = metadata || $2::jsonb where id = $1', [
      id,
      JSON.stringify(metadata),
    ]);
    return c.json({ ok: true });
  });
};

/** A song that its owner may change: copies from the library show what the library says. */
async function ownSongId(rows: Queries, owner: Owner, id: string): Promise<string> {
  const song = await ownRow<VaultSong>(rows, 'music_vault_items', owner, id, '歌曲不存在');
  if (song.auto_saved) throw new HttpError(404, '歌曲不存在');
  return song.id;
}
