import type { CloudWorld, TestAccount } from '../../cloud/controls/client';
import { people } from '../../cloud/seed/people';
import { type Actor, actorOf } from './content/actor';
import {
  addCircle,
  addConversation,
  addFollows,
  addPosts,
  markWork,
  meetPerson,
  openThread,
} from './content/community';
import { addImages, addMemos, addMusic, addMvProject } from './content/creations';
import { fillProfile } from './content/profile';

/** The ids for the parameters of the routes. */
export interface TourContent {
  /** Whether the account has its own content; without it, the ids refer to public content. */
  isFilled: boolean;
  imageWorkId: string;
  mvWorkId: string;
  proposalId: string;
  threadId: string;
  circleId: string;
  otherProfileId: string;
  mvProjectId: string;
  stemGroupId?: string;
}

/**
 * What a new account can open: seeded content, and the empty thread and project that the first tap creates.
 */
export async function newcomerContent(world: CloudWorld, account: TestAccount): Promise<TourContent> {
  const person = actorOf(world, account);
  const seeded = await seededContent(person);
  const { project } = await person.post<{ project: { id: string } }>('/api/mv-video/projects', {
    name: '第一支 MV',
    description: '先试试看',
  });
  return {
    ...seeded,
    isFilled: false,
    threadId: await openThread(person, seeded.otherProfileId),
    mvProjectId: project.id,
  };
}

/**
 * Adds content to the account in every subsystem, through the calls that the app makes. Advances the world's
 * clock.
 */
export async function fillAccount(world: CloudWorld, account: TestAccount): Promise<TourContent> {
  const person = actorOf(world, account);
  const seeded = await seededContent(person);
  const friend = await meetPerson(person, '江予安', 'short-22');
  const admirer = await meetPerson(person, '温叙', 'knot-23');

  await fillProfile(person);
  await addMemos(person);
  await addFollows(person, friend, admirer);
  const own = {
    ...(await addMusic(person)),
    ...(await addPosts(person, friend)),
    ...(await addCircle(person, friend, admirer)),
    ...(await addConversation(person, friend)),
    ...(await addImages(person)),
    ...(await addMvProject(person)),
  };
  await markWork(friend, own.imageWorkId, 'like');
  await markWork(admirer, own.mvWorkId, 'collect');
  await markWork(person, seeded.imageWorkId, 'like');
  await markWork(person, seeded.mvWorkId, 'collect');
  return { ...seeded, ...own, isFilled: true };
}

async function seededContent({ get }: Actor) {
  const firstId = async (query: string) => (await get<{ id: string }[]>(`/rest/v1/${query}`))[0]!.id;
  const creatorId = people[1]!.id;
  type Works = { data: { id: string; work_type: string }[] };
  const { data: works } = await get<Works>(`/api/profile-works/users/${creatorId}`);
  const workId = (type: string) => works.find(({ work_type }) => work_type === type)!.id;
  return {
    imageWorkId: workId('image'),
    mvWorkId: workId('mv'),
    proposalId: await firstId('user_posts?select=id&proposal_title=eq.接力写歌'),
    circleId: await firstId('circles?select=id&name=eq.夜航写歌会'),
    otherProfileId: creatorId,
  };
}
