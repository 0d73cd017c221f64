import { type UpdatePosts, usePostMarks } from '@/features/feed/usePostMarks';
import { logAndRethrow } from '@/lib/async/logAndRethrow';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { useOnWake } from '@/lib/react/useOnWake';
import { fetchJoinRequests } from '@/services/social/circleRequests';
import {
  fetchCircle,
  fetchCircleMembership,
  PATHFINDER,
  toggleCircleFeatured,
} from '@/services/social/circles';
import { fetchCirclePosts, fetchFeaturedPosts, type UserPost } from '@/services/social/posts';

const logFailure = logAndRethrow('加载圈子数据失败:');

const NEWEST_POSTS = 20;

/** The newest posts, followed by older ones that are featured. */
async function fetchPosts(circleId: string): Promise<UserPost[]> {
  const [newest, featured] = await Promise.all([
    fetchCirclePosts(circleId, NEWEST_POSTS),
    fetchFeaturedPosts(circleId),
  ]);
  const shown = new Set(newest.map(({ id }) => id));
  return [...newest, ...featured.filter(({ id }) => !shown.has(id))];
}

async function fetchViewerRole(circleId: string, profileId: string) {
  const { isMember, role } = await fetchCircleMembership(circleId, profileId);
  const isPathfinder = role === PATHFINDER;
  const requests = isPathfinder ? await fetchJoinRequests(circleId).catch(() => []) : [];
  return { isMember, isPathfinder, hasRequests: requests.length > 0 };
}

/** Three separate loads, so that a failed one doesn't discard the results of the others. */
export function useCircleHome(circleId: string, profileId: string | undefined) {
  const circle = useLatestLoad(circleId, () => fetchCircle(circleId).catch(logFailure));
  const feed = useLatestLoad(circleId, () => marks.readPosts(() => fetchPosts(circleId)).catch(logFailure));
  const viewer = useLatestLoad(profileId ? `${circleId}:${profileId}` : null, () =>
    fetchViewerRole(circleId, profileId!),
  );

  useOnWake(['visible'], () => {
    for (const load of [circle, feed, viewer]) void load.reload({ silent: true });
  });

  const posts = feed.data ?? [];
  const updatePosts: UpdatePosts = (update) => feed.setData((list) => list && update(list));
  const marks = usePostMarks(posts, updatePosts);

  async function setFeatured(postId: string, circle_featured: boolean): Promise<void> {
    await toggleCircleFeatured(postId, circle_featured);
    updatePosts((list) => list.map((post) => (post.id === postId ? { ...post, circle_featured } : post)));
    // Replaces a read that began before, and would bring the old mark back.
    void feed.reload({ silent: true });
  }

  return {
    // The role and the chat need the profile, which arrives later than the page after a slow start.
    loading: !profileId || circle.loading || feed.loading || viewer.loading,
    /** Nothing of the circle could be loaded. */
    hasFailed: Boolean(circle.error) && !circle.data,
    hasFeedFailed: Boolean(feed.error) && !feed.data,
    reload: () => Promise.all([circle, feed, viewer].map((load) => load.reload())),
    circle: circle.data ?? null,
    isOutsider: viewer.data?.isMember === false,
    isPathfinder: viewer.data?.isPathfinder ?? false,
    hasRequests: viewer.data?.hasRequests ?? false,
    posts: {
      moments: posts.slice(0, NEWEST_POSTS),
      featured: posts.filter((post) => post.circle_featured),
    },
    marks,
    setFeatured,
  };
}

export type CircleHomeState = ReturnType<typeof useCircleHome>;
