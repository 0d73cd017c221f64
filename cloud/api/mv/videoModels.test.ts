import { afterAll, expect, it } from 'vitest';
import { formDataOf } from '@/lib/formData';
import type { ViduTask } from '@/services/mv/model/vidu';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { drawImage } from '../../media/images';
import { tuneUrl } from '../../media/urls';
import { unitPoints } from '../../records/prices';

const TASKS = '/api/vidu-video/tasks';
const picture = drawImage('sea', { width: 16, height: 9 }, 'png');
const file = new File([picture], 'photo.png', { type: 'image/png' });

const cloud = await openCloud();
afterAll(() => cloud.close());

async function customer() {
  const { callAs, createAccount } = cloud.world;
  const account = await createAccount();
  const points = async () =>
    (await callAs<{ points_balance: number }>(account, 'GET', '/api/membership/me')).points_balance;
  const before = await points();
  return {
    account,
    spent: async () => before - (await points()),
    post: async (path: string, body?: object) =>
      (await callAs<{ task: ViduTask }>(account, 'POST', TASKS + path, body)).task,
    list: async () => (await callAs<{ tasks: ViduTask[] }>(account, 'GET', TASKS)).tasks,
  };
}

async function postForm({ session }: TestAccount, path: string, fields: Record<string, string | File>) {
  const headers = { ...cloud.world.headers, authorization: `Bearer ${session.access_token}` };
  const reply = await fetch(cloud.world.origin + path, { method: 'POST', headers, body: formDataOf(fields) });
  return (await reply.json()) as { id: string; asset: { key: string } };
}

async function lyricsVideoOrder(account: TestAccount) {
  const upload = async (fields: Record<string, string | File>) =>
    (await postForm(account, '/api/mureka/files/upload', fields)).id;
  return {
    title: '歌',
    upload_audio_id: await upload({ purpose: 'audio', source_url: tuneUrl('song', 3) }),
    background_id: await upload({ purpose: 'lyrics-video', file }),
    aspect_ratio: '9:16',
    layout: 'layout_1',
  };
}

it('charges a task once, refunds its failure, and charges the retry', async () => {
  const { post, list, spent } = await customer();
  const request = {
    mode: 'text_to_video',
    payload: { model: 'viduq3-pro', prompt: '#fail' },
    client_request_id: 'r',
  };
  const { id } = await post('', request);
  await post('', request);
  await cloud.world.advanceClock(60_000);
  expect(await list()).toMatchObject([{ id, status: 'failed' }]);
  expect(await spent()).toBe(0);

  await post(`/${id}/retry`);
  await cloud.world.advanceClock(60_000);
  expect(await list()).toMatchObject([
    { id, status: 'succeeded', output_url: expect.stringContaining('/5.webm') },
  ]);
  await expect(post(`/${id}/retry`)).rejects.toThrow('409');
  await expect(post(`/${id}/cancel`)).rejects.toThrow('409');
  expect(await spent()).toBe(unitPoints['mv.vidu.video']);
});

it('hides assets and tasks from others; their owner may cancel for a refund', async () => {
  const [owner, stranger] = [await customer(), await customer()];
  const { asset } = await postForm(owner.account, '/api/vidu-video/assets?media_type=image', { file });
  const request = { mode: 'one_click_general', payload: { images: [asset.key] }, client_request_id: 'r' };
  await expect(stranger.post('', request)).rejects.toThrow('素材不存在');
  await expect(owner.post('', { ...request, mode: 'upscale' })).rejects.toThrow('缺少必需的素材');

  // Files that the mode doesn't use are ignored.
  const payload = { model: 'viduq3-pro', prompt: 'sea', images: ['unknown'], videos: ['unknown'] };
  await stranger.post('', { mode: 'text_to_video', payload, client_request_id: 'r' });

  const { id } = await owner.post('', request);
  expect(await owner.post(`/${id}/cancel`)).toMatchObject({ id, status: 'cancelled' });
  expect(await owner.spent()).toBe(0);
  await expect(stranger.post(`/${id}/retry`)).rejects.toThrow('任务不存在');
  expect(await stranger.list()).toHaveLength(1);
});

it('shows the lyrics of a song from the library that its listener keeps in the vault', async () => {
  const { account, post, list } = await customer();
  const copy = await cloud.db.one<{ id: string }>(
    `insert into music_vault_items (user_id, title, library_id, auto_saved)
      select $1, title, id, true from music_library where title = '凌晨三点的便利店' returning id`,
    [account.profileId],
  );
  const assets = '/api/vidu-video/assets';
  const song = await postForm(account, `${assets}/from-vault?media_type=audio`, { source_id: copy!.id });
  const image = await postForm(account, `${assets}?media_type=image`, { file });
  const payload = { images: Array(6).fill(image.asset.key), audios: [song.asset.key], add_subtitle: true };
  await post('', { mode: 'one_click_mv', payload, client_request_id: 'r' });
  await cloud.world.advanceClock(60_000);
  expect(await list()).toMatchObject([{ status: 'succeeded' }]);
  const film = await cloud.db.one<{ first: string }>(
    "select montage #>> '{subtitles,0,text}' as first from films where user_id = $1",
    [account.profileId],
  );
  expect(film!.first).toBe('灯还亮着 街已经睡了');
});

it('refuses a lyric video of someone else’s files, and one that would not fit into the vault', async () => {
  const [owner, stranger] = [await customer(), await customer()];
  const body = await lyricsVideoOrder(owner.account);
  const generate = (account: TestAccount) =>
    cloud.world.callAs(account, 'POST', '/api/mureka/generate/lyrics-video', body);
  await expect(generate(stranger.account)).rejects.toThrow('音频不存在');

  await cloud.db.query(
    'update membership_accounts set grid_capacity_units = grid_used_units where profile_id = $1',
    [owner.account.profileId],
  );
  await expect(generate(owner.account)).rejects.toThrow('MEMBERSHIP_GRID_INSUFFICIENT');
  expect(await owner.spent()).toBe(0);
});

it('names the image behind the lyrics nowhere in the data of the video', async () => {
  const { account, list } = await customer();
  const body = await lyricsVideoOrder(account);
  let isDone = false;
  const done = cloud.world
    .callAs(account, 'POST', '/api/mureka/generate/lyrics-video', body)
    .finally(() => (isDone = true));
  while (!isDone) {
    await cloud.world.advanceClock(1000);
    await list();
  }
  await done;
  const [video] = await cloud.db.query<{ metadata: object; video_url: string }>(
    "select metadata, video_url from mv_vault_items where user_id = $1 and title = '歌'",
    [account.profileId],
  );
  expect(video!.video_url).toContain('/films/');
  expect(JSON.stringify(video)).not.toContain('/uploads/');
});

it.each([
  ['audio', 'notes.mp3'],
  ['image', 'notes.jpg'],
  ['video', 'notes.mp4'],
])('refuses a text that is named like %s', async (type, name) => {
  const { account } = await customer();
  const reply = await postForm(account, `/api/vidu-video/assets?media_type=${type}`, {
    file: new File(['hello'], name),
  });
  expect(reply).toMatchObject({ detail: expect.stringContaining('无法读取') });
});
