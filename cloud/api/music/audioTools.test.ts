/*
 * Runs the audio tools through the API and judges them by the sound they return: length, loudness,
 * pitch and difference between channels or stems. Beyond that, it checks that repeated orders cost
 * nothing more, that strangers can't reach the results, and that cover, AI label and lyrics
 * survive a chain of edits. The cloud is shared, but each test gets a new account, and a faked
 * Date keeps jobs from advancing by themselves.
 */
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { SeparationFile } from '@/services/music/model/separation';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { decodeWav, type Sound } from '../../media/wav';
import { unitPoints } from '../../records/prices';
import { durationMsOf } from './rendering/effects';

/**
 * The fields of several routes' replies in one type; a single reply has just some of them.
 */
interface Reply {
  hash: string;
  status: string;
  found: boolean;
  item_id: string;
  group_id: string;
  audio_url: string;
  files: SeparationFile[];
  items: object[];
  variants: { item_id: string; preset_key: string; audio_url: string }[];
}

const cloud = await openCloud();
let account: TestAccount;
beforeEach(async () => {
  // Then only the world's clock advances the jobs.
  vi.useFakeTimers({ toFake: ['Date'] });
  account = await cloud.world.createAccount();
});
afterEach(() => vi.useRealTimers());
afterAll(() => cloud.close());

/**
 * A body makes it a POST. The default account is looked up at each call, so it is that of the
 * running test.
 */
const call = (path: string, body?: object, as = account) =>
  cloud.world.callAs<Reply>(as, body ? 'POST' : 'GET', `/api/audio-lab/${path}`, body);
/**
 * The number in the path is the length of the tune in seconds.
 */
const tune = (seconds: number) => `${cloud.world.origin}/media/tunes/lab/${seconds}.wav`;
const soundOf = async (reply: Response): Promise<Sound> =>
  decodeWav(new Uint8Array(await reply.arrayBuffer()))!;
const soundAt = async (url: string) => soundOf(await fetch(url));
const peakOf = (values: Float32Array) => values.reduce((peak, value) => Math.max(peak, Math.abs(value)), 0);
/**
 * The sum of squares grows with length as well as loudness, so compare only sounds that last
 * equally long.
 */
const powerOf = (values: Float32Array) => values.reduce((sum, value) => sum + value * value, 0);
const points = async () => (await cloud.world.membershipOf(account)).points_balance;

// Seconds 1 to 7 are 6 seconds of the source, which at tempo 2 become 3000 ms.
it('exports the trimmed song at its tempo, once for each request id', async () => {
  const before = await points();
  const edit = {
    source_url: tune(8),
    trim_start_seconds: 1,
    trim_end_seconds: 7,
    tempo_ratio: 2,
    fade_in_seconds: 2,
  };
  const request = { ...edit, title: 'Demo', client_request_id: 'first' };
  const { audio_url, item_id } = await call('process', request);
  const sound = await soundAt(audio_url);
  expect(durationMsOf(sound)).toBe(3000);
  // The fade lasts 2 seconds, so these first samples must still be almost silent.
  expect(peakOf(sound[0]!.subarray(0, 1600))).toBeLessThan(0.05);

  // Counts the stored files, which shows that the repeated request didn't leave a second one
  // behind.
  const files = () =>
    cloud.db.query('select name from storage.objects where owner = $1', [account.session.user.id]);
  expect(await call('process', request)).toMatchObject({ item_id });
  expect(await files()).toHaveLength(1);
  expect(await points()).toBe(before - unitPoints['audio.export']);
  expect(await call('process/results/first')).toMatchObject({ found: true, audio_url });
  // The same request id means nothing for another account.
  expect((await call('process/results/first', undefined, await cloud.world.createAccount())).found).toBe(
    false,
  );
});

it('previews a key shift, but only of its own media', async () => {
  const preview = (source_url: string, key_shift_semitones: number) => {
    const body = { source_url, key_shift_semitones, preview_start_seconds: 1, preview_duration_seconds: 2 };
    return cloud.request('/api/audio-lab/preview', { method: 'POST', body: JSON.stringify(body) }, account);
  };
  // Counts the places where the wave rises through zero, a measure of its pitch. The first sample
  // has no predecessor; the comparison with undefined is false, so it isn't counted.
  const crossings = ([values]: Sound) =>
    values!.filter((value, i) => value >= 0 && values![i - 1]! < 0).length;
  const [plain, raised] = [
    await soundOf(await preview(tune(8), 0)),
    await soundOf(await preview(tune(8), 6)),
  ];
  // Shifting the key must not change the length.
  expect(durationMsOf(raised)).toBe(2000);
  // Six semitones are half an octave, a factor of 2^(6/12) ≈ 1.414. The precision of 0.5 allows a
  // difference of about 0.16, as counted crossings are a rough measure.
  expect(crossings(raised) / crossings(plain)).toBeCloseTo(Math.SQRT2, 0.5);
  // A source on a foreign host is answered as not found.
  expect((await preview('https://example.com/song.wav', 1)).status).toBe(404);
});

it('separates a song into different stems, which only their owner can import, and only once', async () => {
  const before = await points();
  const { hash } = await call('mvsep/jobs', { source_url: tune(2), model_key: 'mvsep_karaoke' });
  expect(await points()).toBe(before - 2 * unitPoints['audio.separate']);
  const group = { title: 'Demo', origin_source_url: tune(2), mvsep_hash: hash };
  // The clock hasn't moved yet, so the job is still waiting, and a group can't be imported from
  // it: 409.
  expect((await call(`mvsep/jobs/${hash}`)).status).toBe('waiting');
  await expect(call('mvsep/import-group', { ...group, stems: [{ source_url: tune(2) }] })).rejects.toThrow(
    ': 409',
  );

  await cloud.world.advanceClock(6000);
  // As from another device, which doesn't know of the first order.
  const order = { source_url: `${tune(2)}?signature=new`, model_key: 'mvsep_karaoke' };
  // The new signature changes the URL but not the song, so the order leads to the existing job and
  // costs nothing.
  expect((await call('mvsep/jobs', order)).hash).toBe(hash);
  expect(await points()).toBe(before - 2 * unitPoints['audio.separate']);

  const { files } = await call(`mvsep/jobs/${hash}`);
  const [lead, back] = await Promise.all(files.map(({ url }) => soundAt(url)));
  expect([durationMsOf(lead!), durationMsOf(back!)]).toEqual([2000, 2000]);
  // Subtracts the stems sample by sample; if both were the same sound, the peak would be 0.
  expect(peakOf(lead![0]!.map((value, i) => value - back![0]![i]!))).toBeGreaterThan(0.05);

  const stems = files.map(({ url }) => ({ source_url: url }));
  const stem = { ...stems[0], title: 'Demo-lead', mvsep_hash: hash };
  const { item_id } = await call('mvsep/import', stem);
  // Imported twice on purpose. The list below must match in length too, so a second item would
  // fail it; the same holds for the group.
  await call('mvsep/import', stem);
  expect((await call(`mvsep/imports/${hash}`)).items).toMatchObject([{ ...stems[0], item_id }]);
  const { group_id } = await call('mvsep/import-group', { ...group, stems });
  await call('mvsep/import-group', { ...group, stems });
  expect((await call('groups')).items).toMatchObject([
    { id: group_id, stems: [{ stem: 'lead-vocals' }, {}] },
  ]);

  const stranger = await cloud.world.createAccount();
  // The job's status hides behind a normal reply with `not_found`, whereas importing a stem and
  // opening the group fail with 404.
  expect((await call(`mvsep/jobs/${hash}`, undefined, stranger)).status).toBe('not_found');
  await expect(call('mvsep/import', stem, stranger)).rejects.toThrow(': 404');
  await expect(call(`groups/${group_id}`, undefined, stranger)).rejects.toThrow(': 404');
});

// Pays for one separation while there is space, and then takes the space away.
it('a full vault refuses only stems that are not paid yet, and charges nothing', async () => {
  const paid = { source_url: tune(3), model_key: 'bs_roformer' };
  const { hash } = await call('mvsep/jobs', paid);
  const before = await points();
  await cloud.db.query('update membership_accounts set grid_capacity_units = 0 where profile_id = $1', [
    account.profileId,
  ]);
  // A song that wasn't ordered before is refused up front, while the paid one is still found;
  // neither changes the balance.
  await expect(call('mvsep/jobs', { ...paid, source_url: tune(2) })).rejects.toThrow(': 402');
  expect((await call('mvsep/jobs', paid)).hash).toBe(hash);
  expect(await points()).toBe(before);
});

// The muted track is the longer one: it adds no sound but still sets the length to 3000 ms. The
// other is panned fully left, so the right channel stays at 0.
it('mixes to the longest track with pan and mute, and masters each preset once', async () => {
  const { variants, item_id } = await call('mix', {
    title: 'Mix',
    client_request_id: 'mix',
    mastering: { enabled: true, preset_keys: ['loud'] },
    tracks: [
      { source_url: tune(2), pan: -1 },
      { source_url: tune(3), muted: true },
    ],
  });
  const [mix, loud] = await Promise.all(variants.map(({ audio_url }) => soundAt(audio_url)));
  expect([durationMsOf(mix!), peakOf(mix![1]!)]).toEqual([3000, 0]);
  // Both variants last equally long, so the sums can be compared: the loud master must have more
  // than twice the power of the mix.
  expect(powerOf(loud![0]!)).toBeGreaterThan(powerOf(mix![0]!) * 2);
  expect(await call('mix/results/mix')).toMatchObject({ found: true, variants });

  const request = { source_item_id: item_id, source_url: '', title: 'Mix', preset_keys: ['warm'] };
  const mastered = await call('master', request);
  expect(mastered.variants).toMatchObject([{ preset_key: 'warm' }]);
  // Equal down to the item ids, so the second call returned the existing master instead of making
  // another.
  expect(await call('master', request)).toEqual(mastered);
});

// Writes the stem group straight into the vault, with the cover inside `source_song`, from where
// it has to pass through the mix to the master.
it('passes the cover and the AI label on to a mix, its master and the library', async () => {
  const cover_image = 'http://a/cover.png';
  const metadata = { type: 'stem_group', module_source: 'audio_lab_mvsep', source_song: { cover_image } };
  const group = await cloud.db.one<{ id: string }>(
    "insert into music_vault_items (user_id, title, metadata) values ($1, 'Stems', $2) returning id",
    [account.profileId, JSON.stringify(metadata)],
  );
  const mix = await call('mix', {
    title: 'Mix',
    group_id: group!.id,
    client_request_id: 'mix',
    mastering: { enabled: false, preset_keys: [] },
    tracks: [{ source_url: tune(2) }],
  });
  const { variants } = await call('master', {
    source_item_id: mix.item_id,
    title: 'Mix',
    preset_keys: ['warm'],
  });
  const { item_id } = variants[0]!;
  const details = () =>
    cloud.world.callAs(account, 'GET', `/api/music-library/resolve?vault_item_id=${item_id}`);
  // Expected before and after publishing alike; what changes is the library's `id`, null until the
  // song is published.
  const facts = { cover_image_url: cover_image, ai_content_kind: 'contains' };

  expect(await details()).toMatchObject({ data: { ...facts, id: null } });
  await cloud.world.callAs(account, 'POST', '/api/role/music/publish', { item_id });
  expect(await details()).toMatchObject({ data: { ...facts, id: expect.any(String) } });
});

// The song's four lines belong to 8 seconds; what is heard in a derived song shows which part of
// the source its metadata records.
it('recognizes in a cut, a mix and a master what the song sings there', async () => {
  const lyrics = '[Verse]\none\ntwo\nthree\nfour';
  const song = await cloud.db.one<{ id: string }>(
    "insert into music_vault_items (user_id, title, metadata) values ($1, 'Song', $2) returning id",
    [account.profileId, JSON.stringify({ lyrics, duration_ms: 8000 })],
  );
  const heardIn = async ({ item_id, audio_url }: Pick<Reply, 'item_id' | 'audio_url'>) => {
    const body = { url: audio_url, source_vault_item_id: item_id };
    const heard = await cloud.world.callAs<{ lyrics: string }>(
      account,
      'POST',
      '/api/mureka/analyze/recognize',
      body,
    );
    // Gives null if no word is left. A heading that stayed in the lyrics would show up as "erse",
    // since the pattern skips capitals.
    return heard.lyrics.match(/[a-z]+/g);
  };
  // The edit itself serves as the request id; with a fixed one, the later cuts would return the
  // first.
  const process = (edit: object) =>
    call('process', {
      title: 'Cut',
      source_url: tune(8),
      source_item_id: song!.id,
      client_request_id: JSON.stringify(edit),
      ...edit,
    });
  const cut = await process({ trim_start_seconds: 2.2, trim_end_seconds: 5.6 });
  expect(await heardIn(cut)).toEqual(['two', 'three']);
  // Half a second at the start is too short to hold a line.
  expect(await heardIn(await process({ trim_start_seconds: 0, trim_end_seconds: 0.5 }))).toBeNull();
  // The result lasts 4000 ms but covers 4000 × 2 = 8000 ms of the source, so no line may be lost.
  expect(await heardIn(await process({ tempo_ratio: 2 }))).toEqual(['one', 'two', 'three', 'four']);

  // The cut takes the place of a stem group here, so the mix and its warm master inherit the cut's
  // two lines, not the whole song's four.
  const mix = await call('mix', {
    title: 'Mix',
    group_id: cut.item_id,
    client_request_id: 'mix',
    mastering: { enabled: true, preset_keys: ['warm'] },
    tracks: [{ source_url: tune(2) }],
  });
  expect(await Promise.all(mix.variants.map(heardIn))).toEqual([
    ['two', 'three'],
    ['two', 'three'],
  ]);
});
