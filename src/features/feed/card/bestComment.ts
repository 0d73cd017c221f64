import type { ListedComment } from '@/components/comments/CommentList/comments';

/** The number of comments from which a card previews its best one. */
export const PREVIEW_FROM_COMMENTS = 3;

const CHARACTERS_PER_LIKE = 10;

const score = ({ likes_count, body }: ListedComment) =>
  (likes_count ?? 0) * CHARACTERS_PER_LIKE + body.length;

/** The root comment with the highest score for likes and length; the older of two equal ones. */
export const bestComment = (roots: readonly ListedComment[]): ListedComment | undefined =>
  roots.reduce((best, comment) => (best && score(best) >= score(comment) ? best : comment), roots[0]);
