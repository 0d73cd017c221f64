/*
 * Checks that a paid request which arrives several times with one id is charged once. One cloud,
 * account and project are shared by the cases, which run in order and draw on the same balance.
 * Each case sends its request twice at once and once more afterwards, then compares the drop in
 * points with a single price. Because the answers may wait for simulated work, the helper that
 * sends a request also moves the clock.
 */
import { mvProjectWithStoryboards, VIDEO_API } from '@testing/mvStoryboards';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { formDataOf } from '@/lib/formData';
import { clipRequest, DEFAULT_VIDEO_MODEL } from '../../src/services/mv/model/clips/clipRequest';
import { resolveClipSetting } from '../../src/services/mv/model/clips/clipSettings';
import { sceneStatesOf } from '../../src/services/mv/model/plans/scenePlan';
import type { TestAccount } from '../controls/client';
import { type CloudFixture, openCloud } from '../fixture';
import { drawImage } from '../media/images';
import { tuneUrl } from '../media/urls';
import { VIDEO_MODELS } from '../records/mv/videoModels';
import { imageQueuePoints, unitPoints } from '../records/prices';

const POINTS = 10_000;
/**
 * How far the clock jumps before each case, meant to outlast whatever the previous case started.
 */
const ALL_WORK_MS = 30_000;
const MV = '/api/mv-video';
const MUSIC = '/api/role/music/jobs';
const image_model = 'VESARO-banana-2';
const imagePoints = imageQueuePoints[image_model];

/**
 * Filled in before the first case runs, but still undefined while the table of cases is being
 * built.
 */
let cloud: CloudFixture;
let me: TestAccount;
let mv: Awaited<ReturnType<typeof mvProjectWithStoryboards>>;
let upload_audio_id: string;
let background_id: string;

/**
 * Uploads a small drawn picture and returns its id, which the lyrics video case needs as its
 * background.
 */
async function uploadBackground(): Promise<string> {
  const file = new File([drawImage('sea', { width: 16, height: 9 }, 'png')], 'photo.png', {
    type: 'image/png',
  });
  const body = formDataOf({ purpose: 'lyrics-video', file });
  const reply = await cloud.request('/api/mureka/files/upload', { method: 'POST', body }, me);
  return ((await reply.json()) as { id: string }).id;
}

beforeAll(async () => {
  cloud = await openCloud();
  await cloud.world.shortenTokens(86_400);
  me = await cloud.world.createAccount();
  mv = await mvProjectWithStoryboards(cloud.world, me);
  const url = tuneUrl('song', 10);
  // Recognizing a song yields the upload id that the region edit, track and lyrics video cases
  // refer to.
  const heard = await mv.call('POST', '/api/mureka/analyze/recognize', { url });
  upload_audio_id = String(heard.mureka_upload_audio_id);
  background_id = await uploadBackground();
  // Written after the requests of the setup, so the cases begin with exactly this balance whatever
  // the setup cost.
  await cloud.db.query(
    'update membership_accounts set points_balance = $2, generations_used = 100 where profile_id = $1',
    [me.profileId, POINTS],
  );
});
afterAll(() => cloud.close());

const pointsLeft = async () => (await cloud.world.membershipOf(me)).points_balance;

/** Sends the request with its id, and advances the clock until the work for it is done. */
async function send(path: string, client_request_id: string, fields: object): Promise<object> {
  // The fields of the case are spread last, so they replace the shared ones: the image case asks
  // for 1:1 instead of 16:9. Fields that a route has no use for are sent along too.
  const body = JSON.stringify({
    ...mv.ids,
    client_request_id,
    language: 'zh-CN',
    aspect_ratio: '16:9',
    image_model,
    ...fields,
  });
  const request = cloud.request(path, { method: 'POST', body }, me);
  let isAnswered = false;
  // Registered for success and failure alike. Otherwise a request that fails would leave the loop
  // below running forever; as it is, the loop ends and the later await throws the error.
  const markAnswered = () => (isAnswered = true);
  request.then(markAnswered, markAnswered);
  // Awaiting the request first could hang, since its work may be waiting for a clock that nobody
  // moves. Each pass moves it by half a second; the balance read here is discarded.
  while (!isAnswered) {
    await cloud.world.advanceClock(500);
    await pointsLeft();
  }
  const reply = await request;
  // Comparing status and text together makes a failed case show the server's message. The text is
  // read only on failure, because a response body can be read just once and a success still needs
  // it as JSON.
  expect([reply.status, reply.ok ? '' : await reply.text()]).toEqual([200, '']);
  return (await reply.json()) as object;
}

/**
 * Shared by the audio cases, which either spread it into their fields or use its URL.
 */
const song = { source_url: tuneUrl('song', 2), title: 'Song' };
const cover = { music_model: 'music-cover', music_inspiration: '海边的慢板民谣改编' };
/**
 * Reads the project at the time of the call, so it may be used only inside the functions of the
 * table, not in the table itself.
 */
const shot = (index = 0) => mv.draft.storyboards[index]!;

// Requests that restart the work of their project come last.
it.each<[path: string, price: number, fields: () => object]>([
  [
    '/api/role/image/tasks',
    2 * imagePoints,
    () => ({ prompt: '半个 \ud83d 表情\0', n: 2, aspect_ratio: '1:1' }),
  ],
  [
    MUSIC,
    unitPoints['music.generate'],
    () => ({
      role_id: 'music_composer_lyric',
      music_params: { music_model: 'music-2.6', music_inspiration: '夏天傍晚在海边散步的歌' },
    }),
  ],
  [
    MUSIC,
    unitPoints['music.cover.generate.f1'],
    () => ({
      role_id: 'music_composer_cover',
      music_params: { ...cover, refer_voice_url: song.source_url },
    }),
  ],
  [`${MUSIC}/lyrics`, unitPoints['music.lyrics.v2'], () => ({ prompt: '海', version: 'v2' })],
  [
    `${MUSIC}/region-edit`,
    unitPoints['music.region.edit'],
    () => ({ upload_audio_id, title: '改编', edit_start: 0, edit_end: 4000, lyrics: '啦' }),
  ],
  [
    `${MUSIC}/track`,
    unitPoints['music.track.generate'],
    () => ({
      upload_audio_id,
      title: '鼓',
      prompt: '轻快',
      generate_type: 'Drums',
      generate_start: 0,
      generate_end: 4000,
    }),
  ],
  ['/api/audio-lab/process', unitPoints['audio.export'], () => song],
  [
    '/api/audio-lab/mix',
    unitPoints['audio.export'],
    () => ({ title: 'Mix', tracks: [song], mastering: { enabled: true, preset_keys: ['warm'] } }),
  ],
  [
    '/api/audio-lab/mvsep/jobs',
    2 * unitPoints['audio.separate'],
    () => ({ ...song, model_key: 'bs_roformer' }),
  ],
  ['/api/mureka/analyze/describe', unitPoints['mv.audio.analyze'], () => ({ url: song.source_url })],
  [
    '/api/mureka/generate/lyrics-video',
    unitPoints['mv.simple.generate'],
    () => ({ upload_audio_id, background_id, title: '歌', layout: 'layout_1' }),
  ],
  [
    '/api/vidu-video/tasks',
    unitPoints['mv.vidu.video'],
    () => ({ mode: 'text_to_video', payload: { model: 'viduq3-pro', prompt: '海' } }),
  ],
  [
    `${VIDEO_API}/generate`,
    unitPoints['mv.video.clip.generate'],
    () => ({
      clips: [clipRequest(shot().id, resolveClipSetting(shot(), null, VIDEO_MODELS, DEFAULT_VIDEO_MODEL))],
    }),
  ],
  [`${MV}/storyboards/retry-image`, imagePoints, () => ({ storyboard: shot() })],
  [`${MV}/storyboards/adjust`, imagePoints, () => ({ storyboard: shot(1), regenerate_image: true })],
  [
    `${MV}/characters/regenerate-image`,
    imagePoints,
    () => ({ image: mv.draft.characterImages[0], prompt: 'Taller' }),
  ],
  [
    ':branch/scene-assets/generate',
    imagePoints,
    () => ({ state_id: sceneStatesOf(mv.draft.scenePlan)[0]!.state_id }),
  ],
  [`${MV}/scripts/retry-image`, imagePoints, () => ({ script: mv.draft.generatedScripts[0] })],
  [
    `${MV}/storyboards/generate`,
    5 * imagePoints,
    () => ({ character_images: mv.draft.selectedCharacters.map((id) => ({ id })) }),
  ],
  [
    `${MV}/scripts/adjust`,
    imagePoints,
    () => ({ script: mv.draft.generatedScripts[0], regenerate_image: true }),
  ],
  [
    `${MV}/scripts/generate`,
    unitPoints['mv.script.regenerate'],
    () => ({
      mv_type: { id: mv.draft.mvTypeId, title: 'MV' },
      creative_brief: '雨夜',
      song_title: '歌',
      protagonist_count: 1,
    }),
  ],
])('%s costs once, however often its request arrives', async (path, price, fields) => {
  // Otherwise, unfinished work of earlier requests would be refunded in between.
  await cloud.world.advanceClock(ALL_WORK_MS);
  // Taken after the clock has moved, so that refunds for earlier work are already included and
  // don't hide part of the price.
  const before = await pointsLeft();
  // One id for the three sends of a case, and a new one for the next case. Several cases post to
  // the same music path and must not pass for repeats of each other.
  const id = crypto.randomUUID();
  // The branch path and the fields are resolved here rather than in the table, because the project
  // exists only once the setup has run.
  const again = () => send(path.replace(':branch', mv.branchPath), id, fields());
  // The pair tests two arrivals that overlap, where neither can rely on the other having finished.
  // The third send tests a repeat of a request that has already been answered.
  await Promise.all([again(), again()]);
  await again();
  // An exact match catches both mistakes: a second charge would double the difference, and a
  // missing or refunded one would leave it at zero.
  expect(before - (await pointsLeft())).toBe(price);
});
