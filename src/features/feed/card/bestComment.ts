import type { ListedComment } from '@/components/comments/CommentList/comments';

/** From this many comments on, a card previews its best one. */
export const PREVIEW_FROM_COMMENTS = 3;

const CHARACTERS_PER_LIKE = 10;

const score = ({ likes_count, body }: ListedComment) =>
  (likes_count ?? 0) * CHARACTERS_PER_LIKE + body.length;

/** The root comment with the most likes and the most to say; of two equal ones, the older. */
export const bestComment = (roots: readonly ListedComment[]): ListedComment | undefined =>
  roots.reduce((best, comment) => (best && score(best) >= score(comment) ? best : comment), roots[0]);
