/*
 * Reads posts, their categories and the visibility of a single post from the database. The post
 * lists differ in filter, order and column set, but all end in `withAuthors`, which adds the
 * public profiles of authors and proposal contributors. The public feed and the categories are
 * read with the anonymous client; circle, marked and own posts use `backendClient`, so the result
 * can depend on who is signed in.
 */
import { anonBackendClient, backendClient } from '@/platform/backendClient';
import { fetchAllRows } from '@/services/api/allRows';
import { uiLanguage } from '@/texts/languages';
import { attachAuthors, fetchPublicProfilesByIds, type PublicProfile } from './publicProfiles';

export type PostType = 'inspiration' | 'proposal';
export type ProposalType = 'feature' | 'tool' | 'activity' | 'other';
export type PostVisibility = 'public' | 'private';
export type CircleVisibility = 'circle_only' | 'public';

export interface CategorySummary {
  id: string;
  /** In simplified Chinese. */
  name: string;
  slug: string;
  icon: string | null;
}

interface TranslatedName {
  /** In simplified Chinese. */
  name: string;
  name_en?: string | null;
  name_zh_tw?: string | null;
}

/**
 * A missing or empty translation falls back to the simplified Chinese name, so a topic without
 * `name_en` still has a label in English.
 */
export const topicName = ({ name, name_en, name_zh_tw }: TranslatedName, language: string): string =>
  ({ 'zh-CN': name, 'zh-TW': name_zh_tw, en: name_en })[uiLanguage(language)] || name;

export interface PostCategory extends CategorySummary, TranslatedName {
  description: string | null;
  sort_order: number;
}

export interface PostMedia {
  id: string;
  public_url: string;
  sort_order: number;
  width?: number | null;
  height?: number | null;
}

interface ProposalContribution {
  id: string;
  user_id: string;
  contribution_type: string;
  coin_amount: number | null;
  work_message: string | null;
  created_at: string;
  user: PublicProfile | null;
}

/** The feed reads every field; the optional ones are missing from some of the other lists. */
export interface UserPost {
  id: string;
  author_id: string;
  author: PublicProfile | null;
  body: string;
  likes_count: number;
  comments_count: number;
  collections_count?: number;
  created_at: string;
  media?: PostMedia[];
  post_type?: string;
  status?: string;
  visibility?: PostVisibility;
  category_id?: string | null;
  category?: (CategorySummary & TranslatedName) | null;
  circle_id: string | null;
  circle_visibility: CircleVisibility | null;
  circle_featured: boolean;
  circle?: { id: string; name: string; avatar_url: string | null } | null;
  proposal_type?: ProposalType | null;
  proposal_title?: string | null;
  proposal_target_coins?: number | null;
  proposal_contributions?: ProposalContribution[];
}

/**
 * A post as the database returns it, before `withAuthors` adds the author. Contributors' `user` is
 * also still missing at this stage, although the type doesn't show it.
 */
type PostRow = Omit<UserPost, 'author'>;

const PAGE_SIZE = 20;
export const PROFILE_PAGE_SIZE = 50;

/**
 * Covers every required field of `UserPost` except `author`. The row type passed to `select` is
 * asserted and not checked against these strings, so a column removed here would be undefined at
 * run time without a compile error.
 */
const BASE_COLUMNS =
  'id, author_id, body, likes_count, comments_count, created_at, circle_id, circle_visibility, circle_featured';
/**
 * Embeds the circle and the category under the names `circle` and `category`. The category
 * includes its translated names, which `topicName` needs.
 */
const LISTED_COLUMNS = `${BASE_COLUMNS}, category_id, post_type,
  circle:circles(id, name, avatar_url), category:post_categories(id, name, name_en, name_zh_tw, slug, icon)`;
const MEDIA = 'media:post_media(id, public_url, width, height, sort_order)';

/**
 * Leaves out the image sizes, which is why `width` and `height` are optional in `PostMedia`.
 */
const COMPACT_COLUMNS = `${LISTED_COLUMNS}, media:post_media(id, public_url, sort_order)`;
/**
 * Has no category, circle or post type, so posts of a circle's own list lack these fields.
 */
const CIRCLE_POST_COLUMNS = `${BASE_COLUMNS}, collections_count, ${MEDIA}`;
const FEED_COLUMNS = `${LISTED_COLUMNS}, status, visibility, collections_count, ${MEDIA},
  proposal_type, proposal_title, proposal_target_coins,
  proposal_contributions(id, user_id, contribution_type, coin_amount, work_message, created_at)`;

/**
 * Collects the ids of authors and contributors first, so that a single profile lookup serves both.
 * Someone without a public profile gets null, and the post or contribution stays in the list.
 */
async function withAuthors(rows: PostRow[]): Promise<UserPost[]> {
  const contributions = rows.flatMap((row) => row.proposal_contributions ?? []);
  const profiles = await fetchPublicProfilesByIds([
    ...rows.map((row) => row.author_id),
    ...contributions.map((contribution) => contribution.user_id),
  ]);
  return attachAuthors(rows, profiles, 'author_id', 'author').map((post) => {
    // Lists that didn't select contributions keep the field missing instead of getting an empty
    // array.
    if (!post.proposal_contributions) return post;
    const proposal_contributions = attachAuthors(post.proposal_contributions, profiles, 'user_id', 'user');
    return { ...post, proposal_contributions };
  });
}

export interface FeedOptions {
  /** With "all" or an unknown slug, the posts aren't filtered. */
  categorySlug?: string;
  postType?: PostType;
  status?: string;
  limit?: number;
  offset?: number;
}

/**
 * Undefined means "don't filter". `single()` reports a slug without a match as an error with null
 * data, and because nothing throws here, that ends as undefined too.
 */
async function findCategoryId(slug: string | undefined): Promise<string | undefined> {
  if (!slug || slug === 'all') return undefined;
  const { data } = await anonBackendClient.from('post_categories').select('id').eq('slug', slug).single();
  return data?.id;
}

/** Public posts, newest first. */
export async function fetchFeed({
  categorySlug,
  postType,
  status = 'published',
  limit = PAGE_SIZE,
  offset = 0,
}: FeedOptions = {}): Promise<UserPost[]> {
  // Has to finish before the query is built, because the posts store the category's id and not its
  // slug.
  const category_id = await findCategoryId(categorySlug);
  // The optional filters are spread in only when they have a value; a key with an undefined value
  // would otherwise reach `match`. Both ends of `range` are inclusive, hence the -1: offset 20
  // with limit 20 asks for rows 20 to 39.
  const { data, error } = await anonBackendClient
    .from('user_posts')
    .select<string, PostRow>(FEED_COLUMNS)
    .match({
      status,
      visibility: 'public',
      ...(postType && { post_type: postType }),
      ...(category_id && { category_id }),
    })
    .order('created_at', { ascending: false })
    .range(offset, offset + limit - 1);
  if (error) {
    console.error('[fetchFeed]', error.code, error.message, error.details);
    throw error;
  }
  return withAuthors(data);
}

/**
 * Returns an unsent query, to which callers add a range or a further filter. The order by `id`
 * settles ties between posts with the same `created_at`; without it, such posts could be repeated
 * or skipped between pages.
 */
const circlePosts = (circleId: string) =>
  backendClient
    .from('user_posts')
    .select<string, PostRow>(CIRCLE_POST_COLUMNS)
    .match({ circle_id: circleId, status: 'published' })
    .order('created_at', { ascending: false })
    .order('id');

export async function fetchCirclePosts(circleId: string, limit = PAGE_SIZE, offset = 0): Promise<UserPost[]> {
  const { data } = await circlePosts(circleId)
    .range(offset, offset + limit - 1)
    .throwOnError();
  return withAuthors(data);
}

/** All posts that the pathfinder has marked, newest first. */
export const fetchFeaturedPosts = async (circleId: string): Promise<UserPost[]> =>
  withAuthors(await fetchAllRows(() => circlePosts(circleId).eq('circle_featured', true)));

/**
 * Sorted by the time when they were marked, newest first. Posts that the user may no longer see are left out.
 */
async function fetchMarkedPosts(table: string, userId: string, limit: number, offset: number) {
  // `!inner` drops marks whose post can't be read. With a plain embed, such a mark would come back
  // with a null `post`, and `withAuthors` would fail on it. The outer `created_at` is that of the
  // mark, not of the post, and `post_id` settles ties so that pages stay stable.
  const { data } = await backendClient
    .from(table)
    .select<string, { post: PostRow }>(`post:user_posts!inner(${COMPACT_COLUMNS})`)
    .eq('user_id', userId)
    .order('created_at', { ascending: false })
    .order('post_id')
    .range(offset, offset + limit - 1)
    .throwOnError();
  return withAuthors(data.map(({ post }) => post));
}

/** False if the post was deleted, or isn't shared with the user any more. */
export async function isPostVisible(postId: string): Promise<boolean> {
  // `maybeSingle` gives null without an error when no row matches, while a failed request throws.
  // So false isn't returned just because the connection broke.
  const { data } = await backendClient
    .from('user_posts')
    .select('id')
    .eq('id', postId)
    .maybeSingle()
    .throwOnError();
  return data !== null;
}

/** A page of the author's posts, newest first, with those that nobody else can see. */
export async function fetchOwnPosts(profileId: string, offset = 0): Promise<UserPost[]> {
  // Filters by author only, without a condition on status or visibility. A page is
  // `PROFILE_PAGE_SIZE` long, so offset 50 reads rows 50 to 99; callers should advance by the same
  // constant.
  const { data } = await backendClient
    .from('user_posts')
    .select<string, PostRow>(`${COMPACT_COLUMNS}, visibility, proposal_title, collections_count`)
    .eq('author_id', profileId)
    .order('created_at', { ascending: false })
    .order('id')
    .range(offset, offset + PROFILE_PAGE_SIZE - 1)
    .throwOnError();
  return withAuthors(data);
}

export const fetchLikedPosts = (userId: string, limit = PAGE_SIZE, offset = 0): Promise<UserPost[]> =>
  fetchMarkedPosts('post_likes', userId, limit, offset);

export const fetchCollectedPosts = (userId: string, limit = PAGE_SIZE, offset = 0): Promise<UserPost[]> =>
  fetchMarkedPosts('post_collections', userId, limit, offset);

/**
 * The caller chooses both the row type and the columns, and nothing checks that they agree: each
 * column that `Category` requires must be in the string. Inactive categories are left out.
 */
async function fetchCategories<Category>(type: 'post' | 'circle', columns: string): Promise<Category[]> {
  const { data } = await anonBackendClient
    .from('post_categories')
    .select<string, Category>(columns)
    .match({ category_type: type, is_active: true })
    .order('sort_order')
    .throwOnError();
  return data;
}

export const fetchPostCategories = (): Promise<PostCategory[]> =>
  fetchCategories('post', 'id, name, name_en, name_zh_tw, slug, icon, description, sort_order');

/**
 * Selects no translated names, so the result is the plain summary and can't be localized with
 * `topicName`.
 */
export const fetchCircleCategories = (): Promise<CategorySummary[]> =>
  fetchCategories('circle', 'id, name, slug, icon');
