/*
 * Lists the songs in a profile's vault, in pages or as a whole, and lets their owner change a
 * title or a cover. The list and its total share one condition, so has_more is reckoned over the
 * same songs. Both changes are checked in their routes and then go through one update, which also
 * decides whether the song belongs to the caller.
 */
import type { Context } from 'hono';
import { type CloudEnv, type Family, jsonBody, type Queries, Refusal, requireProfile } from '../contract';
import { findVaultSongs, vaultMetadata } from './vaultSongs';
import { isUuid } from './workRows';

const LARGEST_PAGE = 200;
const LONGEST_TITLE = 100;

/** The songs of a person's vault: the saved ones, and new ones while they last. */
export const musicVault: Family = (routes, { db }) => {
  routes.get('/api/role/music/list', async (c) => {
    const { profileId } = requireProfile(c);
    const now = c.get('now');
    // Sizes are forced into 1 to 200: 500 gives 200 and -5 gives 1, while 0, text or a missing
    // size gives 24.
    const { page, page_size: size } = c.req.query();
    // Without a page the whole list is meant.
    const limit = page || size ? Math.min(LARGEST_PAGE, Math.max(1, Math.trunc(Number(size)) || 24)) : null;
    // Pages count from 1, so page 3 with 24 songs each starts at offset 48. A page below 1 or
    // unreadable is taken as the first.
    const offset = limit ? (Math.max(1, Math.trunc(Number(page)) || 1) - 1) * limit : 0;
    const living = `from music_vault_items item
      where item.user_id = $1 and (item.status = 'saved' or item.expires_at > $2)`;
    // These fill $1 and $2 in both queries. A null limit in $3 makes Postgres return all rows.
    const owner = [profileId, new Date(now)];
    const [items, counted] = await Promise.all([
      findVaultSongs(db, now, `${living} order by item.created_at desc, item.id limit $3 offset $4`, [
        ...owner,
        limit,
        offset,
      ]),
      db.one<{ total: number }>(`select count(*)::int as total ${living}`, owner),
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
    const { title } = await jsonBody(c);
    // Anything but a string becomes empty and is refused. The length is measured after runs of
    // whitespace have shrunk to one space.
    const newTitle = typeof title === 'string' ? title.trim().replace(/\s+/g, ' ') : '';
    if (!newTitle) throw new Refusal(422, '请填写歌曲名称');
    if (newTitle.length > LONGEST_TITLE) throw new Refusal(422, `歌曲名称最多 ${LONGEST_TITLE} 个字`);
    const id = c.req.param('itemId');
    await changeOwnSong(c, db, id, 'title = $3', newTitle);
    return c.json({ ok: true, item_id: id, title: newTitle });
  });

  routes.post('/api/role/music/cover', async (c) => {
    const { song_id: id, cover_url: cover, image_source_type: source, image_id: imageId } = await jsonBody(c);
    // The base address lets relative cover paths parse, too.
    if (typeof id !== 'string' || typeof cover !== 'string' || !URL.canParse(cover, 'https://page.invalid')) {
      throw new Refusal(400, '请求格式错误');
    }
    // JSON.stringify leaves out undefined fields, so a source type or image id that wasn't sent
    // keeps its earlier value when the objects are merged.
    const metadata = {
      cover_image: cover,
      cover_thumbnail: cover,
      cover_image_source_type: source,
      cover_image_id: imageId,
    };
    await changeOwnSong(c, db, id, 'metadata = metadata || $3::jsonb', JSON.stringify(metadata));
    return c.json({ ok: true });
  });
};

/**
 * `change` becomes part of the SQL text and must be a fixed fragment that uses $3; whatever comes
 * from the request belongs in `value`.
 */
async function changeOwnSong(c: Context<CloudEnv>, rows: Queries, id: string, change: string, value: string) {
  const { profileId } = requireProfile(c);
  // The id is checked first because Postgres raises an error when it must compare a uuid with
  // other text. A malformed id, another person's song and an automatically saved one all end in
  // the same 404.
  const changed =
    isUuid(id) &&
    (await rows.one(
      `update music_vault_items set ${change} where id = $1 and user_id = $2 and not auto_saved returning id`,
      [id, profileId, value],
    ));
  if (!changed) throw new Refusal(404, '歌曲不存在');
}
