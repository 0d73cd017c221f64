import { afterAll, expect, it } from 'vitest';
import type { MusicJob } from '@/services/music/model/musicJob';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { tuneUrl } from '../../media/urls';
import { unitPoints } from '../../records/prices';

const cloud = await openCloud();
afterAll(() => cloud.close());

const pointsOf = async (account: TestAccount) => (await cloud.world.membershipOf(account)).points_balance;

it('charges a region edit only for a valid passage of the caller’s own upload', async () => {
  const { callAs, createAccount } = cloud.world;
  const [owner, stranger] = [await createAccount(), await createAccount()];
  const { mureka_upload_audio_id: upload_audio_id } = await callAs<Record<string, string>>(
    owner,
    'POST',
    '/api/mureka/analyze/recognize',
    { url: tuneUrl('song', 10) },
  );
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
  const { mureka_upload_audio_id: upload_audio_id } = await callAs<Record<string, string>>(
    owner,
    'POST',
    '/api/mureka/analyze/recognize',
    { url: tuneUrl('song', 10) },
  );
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
