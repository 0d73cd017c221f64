/*
 * Creates circles, edits their public details and publishes posts in them. Creating a circle also
 * makes its creator the pathfinder, and that role is what later admits them to the editing route;
 * posting asks only for some role in the circle. IDs sent by the client become the row IDs, which
 * lets a repeated creation be recognized.
 */
import { z } from 'zod';
import { HttpError, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { addCircleMember, requirePathfinder, roleInCircle } from '../../records/circles';
import { insertPost, postContent, requireCategory } from '../../records/posts';
import { requireProfile } from '../../requests';

const MAX_TAGS = 5;
const slogan = field.text(50).optional();
const description = field.text(500).optional();

export const circles: RouteModule = (routes, { db }) => {
  routes.post('/api/circles', async (c) => {
    const { profileId } = requireProfile(c);
    const circle = await readBody(c, {
      client_request_id: field.uuid.default(() => crypto.randomUUID()),
      name: field.requiredText('圈子名称', 24),
      slogan,
      description,
      category_id: field.uuid.optional(),
      tags: z.array(field.requiredText('标签', 200)).max(MAX_TAGS, `最多添加 ${MAX_TAGS} 个标签`).default([]),
      visibility: z.enum(['public', 'private']).default('public'),
    });
    if (circle.category_id) await requireCategory(db, 'circle', circle.category_id);

    // The client's request ID is the circle's ID. A repeat therefore hits the conflict below,
    // creates nothing, skips the membership and still gets the same ID as its answer.
    const id = circle.client_request_id;
    // The circle and its pathfinder are stored together or not at all, as a circle without a
    // pathfinder could not be edited by anybody.
    await db.transaction(async (rows) => {
      const created = await rows.one(
        `insert into circles (id, creator_id, name, slogan, description, category_id, tags, visibility)
          values ($1, $2, $3, $4, $5, $6, $7, $8) on conflict (id) do nothing returning id`,
        [
          id,
          profileId,
          circle.name,
          circle.slogan,
          circle.description,
          circle.category_id,
          circle.tags,
          circle.visibility,
        ],
      );
      if (created) await addCircleMember(rows, id, profileId, 'pathfinder');
    });
    return c.json({ ok: true, id });
  });

  routes.patch('/api/circles/:circleId', async (c) => {
    const circleId = c.req.param('circleId');
    await requirePathfinder(db, circleId, requireProfile(c));
    const changes = await readBody(c, {
      slogan,
      description,
      announcement: field.text().optional(),
      avatar_url: field.url.optional(),
      cover_url: field.url.optional(),
    });
    // The keys become column names, so a field in the schema above must be named like its column.
    // Placeholders start at $2 because $1 is the circle: slogan and cover_url give "slogan =
    // nullif($2, '')" and "cover_url = nullif($3, '')". An empty string clears the column, while a
    // field that is left out stays untouched.
    const assignments = Object.keys(changes).map((column, index) => `${column} = nullif($${index + 2}, '')`);
    await db.query(`update circles set ${[...assignments, 'updated_at = now()'].join()} where id = $1`, [
      circleId,
      ...Object.values(changes),
    ]);
    return c.json({ ok: true });
  });

  routes.post('/api/circles/:circleId/posts', async (c) => {
    const caller = requireProfile(c);
    const circleId = c.req.param('circleId');
    if (!(await roleInCircle(db, circleId, caller))) throw new HttpError(403, '加入圈子后才能发布动态');
    const { client_request_id, ...post } = await readBody(c, {
      ...postContent,
      circle_visibility: z.enum(['circle_only', 'public']),
    });
    // The author and the circle come after the spread, so nothing in the body can replace them.
    const id = await db.transaction((rows) =>
      insertPost(rows, { id: client_request_id, ...post, author_id: caller.profileId, circle_id: circleId }),
    );
    return c.json({ ok: true, id });
  });
};
