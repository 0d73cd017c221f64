import type { Database, Queries } from '../contract';
import type { Owner } from '../requests';
import { removeWork } from './workRemoval';

const DELETED_USER = '已注销用户';

const isPublished = (targetType: string) => `not exists (
  select from profile_works
  where target_type = '${targetType}' and target_id = ${targetType}.id::text and visibility <> 'public')`;

/** For each table, which of a user's rows remain after the account is deleted. All others are private. */
const RETAINED: Record<string, string> = {
  profile_works: "visibility = 'public'",
  films:
    "exists (select from profile_works where visibility = 'public' and strpos(media_url, films.id::text) > 0)",
  music_library: isPublished('music_library'),
  playlist_library: isPublished('playlist_library'),
  user_posts: "visibility = 'public' and status = 'published'",
  proposal_contributions: 'true',
  post_comments: 'true',
  thread_comments: 'true',
  chat_messages: 'true',
  chat_thread_members: "thread_id in (select id from chat_threads where thread_type = 'direct')",
  // These count towards the likes of other users' content.
  work_interactions: 'true',
  post_likes: 'true',
  post_collections: 'true',
  comment_likes: 'true',
  thread_comment_likes: 'true',
  invitations: 'true',
};

interface OwnedTable {
  name: string;
  /** SQL conditions on the profile in `$1`. */
  owned: string;
  retained: string;
  deleted: string;
}

/** Read from the database's catalog, so that new tables are included automatically. */
async function ownedTables(rows: Queries): Promise<OwnedTable[]> {
  const tables = await rows.query<{ name: string; owned: string }>(`
    select conrelid::regclass::text as name, string_agg(format('%I = $1', attname), ' or ') as owned
    from pg_constraint join pg_attribute on attrelid = conrelid and attnum = conkey[1]
    where confrelid = 'user_profiles'::regclass and confdeltype = 'c'
    group by conrelid`);
  return tables.map(({ name, owned }) => {
    const stays = RETAINED[name] ?? 'false';
    return { name, owned, retained: `(${owned}) and (${stays})`, deleted: `(${owned}) and not (${stays})` };
  });
}

async function countRows(rows: Queries, { name, owned }: OwnedTable, profileId: string): Promise<number> {
  const found = await rows.one<{ count: number }>(
    `select count(*)::int as count from ${name} where ${owned}`,
    [profileId],
  );
  return found!.count;
}

/** Finds the URLs of all that the media in a text are made from. */
type SourcesIn = (text: string) => string[];

/** Deletes the account's uploads, except for those that a retained row still refers to, maybe in a URL's query. */
async function removeUnsharedFiles(
  rows: Queries,
  tables: OwnedTable[],
  { authUid, profileId }: Owner,
  sourcesIn: SourcesIn,
) {
  const mentions = [
    ...tables.map(({ name, retained }) => `select to_jsonb(${name}.*)::text from ${name} where ${retained}`),
    'select to_jsonb(post_media.*)::text from post_media',
    'select to_jsonb(circles.*)::text from circles',
  ];
  const kept = mentions.join(' union all ');
  const encoded = await rows.query<{ text: string }>(
    `select text from (${kept}) as kept (text) where text ~ '[?&](cuts|sealed)='`,
    [profileId],
  );
  await rows.query(
    `with kept (text) as (${kept} union all select unnest($3::text[]))
      delete from storage.objects
      where owner = $2 and not exists (select from kept where strpos(replace(kept.text, '%2F', '/'), objects.name) > 0)`,
    [profileId, authUid, encoded.flatMap(({ text }) => sourcesIn(text))],
  );
}

async function anonymizeProfile(rows: Queries, profileId: string): Promise<void> {
  const resets = await rows.one<{ list: string }>(`
    select string_agg(format('%I = default', attname), ', ') as list from pg_attribute
    where attrelid = 'user_profiles'::regclass and attnum > 0 and not attisdropped
      and attname not in ('id', 'display_name')`);
  await rows.query(`update user_profiles set display_name = $2, ${resets!.list} where id = $1`, [
    profileId,
    DELETED_USER,
  ]);
}

/**
 * Deletes all private data, and detaches the emptied profile from its account. Returns how many of the
 * profile's rows were retained and deleted in each table.
 */
export async function eraseAccountData(rows: Queries, owner: Owner, sourcesIn: SourcesIn) {
  const { profileId } = owner;
  const tables = await ownedTables(rows);
  const before = new Map<OwnedTable, number>();
  for (const table of tables) before.set(table, await countRows(rows, table, profileId));

  const privateWorks = await rows.query<{ id: string }>(
    `select id from profile_works where owner_id = $1 and not (${RETAINED.profile_works})`,
    [profileId],
  );
  for (const { id } of privateWorks) await removeWork(rows, id);

  for (const { name, deleted } of tables)
    await rows.query(`delete from ${name} where ${deleted}`, [profileId]);
  await removeUnsharedFiles(rows, tables, owner, sourcesIn);
  await anonymizeProfile(rows, profileId);

  const counts: Record<'retained' | 'deleted', Record<string, number>> = { retained: {}, deleted: {} };
  for (const [table, total] of before) {
    const left = await countRows(rows, table, profileId);
    if (left > 0) counts.retained[table.name] = left;
    if (left < total) counts.deleted[table.name] = total - left;
  }
  return counts;
}

/**
 * Runs the deletion and rolls it back, since a public row is deleted with the private one that it depends on,
 * such as a comment on a hidden work.
 */
export const previewErasure = (db: Database, owner: Owner, sourcesIn: SourcesIn) =>
  db.transaction(async (rows) => {
    await rows.query('savepoint preview');
    const counts = await eraseAccountData(rows, owner, sourcesIn);
    await rows.query('rollback to preview');
    return counts;
  });
