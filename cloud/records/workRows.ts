import { HttpError, type Queries } from '../contract';
import { LOCAL_ORIGIN } from '../origin';
import { isUuid, type Page } from '../requests';

export interface WorkRow {
  id: string;
  owner_id: string;
  work_type: string;
  title: string;
  description: string;
  visibility: string;
  review_status: string;
  source_id: string | null;
}

/**
 * Works as the profile $1 may read them. Other people's songs have a URL that ends when they are hidden. The app's
 * pages expect some counts in the metadata.
 */
const WORKS = `
  select w.id, w.work_type, w.title, w.description, w.owner_id, w.cover_url, w.cover_thumbnail_url,
    case when w.target_type = 'music_library' and w.owner_id <> $1
      then '${LOCAL_ORIGIN}/api/music-library/' || w.target_id || '/audio' else w.media_url end as media_url,
    w.visibility, w.review_status, w.source_table, w.source_id, w.source_vault_item_id, w.created_at,
    jsonb_build_object('id', o.id, 'display_name', o.display_name, 'avatar_url', o.avatar_url) as owner_profile,
    done.likes as like_count, done.collections as collect_count, coalesce(t.comment_count, 0) as comment_count,
    w.metadata - case when w.owner_id = $1 or w.metadata -> 'prompt_public' = 'true' then '' else 'prompt' end
      || jsonb_build_object(
      'comment_thread_type', thread.type, 'comment_thread_key', thread.key,
      'collect_count', done.collections, 'comment_count', coalesce(t.comment_count, 0)
    ) as metadata
  from profile_works w
  join user_profiles o on o.id = w.owner_id
  cross join lateral (
    select count(*) filter (where interaction_type = 'like')::int as likes,
      count(*) filter (where interaction_type = 'collect')::int as collections
    from work_interactions i where i.target_type = w.target_type and i.target_id = w.target_id
  ) done
  cross join lateral (
    select case w.target_type when 'music_library' then 'song' else 'profile_work' end as type,
      case w.target_type when 'music_library' then w.target_id else w.id::text end as key
  ) thread
  left join comment_threads t on t.thread_type = thread.type and t.thread_key = thread.key`;

export const IS_PUBLIC = `w.visibility = 'public' and w.review_status = 'approved'`;

/**
 * Whether the viewer $1 may see a published song or playlist, which its publisher hides by hiding its work.
 */
export const visibleToViewer = (
  thing: string,
  targetType: string,
): string => `(${thing}.publisher_id = $1 or not exists (
  select from profile_works w
  where w.target_type = '${targetType}' and w.target_id = ${thing}.id::text and not (${IS_PUBLIC})))`;

/**
 * The works that match `condition`, sorted by `time`, latest first, for the reader $1; further parameters
 * start at $2.
 */
export function listWorks(
  rows: Queries,
  readerId: string,
  condition: string,
  values: unknown[] = [],
  { limit, offset }: Page = { limit: 100, offset: 0 },
  time = 'w.created_at',
) {
  const params = [readerId, ...values, limit, offset];
  return rows.query<WorkRow>(
    `${WORKS} where ${condition}
      order by ${time} desc, w.id limit $${params.length - 1} offset $${params.length}`,
    params,
  );
}

/** The works that everybody may see, of one type or (null) of all types. */
export const listPublicWorks = (rows: Queries, readerId: string, type: string | null, page?: Page) =>
  listWorks(rows, readerId, `${IS_PUBLIC} and ($2::text is null or w.work_type = $2)`, [type], page);

/** The work, if this profile may see it. */
export async function visibleWork(rows: Queries, id: string, profileId: string): Promise<WorkRow | null> {
  if (!isUuid(id)) return null;
  const [work] = await listWorks(rows, profileId, `w.id = $2 and (w.owner_id = $1 or ${IS_PUBLIC})`, [id]);
  return work ?? null;
}

/** The same, or a 404. */
export async function requireWork(rows: Queries, id: string, profileId: string): Promise<WorkRow> {
  const work = await visibleWork(rows, id, profileId);
  if (!work) throw new HttpError(404, '作品不存在或暂不可见');
  return work;
}
