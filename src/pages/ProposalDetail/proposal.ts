/*
 * Defines the post fields the proposal page uses and computes its heat.
 */
import type { UserPost } from '@/services/social/posts';

/** What the page shows of a post. */
export type Proposal = Pick<
  UserPost,
  | 'body'
  | 'status'
  | 'created_at'
  | `${'likes' | 'comments' | 'collections'}_count`
  | `proposal_${'type' | 'title' | 'target_coins'}`
> & { author: { display_name: string | null } | null };

export const HEAT_DOTS = [1, 2, 3, 4, 5];
/**
 * Dots are rounded up: heat 11 gives ceil(11 / 5) = 3, and from 21 on all five are lit.
 */
const HEAT_PER_DOT = 5;

export const groupDigits = (value: number): string => value.toLocaleString('zh-CN');

export const proposalHeat = (post: Proposal): number =>
  post.likes_count + post.comments_count + (post.collections_count ?? 0);

/** The first dot is always lit. */
export const isHeatDotLit = (dot: number, heat: number): boolean =>
  dot <= Math.max(1, Math.ceil(heat / HEAT_PER_DOT));
