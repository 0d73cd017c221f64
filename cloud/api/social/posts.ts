/*
 * Publishes posts outside circles and lets their authors delete them. A post is either an
 * inspiration, which has a category, or a proposal, which has a type and a title; the code checks
 * the fields of the chosen kind and passes only those on to be stored.
 */
import { z } from 'zod';
import { HttpError, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { insertPost, postContent, requireCategory } from '../../records/posts';
import { requireProfile } from '../../requests';

export const posts: RouteModule = (routes, { db }) => {
  routes.post('/api/social/posts', async (c) => {
    const { profileId } = requireProfile(c);
    const { client_request_id, category_id, proposal_type, proposal_title, ...post } = await readBody(c, {
      ...postContent,
      post_type: z.enum(['inspiration', 'proposal']),
      visibility: z.enum(['public', 'private']).default('public'),
      category_id: field.uuid.optional(),
      proposal_type: z.enum(['feature', 'tool', 'activity', 'other']).default('other'),
      proposal_title: field.text(200).optional(),
    });
    const isProposal = post.post_type === 'proposal';
    if (isProposal && !proposal_title) throw new HttpError(422, '请填写提案标题');
    if (!isProposal) await requireCategory(db, 'post', category_id);

    // Fields of the other kind are dropped. Without this an inspiration would carry the proposal
    // type "other", since the schema fills in that default for both kinds.
    const details = isProposal ? { proposal_type, proposal_title } : { category_id };
    const id = await db.transaction((rows) =>
      insertPost(rows, { id: client_request_id, ...post, ...details, author_id: profileId }),
    );
    return c.json({ ok: true, id });
  });

  routes.delete('/api/social/posts/:postId', async (c) => {
    const { profileId } = requireProfile(c);
    // Somebody else's post and a missing one both match nothing, so the caller gets the same 404
    // for either.
    const deleted = await db.one(
      'delete from user_posts where id::text = $1 and author_id = $2 returning id',
      [c.req.param('postId'), profileId],
    );
    if (!deleted) throw new HttpError(404, '帖子不存在');
    return c.json({ ok: true });
  });
};
