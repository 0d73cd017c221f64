/*
 * Creates the social content of an account: posts, a circle, a conversation, follows and marks on
 * works. Each step is a call by the user who would make it, so most functions take several actors.
 * Later calls need the ids that earlier ones return, which is why the calls run one after another.
 * The functions that create content for the routes return its ids under the names of the route
 * parameters.
 */
import { avatarUrl, coverUrl, imageUrl } from '../../../cloud/media/urls';
import { people } from '../../../cloud/seed/people';
import { type Actor, actorOf } from './actor';

export async function meetPerson({ world }: Actor, displayName: string, avatarSeed: string): Promise<Actor> {
  const account = await world.createAccount({ displayName });
  await world.updateProfile(account, { avatar_url: avatarUrl(avatarSeed) });
  return actorOf(world, account);
}

/**
 * The slug has to exist in the seeded categories: an empty reply leaves `category` undefined, and
 * reading its id throws.
 */
async function categoryId({ get }: Actor, slug: string): Promise<string> {
  const [category] = await get<{ id: string }[]>(`/rest/v1/post_categories?select=id&slug=eq.${slug}`);
  return category!.id;
}

export async function addPosts(author: Actor, reader: Actor) {
  const { id: post_id } = await author.post<{ id: string }>('/api/social/posts', {
    post_type: 'inspiration',
    category_id: await categoryId(author, 'music'),
    body: '把清晨的浪声垫在了新歌底下，鼓手说这是他合作过最稳的节拍器。',
    media: ['sea-morning', 'hills-morning'].map((seed) => ({
      storage_path: seed,
      public_url: coverUrl(seed),
      file_size: 0,
    })),
  });
  // The like and the comment come from the reader, so the author's post shows a response from
  // someone else.
  await reader.post('/rest/v1/post_likes', { post_id, user_id: reader.id });
  await reader.post('/rest/v1/post_comments', { post_id, author_id: reader.id, body: '想听完整版！' });

  const proposal = await author.post<{ id: string }>('/api/social/posts', {
    post_type: 'proposal',
    proposal_type: 'activity',
    proposal_title: '海边的露天试听会',
    body: '挑一个没有风的傍晚，每人带一首没写完的歌，轮流放给大家听。',
  });
  return { proposalId: proposal.id };
}

/** Creates a circle with a member, a post, a chat message and an open join request. */
export async function addCircle(owner: Actor, member: Actor, applicant: Actor) {
  const { id: circleId } = await owner.post<{ id: string }>('/api/circles', {
    name: '潮汐录音室',
    slogan: '涨潮写词，退潮谱曲',
    description: '住在海边或想住在海边的人，在这里交换各自录下的声音。',
    category_id: await categoryId(owner, 'circle-music'),
    tags: ['采样', '民谣'],
  });
  const path = `/api/circles/${circleId}`;
  await owner.patch(path, {
    announcement: '这周的题目是「灯塔」，周六晚上一起听。',
    avatar_url: coverUrl('sea-tide-studio'),
    cover_url: imageUrl('sea-tide-studio', '16:9'),
  });
  await member.post(`${path}/join-request`, { message: '我有一整个硬盘的浪声。' });
  // The circle is new and only the member has asked to join, so the first request in the list is
  // the member's. The applicant must ask after this, or `knock` could be the wrong request.
  const [knock] = await owner.get<{ id: string }[]>(`${path}/join-requests`);
  await owner.post(`${path}/join-requests/${knock!.id}/approve`);
  await member.post(`${path}/posts`, {
    body: '交作业：凌晨四点的码头，第二十秒有一声汽笛。',
    circle_visibility: 'circle_only',
  });
  // Nobody approves this second request, so the owner still finds one to decide on.
  await applicant.post(`${path}/join-request`, { message: '刚开始学吉他，想来听听大家的歌。' });

  // The reply is the bare thread id, not an object around it, and the chat message below needs it.
  const thread_id = await member.post<string>('/rest/v1/rpc/ensure_circle_chat_thread', {
    p_circle_id: circleId,
  });
  await member.post('/rest/v1/chat_messages', {
    thread_id,
    sender_id: member.id,
    message_type: 'text',
    body: '周六我带录音笔，谁带吉他？',
  });
  return { circleId };
}

export async function openThread(from: Actor, toProfileId: string): Promise<string> {
  return (await from.post<{ thread_id: string }>(`/api/social/threads/direct/${toProfileId}`)).thread_id;
}

/** Creates a conversation whose last message `person` hasn't read. */
export async function addConversation(person: Actor, friend: Actor) {
  // Only `person` opens the thread; both sides then write to the same id.
  const threadId = await openThread(person, friend.id);
  const lines: [Actor, string][] = [
    [friend, '新歌听了三遍，第二段的和声是怎么录的？'],
    [person, '在浴室里，混响是天然的。'],
    [friend, '周末借你的浴室用一下。'],
  ];
  // Sending in sequence keeps the order of `lines`. The friend has the last word, which leaves a
  // message that `person` hasn't answered.
  for (const [sender, p_body] of lines) {
    await sender.post('/rest/v1/rpc/send_direct_message', {
      p_thread_id: threadId,
      p_message_type: 'text',
      p_body,
    });
  }
  return { threadId };
}

/**
 * Gives the account three kinds of relation: the friend is followed and follows back, the first
 * seeded person is only followed, and the admirer only follows.
 */
export async function addFollows(person: Actor, friend: Actor, admirer: Actor): Promise<void> {
  for (const id of [friend.id, people[0]!.id]) await person.post(`/api/social/follows/${id}`);
  for (const follower of [friend, admirer]) await follower.post(`/api/social/follows/${person.id}`);
}

export async function markWork(person: Actor, workId: string, mark: 'like' | 'collect'): Promise<void> {
  await person.post('/api/profile-works/interactions', {
    interaction_type: mark,
    target_type: 'profile_work',
    target_id: workId,
    enabled: true,
  });
}
