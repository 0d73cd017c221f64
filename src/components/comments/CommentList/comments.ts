/** The fields of a comment that the list needs, whether it is on a work or on a post. */
export interface ListedComment {
  id: string;
  parent_id: string | null;
  body: string;
  likes_count: number | null;
  created_at: string;
  author: { display_name: string | null; avatar_url: string | null } | null;
  replies?: ListedComment[];
}

export interface ReplyTarget {
  /** The root comment under which the reply will be listed. */
  parentId: string;
  name: string;
}

/** Returns the roots with the reply added as the last one of its root. */
export const withReply = <Comment extends ListedComment>(
  roots: readonly Comment[],
  reply: Comment,
): Comment[] =>
  roots.map((root) =>
    root.id === reply.parent_id ? { ...root, replies: [...(root.replies ?? []), reply] } : root,
  );

/** Returns the roots with a new number of likes for one comment, which may be a root or a reply. */
export const withLikes = <Comment extends ListedComment>(
  roots: readonly Comment[],
  commentId: string,
  likes: number,
): Comment[] =>
  roots.map((root) => ({
    ...root,
    likes_count: root.id === commentId ? likes : root.likes_count,
    replies: root.replies && withLikes(root.replies, commentId, likes),
  }));

/** Names have at most 100 letters. What is longer is a text that somebody has written by hand. */
const LONGEST_TAG = 101;

/**
 * A reply begins with "@" and the name of the person it answers, which is shown as a tag. That person is known by
 * the comments of the same `thread`; of a name that was changed since, only the first word is recognised.
 */
export function splitReply(
  body: string,
  thread: readonly Pick<ListedComment, 'author'>[],
): { replyTo: string | null; text: string } {
  if (!body.startsWith('@')) return { replyTo: null, text: body };
  const tags = thread.map(({ author }) => `@${author?.display_name}`);
  const fitting = tags.filter((tag) => body.startsWith(`${tag} `));
  const [firstWord = ''] = body.split(' ', 1);
  const replyTo = fitting.reduce((longest, tag) => (tag.length > longest.length ? tag : longest), firstWord);
  if (replyTo.length > LONGEST_TAG) return { replyTo: null, text: body };
  return { replyTo, text: body.slice(replyTo.length + 1) };
}
