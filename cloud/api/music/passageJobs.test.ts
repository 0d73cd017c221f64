import { afterAll, expect, it } from 'vitest';
import type { MusicJob } from '@/services/music/model/musicJob';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { arrange } from '../../media/tunes/arrange';
import { readStyle, tuneSeedOf } from '../../media/tunes/style';
import { tuneUrl } from '../../media/urls';
import { LOCAL_ORIGIN } from '../../origin';
import { parseLrc, type TimedLine } from '../../records/lyricTiming';
import { unitPoints } from '../../records/prices';

const cloud = await openCloud();
afterAll(() => cloud.close());

const pointsOf = async (account: TestAccount) => (await cloud.world.membershipOf(account)).points_balance;

/** Uploads a song of ten seconds. */
async function uploadSong(owner: TestAccount): Promise<string> {
  const { mureka_upload_audio_id } = await cloud.world.callAs<{ mureka_upload_audio_id: string }>(
    owner,
    'POST',
    '/api/mureka/analyze/recognize',
    { url: tuneUrl('song', 10) },
  );
  return mureka_upload_audio_id;
}

it('charges a region edit only for a valid passage of the caller’s own upload', async () => {
  const { callAs, createAccount } = cloud.world;
  const [owner, stranger] = [await createAccount(), await createAccount()];
  const upload_audio_id = await uploadSong(owner);
  const edit = (account: TestAccount, edit_start: number, edit_end: number) =>
    callAs(account, 'POST', '/api/role/music/jobs/region-edit', {
      upload_audio_id,
      edit_start,
      edit_end,
      title: '改编',
      lyrics: '啦',
    });
  const before = await pointsOf(owner);

  await expect(edit(stranger, 0, 3000)).rejects.toThrow('音频不存在');
  await expect(edit(owner, 0, 2990)).rejects.toThrow('片段过短');
  await expect(edit(owner, 8000, 12_000)).rejects.toThrow('片段超出范围');
  await edit(owner, 0, 3000);
  expect(await pointsOf(owner)).toBe(before - unitPoints['music.region.edit']);
});

it('fails a track with the refusal’s code when the vault is full, and refunds it', async () => {
  const { callAs, createAccount, advanceClock } = cloud.world;
  const owner = await createAccount();
  const upload_audio_id = await uploadSong(owner);
  const before = await pointsOf(owner);
  await cloud.db.query('update membership_accounts set grid_capacity_units = 0 where profile_id = $1', [
    owner.profileId,
  ]);
  const { job } = await callAs<{ job: MusicJob }>(owner, 'POST', '/api/role/music/jobs/track', {
    upload_audio_id,
    generate_type: 'Drums',
    generate_start: 0,
    generate_end: 3000,
    title: '鼓',
    prompt: '轻快',
  });

  await advanceClock(6000);
  expect(await callAs(owner, 'GET', `/api/role/music/jobs/${job.id}`)).toMatchObject({
    job: { status: 'failed', error_message: expect.stringContaining('MEMBERSHIP_GRID_INSUFFICIENT') },
  });
  expect(await pointsOf(owner)).toBe(before);
});

it('sings new words in a passage, and keeps the song and its other lyrics', async () => {
  const { callAs, createAccount, advanceClock } = cloud.world;
  const owner = await createAccount();
  const finish = async (path: string, body: object) => {
    const { job } = await callAs<{ job: MusicJob }>(owner, 'POST', `/api/role/music/jobs${path}`, body);
    await advanceClock(10_000);
    return (await callAs<{ job: MusicJob }>(owner, 'GET', `/api/role/music/jobs/${job.id}`)).job;
  };
  const itemOf = async (id?: string) =>
    (await cloud.db.one<{ metadata: Record<string, string> }>(
      'select metadata from music_vault_items where id = $1',
      [id],
    ))!.metadata;

  const song = await finish('', {
    role_id: 'music_composer_lyric',
    music_params: { music_model: 'music-2.6', music_inspiration: '海边的民谣', music_duration: '1:00' },
  });
  const { lyrics } = await callAs<{ lyrics: string }>(owner, 'POST', '/api/mureka/analyze/recognize', {
    url: song.audio_url,
    source_vault_item_id: song.vault_item_id,
  });
  const body = new FormData();
  body.set('purpose', 'audio');
  body.set('source_vault_item_id', song.vault_item_id!);
  const upload = await cloud.request('/api/mureka/files/upload', { method: 'POST', body }, owner);
  const { id: upload_audio_id } = (await upload.json()) as { id: string };

  const before = parseLrc(lyrics, 60_000);
  async function edit(edit_start: number, edit_end: number, newLyrics: string, source_lyrics: string) {
    const passage = {
      upload_audio_id,
      edit_start,
      edit_end,
      title: '改编',
      lyrics: newLyrics,
      source_lyrics,
    };
    const edited = await finish('/region-edit', passage);
    const metadata = await itemOf(edited.choices![0]!.vault_item_id);
    return { metadata, after: parseLrc(metadata.lyrics_recognized_lrc!, 60_000) };
  }
  const textsOf = (lines: TimedLine[]) => lines.map(({ text }) => text);

  const shown = textsOf(before.slice(3, 5)).join('\n');
  const { metadata, after } = await edit(before[3]!.start, before[5]!.start, '新的第一句\n新的第二句', shown);
  expect(textsOf(after)).toEqual([
    ...textsOf(before.slice(0, 3)),
    '新的第一句',
    '新的第二句',
    ...textsOf(before.slice(5)),
  ]);
  expect(after[2]!.start).toBe(before[2]!.start);
  expect(after[5]!.start).toBe(before[5]!.start);
  expect(metadata.audio_url).toContain(tuneSeedOf(song.audio_url!));
  expect(metadata.lyrics).toContain('新的第一句\n\n[Chorus]\n新的第二句\n');

  // The passage touches its neighbours, and the app knows no line times.
  const untimed = await edit(before[3]!.end - 200, before[5]!.start + 200, '新的一句', song.lyrics!);
  expect(textsOf(untimed.after)).toEqual([
    ...textsOf(before.slice(0, 4)),
    '新的一句',
    ...textsOf(before.slice(5)),
  ]);
});

it('plays a published song that contains a recording, without telling whose', async () => {
  const { callAs, createAccount, origin } = cloud.world;
  const url = tuneUrl('part', 2, tuneUrl('recording', 2));
  const song = await cloud.db.one<{ id: string }>(
    'update music_library set audio_url = $1 where id = (select id from music_library limit 1) returning id',
    [url],
  );
  const { data } = await callAs<{ data: { audio_url: string } }>(
    await createAccount(),
    'GET',
    `/api/music-library/${song!.id}`,
  );
  const played = await fetch(data.audio_url);
  expect(played.headers.get('content-type')).toBe('audio/wav');
  expect(played.url).toMatch(/\.wav\?sealed=/);
  expect((await fetch(url.replace(LOCAL_ORIGIN, origin))).status).toBe(404);
});

it('never sells the same track of a song twice', async () => {
  const { callAs, createAccount, advanceClock } = cloud.world;
  const owner = await createAccount();
  const upload_audio_id = await uploadSong(owner);
  const track = { upload_audio_id, generate_start: 0, generate_end: 10_000, title: '鼓', prompt: '轻快' };
  for (const generate_type of ['Drums', 'Drums', 'Percussion']) {
    await callAs(owner, 'POST', '/api/role/music/jobs/track', { ...track, generate_type });
  }
  await advanceClock(10_000);
  const { items } = await callAs<{ items: { metadata: { audio_url: string } }[] }>(
    owner,
    'GET',
    '/api/role/music/list',
  );
  const sounds = items.map(({ metadata }) => {
    const seed = tuneSeedOf(metadata.audio_url)!;
    return JSON.stringify(arrange(seed, 10, readStyle(seed)));
  });
  expect(new Set(sounds).size).toBe(3);
});
