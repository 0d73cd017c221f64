import type { Queries } from '../../contract';
import { coverUrl, imageUrl } from '../../media/urls';
import { addCircleMember } from '../../records/circles';
import { insertPost } from '../../records/posts';
import { people } from '../people';
import type { Seed } from '../seed';
import { categories } from './categories';
import { circles, type SeedCircle } from './circles';
import { posts, type SeedPost } from './posts';

const HOUR_MS = 3_600_000;
const COMMENT_GAP_MS = 4 * 60_000;

type Ids = Map<string | undefined, string>;

const personId = (place: number) => people[place]!.id;

async function insertCategories(rows: Queries): Promise<Ids> {
  const ids: Ids = new Map();
  for (const [type, list] of Object.entries(categories)) {
    for (const [order, category] of list.entries()) {
      const created = await rows.one<{ id: string }>(
        `insert into post_categories (slug, icon, name, name_zh_tw, name_en, category_type, sort_order)
          values ($1, $2, $3, $4, $5, $6, $7) returning id`,
        [...category, type, order],
      );
      ids.set(category[0], created!.id);
    }
  }
  return ids;
}

async function insertCircle(rows: Queries, circle: SeedCircle, categoryIds: Ids): Promise<string> {
  const { image, cover, members } = circle;
  const created = await rows.one<{ id: string }>(
    `insert into circles
        (creator_id, category_id, name, slogan, description, announcement, tags, avatar_url, cover_url, created_at)
      values ($1, $2, $3, $4, $5, $6, $7, $8, $9, now() - $10 * interval '1 day') returning id`,
    [
      personId(members[0]),
      categoryIds.get(circle.category),
      circle.name,
      circle.slogan,
      circle.description,
      circle.announcement,
      circle.tags,
      image && coverUrl(`${image}-circle`),
      cover && imageUrl(`${cover}-circle`, '16:9'),
      circle.daysOld,
    ],
  );
  for (const [index, member] of members.entries()) {
    await addCircleMember(rows, created!.id, personId(member), index === 0 ? 'pathfinder' : 'member');
  }
  return created!.id;
}

async function insertComments(rows: Queries, postId: string, { comments = [] }: SeedPost, postedAt: Date) {
  let time = postedAt.getTime();
  const write = async (author: number, body: string, parentId: string | null) => {
    time += COMMENT_GAP_MS;
    const created = await rows.one<{ id: string }>(
      `insert into post_comments (post_id, author_id, body, parent_id, created_at)
        values ($1, $2, $3, $4, $5) returning id`,
      [postId, personId(author), body, parentId, new Date(time)],
    );
    return created!.id;
  };
  for (const [author, text, ...replies] of comments) {
    const rootId = await write(author, text, null);
    let answered = author;
    for (const [by, answer] of replies) {
      await write(by, `@${people[answered]!.name} ${answer}`, rootId);
      answered = by;
    }
  }
}

/** Lets about `percent` of the people like or collect each row, the same people for every new database. */
function insertMarks(rows: Queries, table: string, column: string, marked: string, percent: number) {
  return rows.query(
    `insert into ${table} (${column}, user_id)
      select marked.id, person from ${marked} as marked, unnest($1::uuid[]) as person
      where person <> author_id and abs(hashtext(body || person) % 100) < $2`,
    [people.map(({ id }) => id), percent],
  );
}

export const seedCommunity: Seed = async (rows) => {
  const categoryIds = await insertCategories(rows);
  const circleIds: Ids = new Map();
  for (const [key, circle] of Object.entries(circles)) {
    circleIds.set(key, await insertCircle(rows, circle, categoryIds));
  }

  for (const [index, post] of posts.entries()) {
    const postedAt = new Date(Date.now() - (1 + index ** 1.7) * HOUR_MS);
    const postId = await insertPost(rows, {
      author_id: personId(post.author),
      body: post.body,
      category_id: categoryIds.get(post.category),
      circle_id: circleIds.get(post.circle),
      media: (post.images ?? []).map((scene, place) => ({
        public_url: coverUrl(`${scene}-post-${index}-${place}`),
      })),
      created_at: postedAt,
      ...post.columns,
    });
    await insertComments(rows, postId, post, postedAt);
  }
  await insertMarks(rows, 'post_likes', 'post_id', 'user_posts', 65);
  await insertMarks(rows, 'post_collections', 'post_id', 'user_posts', 25);
  await insertMarks(rows, 'comment_likes', 'comment_id', 'post_comments', 20);
};
