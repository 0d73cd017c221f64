import { z } from 'zod';
import { HttpError, type Queries } from '../contract';
import { field } from '../input';

const MAX_IMAGES = 9;

/** The fields that every new post has. */
export const postContent = {
  /** Becomes the new post's id, so that a repeated request stores the post only once. */
  client_request_id: field.uuid.optional(),
  body: field.requiredText('内容'),
  media: z
    .array(
      z.object({ storage_path: field.text(500), public_url: field.url, file_size: z.int().nonnegative() }),
    )
    .max(MAX_IMAGES, `最多 ${MAX_IMAGES} 张图片`)
    .default([]),
};

/** Columns of `user_posts`, and the post's images in their order. */
export interface NewPost {
  id?: string;
  author_id: string;
  body: string;
  media: { public_url: string; storage_path?: string; file_size?: number }[];
  category_id?: string | null;
  post_type?: string;
  visibility?: string;
  circle_id?: string;
  circle_visibility?: string;
  circle_featured?: boolean;
  proposal_type?: string;
  proposal_title?: string;
  proposal_target_coins?: number;
  created_at?: Date;
}

/** Returns the new post's id. */
export async function insertPost(rows: Queries, { media, ...post }: NewPost): Promise<string> {
  const columns = Object.entries(post).filter(([, value]) => value !== undefined);
  const created = await rows.one<{ id: string }>(
    `insert into user_posts (${columns.map(([name]) => name).join()})
      values (${columns.map((_, index) => `$${index + 1}`).join()})
      on conflict (id) do nothing returning id`,
    columns.map(([, value]) => value),
  );
  if (!created) return post.id!;
  for (const [index, image] of media.entries()) {
    await rows.query(
      'insert into post_media (post_id, public_url, storage_path, file_size, sort_order) values ($1, $2, $3, $4, $5)',
      [created.id, image.public_url, image.storage_path, image.file_size, index],
    );
  }
  return created.id;
}

export async function requireCategory(rows: Queries, type: 'post' | 'circle', id: unknown): Promise<void> {
  const category = await rows.one(
    'select id from post_categories where id = $1 and category_type = $2 and is_active',
    [id, type],
  );
  if (!category) throw new HttpError(422, type === 'post' ? '请选择版块' : '分类不存在');
}
