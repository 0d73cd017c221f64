import { attachAuthors, fetchPublicProfilesByIds } from './publicProfiles';

interface CommentRow {
  id: string;
  author_id: string | null;
  parent_id: string | null;
}

/** The root comments, each with its replies in the given order, and all with their authors. */
export async function commentTree<Row extends CommentRow>(roots: Row[], replyRows: Row[]) {
  const authors = await fetchPublicProfilesByIds([...roots, ...replyRows].map((row) => row.author_id));
  const replies = attachAuthors(replyRows, authors, 'author_id', 'author');
  return attachAuthors(roots, authors, 'author_id', 'author').map((root) => ({
    ...root,
    replies: replies.filter((reply) => reply.parent_id === root.id),
  }));
}
