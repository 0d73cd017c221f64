/*
 * Fills an account with creative work: music and MVs, images, memos and an MV project. Works are
 * first created or listed, then published by their item id, and publishing returns the separate
 * profile work id that the routes need. The image step also moves the world's clock, which affects
 * whatever runs after it in the same world.
 */
import { readFile } from 'node:fs/promises';
import { mvProjectWithClips } from '../../../testing/mvStoryboards';
import type { Actor } from './actor';

/**
 * Resolved from this module, so the working directory doesn't matter.
 */
const ASSETS = new URL('../../../public/assets/', import.meta.url);
const PAINTING_MS = 15_000;
const PUBLISHED_SONGS = ['Northern Lights', '山谷回声'];

interface Listed {
  items: { id: string; title: string }[];
}

const MEMOS = [
  {
    module: 'diary',
    title: '涨潮以前',
    body: '五点醒来，海还是灰色的。等到第一班船出港，副歌就有了。',
    image: '001',
  },
  { module: 'diary', title: '给三月的便条', body: '窗台的花开了，记得把那首慢歌写完。', image: '003' },
];

/**
 * Titles serve as keys here: the first match wins, and a title that isn't listed throws.
 */
const idOf = ({ items }: Listed, title: string): string => items.find((item) => item.title === title)!.id;

/** Fills the vault with songs, stems and MVs, and publishes two of the songs, a playlist and an MV. */
export async function addMusic({ world, account, get, post }: Actor) {
  // The vault has to be filled first, since the songs, MVs and stem groups below are looked up in
  // it by list calls.
  await world.fillVault(account);
  const songs = await get<Listed>('/api/role/music/list');
  for (const title of PUBLISHED_SONGS)
    await post('/api/role/music/publish', { item_id: idOf(songs, title), title });
  // The playlist takes the ids of the vault items, not those of the published works.
  const songIds = PUBLISHED_SONGS.map((title) => idOf(songs, title));

  const { playlist } = await post<{ playlist: { id: string } }>('/api/role/playlist/create', {
    name: '沿海公路',
  });
  await post(`/api/role/playlist/${playlist.id}/songs`, { vault_item_ids: songIds });
  await post(`/api/role/playlist/${playlist.id}/publish`);

  const mvs = await get<Listed>('/api/mv-video-generation/vault?category=mv_works');
  const mvWork = await post<{ profile_work_id: string }>('/api/mv-video-generation/publish', {
    item_id: idOf(mvs, '写给夏天的信 MV'),
    title: '写给夏天的信',
    description: '在同一片海边拍了三个傍晚。',
  });
  const stemGroups = await get<Listed>('/api/audio-lab/groups');
  return { mvWorkId: mvWork.profile_work_id, stemGroupId: stemGroups.items[0]!.id };
}

/** Generates two images, and publishes them as a set. */
export async function addImages({ world, get, post }: Actor) {
  const { batch_id } = await post<{ batch_id: string }>('/api/role/image/tasks', {
    prompt: '退潮后的海滩，远处亮着一盏灯',
    aspect_ratio: '3:4',
    n: 2,
    image_model: 'VESARO-image-2',
  });
  // Moves the simulated clock on by 15 seconds instead of waiting, so that the batch can be
  // finished when it is read next.
  await world.advanceClock(PAINTING_MS);
  await get(`/api/role/image/tasks/${batch_id}`);
  // The list isn't filtered by batch, so images that the account already had would join the set
  // too.
  const ids = (await get<Listed>('/api/role/image/list')).items.map(({ id }) => id);
  for (const item_id of ids) await post('/api/role/image/save', { item_id });
  // The first image stands for the work, and `image_item_ids` carries the whole set, including
  // that first one.
  const work = await post<{ profile_work_id: string }>('/api/role/image/publish', {
    item_id: ids[0],
    image_item_ids: ids,
    title: '退潮',
    description: '海把白天借走的东西，一样一样还回来。',
    publish_prompt: true,
  });
  return { imageWorkId: work.profile_work_id };
}

export async function addMemos({ put }: Actor): Promise<void> {
  // `image` only picks the file, as '001' reads `memo-001-original.webp`, and is left out of the
  // memo that is sent.
  for (const { image, ...memo } of MEMOS) {
    const cover = await readFile(new URL(`memo-${image}-original.webp`, ASSETS), 'base64');
    const metadata = { cover_image: `data:image/webp;base64,${cover}` };
    // The caller chooses the id, and a fresh one on each run adds new memos instead of replacing
    // earlier ones.
    await put(`/api/creative-vault/memo/${crypto.randomUUID()}`, { ...memo, metadata });
  }
}

export async function addMvProject({ world, account, patch }: Actor) {
  const { projectId, projectPath } = await mvProjectWithClips(world, account);
  await patch(projectPath, { name: '末班车上的重逢', description: '两个老朋友，一场下不完的雨' });
  return { mvProjectId: projectId };
}
