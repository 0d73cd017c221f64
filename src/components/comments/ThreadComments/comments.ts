import { COMMENTS_PAGE_SIZE, type ThreadComment } from '@/services/social/commentThreads';

/** There is always a first page, if an empty one. */
export const pageCount = (totalRootCount: number): number =>
  Math.max(1, Math.ceil(totalRootCount / COMMENTS_PAGE_SIZE));

/** The roots with the reply at the end of its own root's replies. */
export const withReply = (roots: readonly ThreadComment[], reply: ThreadComment): ThreadComment[] =>
  roots.map((root) =>
    root.id === reply.parent_id ? { ...root, replies: [...(root.replies ?? []), reply] } : root,
  );

/** The roots with another number of likes at one comment, wherever it stands. */
export const withLikes = (
  roots: readonly ThreadComment[],
  commentId: string,
  likes: number,
): ThreadComment[] =>
  roots.map((root) => ({
    ...root,
    likes_count: root.id === commentId ? likes : root.likes_count,
    replies: root.replies && withLikes(root.replies, commentId, likes),
  }));

/** A reply begins with "@" and the name of the person it answers; that first word is shown as a tag. */
export function splitReply(body: string): { replyTo: string | null; text: string } {
  if (!body.startsWith('@')) return { replyTo: null, text: body };
  const [replyTo = ''] = body.split(' ', 1);
  return { replyTo, text: body.slice(replyTo.length + 1) };
}
