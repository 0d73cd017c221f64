/*
 * Exercises posts, comments, likes, contacts and circles end to end through the same service
 * functions that the app calls. Before each test the faults are cleared and a new account is
 * signed in as `me`. Signing in as somebody else changes whose rights the following calls have,
 * while `me` still holds the first account, so a test can return to it with `signInAs(me)`. Faults
 * are set through `world` just before the call that should meet them, to imitate refusals and lost
 * answers.
 */
import { meetPerson } from '@testing/otherPerson';
import { signInAs, signInAsNewAccount, world } from '@testing/world';
import { beforeEach, describe, expect, it } from 'vitest';
import { backendClient } from '@/platform/backendClient';
import type { TestAccount } from '../../../cloud/controls/client';
import {
  approveJoinRequest,
  createCircle,
  createCirclePost,
  fetchJoinRequests,
  rejectJoinRequest,
  removeCircleMember,
  submitJoinRequest,
  updateCircle,
} from './circleRequests';
import {
  dissolveCircle,
  ensureCircleChatThread,
  fetchCircle,
  fetchCircleMembership,
  fetchCircles,
  fetchOwnCircles,
} from './circles';
import { fetchContacts } from './contacts';
import { createDirectThread, sendDirectMessage } from './directMessages';
import { followUser, unfollowUser } from './follows';
import {
  createPostComment,
  fetchCommentLikeStatus,
  fetchPostComments,
  togglePostCommentLike,
} from './postComments';
import { togglePostLike } from './postMarks';
import { createPost, deletePost, type NewPost } from './postPublishing';
import { fetchCirclePosts, fetchFeed, fetchLikedPosts, fetchPostCategories } from './posts';
import { fetchSocialStats } from './socialStats';

let me: TestAccount;
// Faults go first, so that one left over from an earlier test can't disturb the sign-in.
beforeEach(async () => {
  await world.clearFaults();
  me = await signInAsNewAccount();
});

/**
 * For calls that are typed as returning `unknown`. The id isn't checked, so a reply without one
 * gives undefined.
 */
const idOf = async (created: Promise<unknown>) => ((await created) as { id: string }).id;

async function publish(fields: Partial<NewPost> = {}): Promise<string> {
  const [category] = await fetchPostCategories();
  const post = { post_type: 'inspiration', body: '晚安', visibility: 'public', media: [] } satisfies NewPost;
  // `fields` is spread last, so a test can override any default, including the first category.
  return idOf(createPost({ ...post, category_id: category!.id, ...fields }));
}

describe('posts', () => {
  it('lists a public post under its topic, and a private one nowhere', async () => {
    const [topic, otherTopic] = await fetchPostCategories();
    const shown = await publish();
    await publish({ visibility: 'private' });
    // The feed holds other people's posts too. As `me` is a new account, filtering by author
    // leaves just the posts of this test.
    const mine = async (categorySlug: string) =>
      (await fetchFeed({ categorySlug, limit: 100 })).filter((post) => post.author?.id === me.profileId);

    expect(await mine(topic!.slug)).toMatchObject([{ id: shown, category: { slug: topic!.slug } }]);
    expect(await mine(otherTopic!.slug)).toEqual([]);
    // An unknown slug doesn't empty the feed: the public post still appears, and the private one
    // stays hidden.
    expect(await mine('no-such-topic')).toHaveLength(1);
    expect((await fetchSocialStats(me.profileId)).posts_count).toBe(1);
  });

  it('shows the comments of a circle-only post to members alone', async () => {
    const circleId = await createCircle({ name: '灯塔', tags: [], visibility: 'public' });
    // The circle itself is public, so it is the post's own `circle_only` that must keep outsiders
    // from the comments.
    const postId = await idOf(createCirclePost(circleId, '只给圈内', 'circle_only'));
    const root = await createPostComment(postId, me.profileId, '沙发');
    await createPostComment(postId, me.profileId, '板凳', root.id);
    expect(await fetchPostComments(postId)).toMatchObject([{ body: '沙发', replies: [{ body: '板凳' }] }]);

    await signInAsNewAccount();
    // An outsider gets an empty list, not an error.
    expect(await fetchPostComments(postId)).toEqual([]);
  });

  it('reads more comments than fit into one reply, or into one address', async () => {
    const post_id = await publish();
    // The ids alone come to 520 × 36 = 18,720 characters, too many to put into one address, so the
    // lookups have to be split.
    const roots = Array.from({ length: 520 }, (_, index) => ({
      id: crypto.randomUUID(),
      post_id,
      author_id: me.profileId,
      body: `第 ${index} 楼`,
    }));
    await backendClient.from('post_comments').insert(roots).throwOnError();
    const ids = roots.map(({ id }) => id);
    // `sort` works in place, so `ids` is from here on the order expected below. The reply and the
    // like go to the last root, which is found only if the reading goes on to the end.
    const replied = ids.sort().at(-1)!;
    await createPostComment(post_id, me.profileId, '盖楼', replied);
    await togglePostCommentLike(replied, me.profileId, false);

    const comments = await fetchPostComments(post_id);
    expect(comments.map(({ id }) => id)).toEqual(ids);
    expect(comments.at(-1)!.replies).toMatchObject([{ body: '盖楼', author: { id: me.profileId } }]);
    expect(await fetchCommentLikeStatus(me.profileId, ids)).toEqual(new Set([replied]));
  });

  it('lets only the author delete a post, which then leaves the liked list', async () => {
    const postId = await publish();
    await togglePostLike(postId, me.profileId, false);
    expect(await fetchLikedPosts(me.profileId)).toMatchObject([{ id: postId, likes_count: 1 }]);

    await signInAsNewAccount();
    // Somebody else's post is refused as if it didn't exist, and it must survive this attempt for
    // the author's own deletion to succeed.
    await expect(deletePost(postId)).rejects.toThrow('帖子不存在');
    await signInAs(me);
    await deletePost(postId);
    expect(await fetchLikedPosts(me.profileId)).toEqual([]);
  });

  // A `detail` with a stage puts the stage in brackets before the message, or before a default
  // text if the message is missing. A plain string is shown as it is.
  it.each([
    [{ status: 502, body: { detail: { stage: 'media', message: 'too big' } } }, '[media] too big'],
    [{ status: 502, body: { detail: { stage: 'media' } } }, '[media] Failed to create post'],
    [{ status: 422, body: { detail: '请选择版块' } }, '请选择版块'],
  ])('explains the failure %o', async (fault, message) => {
    // The fault matches only the POST, so `publish` can still read the categories before it fails.
    await world.addFault({ method: 'POST', path: '/api/social/posts', ...fault });
    await expect(publish()).rejects.toThrow(message);
  });

  it('keeps a comment whose author lookup fails, and takes a repeated like back', async () => {
    const postId = await publish();
    // Without `times` the fault isn't limited to one request. The comment is stored all the same,
    // and just its author is null.
    await world.addFault({ path: '/rest/v1/public_profiles', status: 400 });
    const comment = await createPostComment(postId, me.profileId, ' 好听 ');
    expect(comment).toMatchObject({ body: '好听', parent_id: null, author: null });

    await togglePostCommentLike(comment.id, me.profileId, false);
    expect(await fetchCommentLikeStatus(me.profileId, [comment.id])).toEqual(new Set([comment.id]));
    // The flag still says "not liked", as in the first call, yet the like is removed. An outdated
    // flag must not keep the user from taking a like back.
    await togglePostCommentLike(comment.id, me.profileId, false);
    expect(await fetchCommentLikeStatus(me.profileId, [comment.id])).toEqual(new Set());
  });
});

it('lists contacts once each, with the last message or the follow state', async () => {
  const [friend, fan] = [await meetPerson('友'), await meetPerson('粉')];
  // The fan follows before the friend does, so the friend's first place in the result comes from
  // being followed by the user, not from the time of the follow.
  for (const person of [fan, friend])
    await world.callAs(person, 'POST', `/api/social/follows/${me.profileId}`);
  await followUser(friend.profileId);
  // The two line breaks shrink to one space, which leaves 32 characters. The preview keeps 24 of
  // them, "a " and 22 times "b", and then adds the dots.
  await sendDirectMessage(await createDirectThread(friend.profileId), me.profileId, `a\n\n${'b'.repeat(30)}`);

  expect(await fetchContacts(me.profileId)).toMatchObject([
    {
      id: friend.profileId,
      is_mutual: true,
      preview_text: `a ${'b'.repeat(22)}....`,
      preview_source: 'chat',
    },
    {
      id: fan.profileId,
      i_follow: false,
      preview_text: '对方关注了你',
      preview_time: null,
      can_continue_chat: false,
    },
  ]);
  await unfollowUser(friend.profileId);
  expect(await fetchSocialStats(me.profileId)).toMatchObject({ following_count: 0, followers_count: 2 });
});

describe('circles', () => {
  // The circle belongs to whoever is signed in at the call, who becomes its pathfinder.
  const openCircle = () => createCircle({ name: '暗房', tags: ['胶片'], visibility: 'private' });

  it('keeps a private circle unlisted, and its posts, chat and management from outsiders', async () => {
    const circleId = await openCircle();
    await createCirclePost(circleId, '圈内', 'circle_only');
    await createCirclePost(circleId, '公开', 'public');

    await signInAsNewAccount();
    expect((await fetchCircles()).map(({ id }) => id)).not.toContain(circleId);
    // The circle still opens by its id, and its count includes both posts although the outsider
    // can read neither.
    expect(await fetchCircle(circleId)).toMatchObject({
      tags: ['胶片'],
      post_count: 2,
      creator: { id: me.profileId },
    });
    expect(await fetchCirclePosts(circleId)).toEqual([]);
    await expect(ensureCircleChatThread(circleId)).rejects.toThrow();
    await expect(createCirclePost(circleId, '闯入', 'public')).rejects.toThrow('加入圈子后才能发布动态');
    await expect(updateCircle(circleId, { slogan: 'x' })).rejects.toMatchObject({ status: 403 });
    await expect(fetchJoinRequests(circleId)).rejects.toMatchObject({ status: 403 });
    await expect(removeCircleMember(circleId, me.profileId)).rejects.toMatchObject({ status: 403 });
  });

  it("finds the user's own public circle although many newer ones exist", async () => {
    const circleId = await createCircle({ name: '老灯塔', tags: [], visibility: 'public' });
    await signInAsNewAccount();
    // `fetchCircles` lists 50 circles, so 50 newer ones push the old one out. `fetchOwnCircles`
    // starts from the memberships and doesn't depend on that list.
    for (let count = 0; count < 50; count += 1)
      await createCircle({ name: `新圈 ${count}`, tags: [], visibility: 'public' });
    await signInAs(me);
    expect((await fetchCircles()).map(({ id }) => id)).not.toContain(circleId);
    expect(await fetchOwnCircles(me.profileId)).toMatchObject([
      { id: circleId, creator: { id: me.profileId } },
    ]);
  });

  it('applies changes, likes and deletions although their answers are lost', async () => {
    // The request reaches the server, but its answer is cut off once, so a repeated request meets
    // a change that has already been made.
    const lose = (path: string) => world.addFault({ path, cut: 'answer', times: 1 });
    const circleId = await openCircle();
    const postId = await idOf(createCirclePost(circleId, '圈内', 'circle_only'));
    await lose('/rest/v1/post_likes');
    await togglePostLike(postId, me.profileId, false);
    const { id: commentId } = await createPostComment(postId, me.profileId, '沙发');
    // Two lost answers make the call itself fail. Calling again with the same arguments must then
    // leave the comment liked, whereas after a successful call the same repetition takes the like
    // back.
    await world.addFault({ path: '/rest/v1/comment_likes', cut: 'answer', times: 2 });
    await expect(togglePostCommentLike(commentId, me.profileId, false)).rejects.toBeTruthy();
    await togglePostCommentLike(commentId, me.profileId, false);
    expect(await fetchCommentLikeStatus(me.profileId, [commentId])).toEqual(new Set([commentId]));
    await lose(`/api/circles/${circleId}`);
    await updateCircle(circleId, { slogan: '向光而行' });
    expect(await fetchCircle(circleId)).toMatchObject({ slogan: '向光而行' });
    // The repeated call is refused, and `dissolveCircle` counts that as success only because the
    // circle can no longer be found.
    await lose('/rest/v1/rpc/dissolve_circle');
    await dissolveCircle(circleId);
    expect(await fetchCircle(circleId)).toBeNull();
  });

  it('keeps the newer of two texts when the older one has to be sent again', async () => {
    const circleId = await openCircle();
    // The first save is held back and then cut, so it has to be sent again while the second one is
    // already waiting.
    await world.addFault({ path: `/api/circles/${circleId}`, held: true, cut: true, times: 1 });
    // Both saves start without waiting for each other. They change the same field, so
    // `updateCircle` queues the second behind the first and its repetition; otherwise the older
    // text could arrive last and win.
    const saves = ['第一稿', '第二稿'].map((announcement) => updateCircle(circleId, { announcement }));
    await world.letGo();
    await Promise.all(saves);
    expect(await fetchCircle(circleId)).toMatchObject({ announcement: '第二稿' });
  });

  it("accepts one join request at a time, which only that circle's pathfinder can answer", async () => {
    const circleId = await openCircle();
    const guest = await signInAsNewAccount();
    // Four spaces don't count as four characters.
    await expect(submitJoinRequest(circleId, '    ')).rejects.toThrow('叩门附言至少需要4字');
    // The first request is stored but its answer is lost. The repetition is refused with 409,
    // which `submitJoinRequest` takes as success.
    await world.addFault({ path: `/api/circles/${circleId}/join-request`, cut: 'answer', times: 1 });
    await submitJoinRequest(circleId, '请让我进来');
    // This is a new call, not a repetition within one, so its 409 reaches the caller.
    await expect(submitJoinRequest(circleId, '请让我进来')).rejects.toMatchObject({ status: 409 });

    await signInAs(me);
    const requestId = (await fetchJoinRequests(circleId))[0]!.id;
    await signInAs(guest);
    await expect(approveJoinRequest(circleId, requestId)).rejects.toMatchObject({ status: 403 });
    // The guest is the pathfinder of this newly opened circle, but the request belongs to another
    // one, hence 404 and not 403.
    await expect(approveJoinRequest(await openCircle(), requestId)).rejects.toMatchObject({ status: 404 });

    await signInAs(me);
    await rejectJoinRequest(circleId, requestId);
    expect(await fetchJoinRequests(circleId)).toEqual([]);
    expect(await fetchCircleMembership(circleId, guest.profileId)).toEqual({ isMember: false, role: null });
    // Even the pathfinder can't remove their own membership.
    await expect(removeCircleMember(circleId, me.profileId)).rejects.toMatchObject({ status: 404 });
  });
});
