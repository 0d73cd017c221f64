/*
 * Follows an MV project from storyboards to clips on the timeline and checks what is drawn,
 * charged, refunded and kept. The tests share one cloud and create their own accounts, so balances
 * and projects don't mix. Orders go through the API, finishJobs carries them to their end, and the
 * outcome is read from the draft, the task list or the database. What a picture or clip shows is
 * judged by its URL, whose seed, parameters or cuts tell what it was made from.
 */
import { createHash } from 'node:crypto';
import { afterAll, describe, expect, it } from 'vitest';
import { subshotTimeRange } from '@/services/mv/model/generation/storyboardTiming';
import { sceneStatesOf } from '@/services/mv/model/plans/scenePlan';
import { fade } from '../../../testing/mvEditor';
import { mvProjectWithConfirmedScenes } from '../../../testing/mvProduction';
import { storedClip } from '../../../testing/mvRecords';
import { mvProjectWithClips, mvProjectWithStoryboards, VIDEO_API } from '../../../testing/mvStoryboards';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { cutsOfClip } from '../../media/clips/cuts';
import { imageSeedOf } from '../../media/urls';
import { readDraft } from '../../records/mv/drafts';
import { designShots } from './story/shots';

// biome-ignore lint/suspicious/noExplicitAny: replies are read field by field.
type Reply = any;

const cloud = await openCloud();
afterAll(() => cloud.close());

/**
 * Adds the HTTP status to the fields of the JSON reply and doesn't throw for an error status, so
 * that refusals can be examined. The name httpStatus keeps it apart from a `status` in the reply
 * itself.
 */
async function send(as: TestAccount, method: string, path: string, body?: object): Promise<Reply> {
  const reply = await cloud.request(path, { method, body: body && JSON.stringify(body) }, as);
  return { httpStatus: reply.status, ...((await reply.json()) as object) };
}

const BALANCE = 'select points_balance::int as points from membership_accounts where profile_id = $1';
/**
 * Reads the stored balance directly, so the checks don't depend on what a reply says about points.
 */
const balanceOf = async ({ profileId }: TestAccount) =>
  (await cloud.db.one<{ points: number }>(BALANCE, [profileId]))!.points;

describe('storyboards', () => {
  it('follow the plan and the lyrics; new frames are charged, and refunded when they fail', async () => {
    const me = await cloud.world.createAccount();
    const { draft, generate, finishJobs, saveDraft } = await mvProjectWithStoryboards(cloud.world, me);
    const spans = (list: { start_ms: number; end_ms: number }[]) =>
      list.map((one) => [one.start_ms, one.end_ms]);
    // There is one storyboard for each segment of the plan, with the same start and end.
    expect(spans(draft.storyboards)).toEqual(spans(draft.beatSegmentPlan!.segments));
    const shot = draft.storyboards[0]!;
    expect(shot.audio_sync).toContain('雨把站牌洗得发亮');
    const plan = draft.branchProductionPlan!;
    // Shots are designed here from a changed plan without saving it, which shows that the event of
    // a unit leads the text of its shot. The pattern also asks for at least one character after
    // that sentence.
    const units = plan.units.map((unit) => ({ ...unit, visual_event: '她走进雨里' }));
    const [written] = designShots('a', { ...draft, branchProductionPlan: { ...plan, units } }, [], 'zh-CN');
    expect(written!.final_text).toMatch(/^她走进雨里。./);

    const before = await balanceOf(me);
    // The text "#fail" makes the drawing fail. The mode asks for a first and a last frame, so both
    // are pending after the order.
    const storyboard = { ...shot, generation_mode: 'first_last_frame', final_text: '#fail' };
    const adjusted = await generate('/api/mv-video/storyboards/adjust', {
      storyboard,
      regenerate_image: true,
    });
    expect(adjusted.storyboard).toMatchObject({ image_status: 'pending', last_frame_status: 'pending' });
    expect((await finishJobs()).draft.storyboards[0]).toMatchObject({ image_status: 'failed' });
    // The balance is back at its earlier value, so the failed frames have cost nothing in the end.
    expect(await balanceOf(me)).toBe(before);

    // The retry sends the same storyboard, "#fail" included, and succeeds this time. The two
    // frames together cost 10 points.
    const retried = await generate('/api/mv-video/storyboards/retry-image', { storyboard });
    expect(retried.storyboard).toMatchObject({ image_status: 'ready', last_frame_status: 'ready' });
    expect(await balanceOf(me)).toBe(before - 10);

    // A page that hasn't noticed that the frames are finished would save them as pending.
    await expect(saveDraft({ storyboards: [adjusted.storyboard] }, draft)).rejects.toThrow('DRAFT_CHANGED');
    // The refused save has left the finished frames in place, and the other storyboards are ready
    // as well.
    const { storyboards } = (await finishJobs()).draft;
    expect(storyboards.map(({ image_status }) => image_status)).toEqual(draft.storyboards.map(() => 'ready'));
  });

  it('cut a chorus into subshots that fill it, and keep the other sections in one take', async () => {
    const { draft } = await mvProjectWithStoryboards(cloud.world, await cloud.world.createAccount());
    // The third of the four sections is the chorus, and it alone has two subshots.
    expect(draft.storyboards.map((shot) => [shot.shot_structure, shot.subshots.length])).toEqual([
      ['single_shot', 1],
      ['single_shot', 1],
      ['multi_shot', 2],
      ['single_shot', 1],
    ]);
    const { start_ms, end_ms, subshots } = draft.storyboards[2]!;
    // The end of the first subshot is the start of the second. Together they run from the start of
    // the shot to its end, without a gap.
    const cutMs = subshots[0]!.end_ms;
    expect(subshots.map(subshotTimeRange)).toMatchObject([
      { startMs: start_ms, endMs: cutMs },
      { startMs: cutMs, endMs: end_ms },
    ]);
  });

  it('accept materials only from their owner, and can remove them again', async () => {
    const [me, other] = [await cloud.world.createAccount(), await cloud.world.createAccount()];
    const { draft, ids } = await mvProjectWithStoryboards(cloud.world, me);
    const shot = draft.storyboards[0]!;
    // Fills in the project, the shot and the target, so that each call names just the action and
    // its material. Fields passed in come last and would win.
    const change = (fields: object) =>
      send(me, 'POST', `${VIDEO_API}/storyboards/assets`, {
        ...ids,
        storyboard_id: shot.id,
        target: 'reference_image',
        ...fields,
      });
    // Takes an image of the given account but always sends the request as `me`, which lets the
    // same helper try a foreign image.
    const addImageOf = async ({ profileId }: TestAccount) => {
      const image = await cloud.db.one<{ id: string }>(
        'select id from generated_images where user_id = $1 limit 1',
        [profileId],
      );
      return change({ action: 'set', source_type: 'generated', source_id: image!.id });
    };
    // A foreign image is answered as if it didn't exist.
    expect((await addImageOf(other)).httpStatus).toBe(404);
    const urls = (await addImageOf(me)).storyboard.reference_image_urls;
    // The new reference goes to the end of the list and is stored as a vault reference instead of
    // a web address.
    expect(urls).toEqual([...shot.reference_image_urls, expect.stringMatching(/^vault:generated:/)]);
    // Removal goes by URL. Taking out the first entry leaves the others in their order.
    const removed = await change({ action: 'remove', asset_url: urls[0] });
    expect(removed.storyboard.reference_image_urls).toEqual(urls.slice(1));
  });

  it('can refer to a song from the library that their owner keeps in the vault', async () => {
    const me = await cloud.world.createAccount();
    const { draft, ids } = await mvProjectWithStoryboards(cloud.world, me);
    // The row is marked as automatically saved and points to a song in the library, so the vault
    // entry and the library song have different ids.
    const kept = await cloud.db.one<{ id: string; library_id: string }>(
      `insert into music_vault_items (user_id, title, library_id, auto_saved)
        select $1, title, id, true from music_library limit 1 returning id, library_id`,
      [me.profileId],
    );
    const { storyboard } = await send(me, 'POST', `${VIDEO_API}/storyboards/assets`, {
      ...ids,
      storyboard_id: draft.storyboards[0]!.id,
      target: 'reference_audio',
      action: 'set',
      source_type: 'music_vault',
      source_id: kept!.id,
      trim_end_ms: 5000,
    });
    // The request named the vault entry, but the audio URL contains the id of the library song.
    expect(storyboard.reference_audio_assets).toMatchObject([
      { url: expect.stringContaining(kept!.library_id) },
    ]);
  });
});

describe('a redrawn frame', () => {
  // New texts for action, characters and first frame that agree with each other and contradict the
  // scene and leads of the original shot.
  const dog = {
    action: '一只狗在雪地里奔跑',
    characters: '没有人物',
    first_frame_description: '雪地里的一只狗',
  };
  // Each row gives a name, the texts to change and a pattern for the seed of the new image. In the
  // seeds, "-as-" goes with the leads and "-with-" with an added figure. A dog or a cat brings in
  // a figure, whereas a hand is counted with the same words in Chinese and must not. The third row
  // says that nobody is beside him, which still leaves him in the picture; the last has nobody at
  // all, and "scene" stands where the leads would be.
  it.each([
    ['keeps its scene and its leads without new texts', {}, /^(?!mountains|.*-with-).*--[a-z]+-as-/],
    ['keeps them with a count of hands', { action: '他伸出一只手' }, /^(?!no).*--[a-z]+-as-/],
    ['keeps place and leads in another light', { final_text: '清晨，他身边没有人' }, /^rooftop-dawn-.*-as-/],
    ['shows what the new texts describe', dog, /^mountains-snow-.*--[a-z]+-with-dog--/],
    ['shows a new figure beside the leads', { action: '他抱起一只猫' }, /--[a-z]+-with-cat-as-/],
    ['can be without anybody', { final_text: '空荡荡的街道，没有人' }, /^street-.*--scene--/],
  ])('%s', async (_name, texts, expected) => {
    const me = await cloud.world.createAccount();
    const { draft, generate, finishJobs } = await mvProjectWithStoryboards(cloud.world, me);
    // The texts are laid over the first storyboard, so a row with an empty object redraws it
    // unchanged.
    const storyboard = { ...draft.storyboards[0], ...texts };
    await generate('/api/mv-video/storyboards/adjust', { storyboard, regenerate_image: true });
    const [redrawn] = (await finishJobs()).draft.storyboards;
    // The seed is read from the URL of the finished image, so the check concerns what was ordered
    // to be drawn and not the pixels.
    expect(imageSeedOf(redrawn!.image_url!)).toMatch(expected);
  });
});

describe('images of the vault', () => {
  const vaultImageOf = async ({ profileId }: TestAccount) =>
    (await cloud.db.one<{ id: string; image_url: string }>(
      'select id, image_url from generated_images where user_id = $1 limit 1',
      [profileId],
    ))!;
  /** The file name of the private copy from which media are drawn. */
  const copyOf = async (url: string) => {
    // The image is fetched from the cloud under test by its path and query. The name is derived
    // from its bytes, so the same picture has the same name whatever address led to it.
    const { pathname, search } = new URL(url);
    const bytes = await (await cloud.request(pathname + search)).arrayBuffer();
    return `reference-${createHash('sha256').update(Buffer.from(bytes)).digest('hex')}`;
  };

  it('end the clips of shots that have a last frame, and no others', async () => {
    const me = await cloud.world.createAccount();
    const { draft, ids, generate, finishJobs } = await mvProjectWithStoryboards(cloud.world, me);
    const image = await vaultImageOf(me);
    const [shot] = draft.storyboards;
    // Gives the shot a last frame from the vault. Both clips below are made from this one shot, so
    // the mode is what decides whether the frame is used.
    await send(me, 'POST', `${VIDEO_API}/storyboards/assets`, {
      ...ids,
      storyboard_id: shot!.id,
      target: 'last_frame',
      action: 'set',
      source_type: 'generated',
      source_id: image.id,
    });
    const clip = { storyboard_id: shot!.id, model: 'viduq3-pro', resolution: '720p', duration_seconds: 15 };
    // The order matters: the jobs are read back by due_at below, and the first is taken as the
    // clip with a last frame.
    const modes = ['first_last_frame', 'first_frame'];
    await generate(`${VIDEO_API}/generate`, {
      clips: modes.map((mode) => ({
        ...clip,
        mode,
        storyboard_version: { generation_mode: mode },
        storyboard_version_id: mode,
      })),
    });
    await finishJobs();
    const rendered = await cloud.db.query<{ url: string }>(
      "select result ->> 'output_url' as url from jobs where user_id = $1 and kind = 'mv-clip' order by due_at",
      [me.profileId],
    );
    const [framed, plain] = rendered.map(({ url }) => cutsOfClip(url, 15));
    // The clip that has just a first frame consists of a single cut. The other has a second one,
    // whose picture is the copy of the vault image.
    expect(plain).toHaveLength(1);
    expect(framed![1]![0]).toContain(await copyOf(image.image_url));
  });

  it('show the leads and places that were picked there, also in a shot without reference images', async () => {
    const me = await cloud.world.createAccount();
    const production = await mvProjectWithConfirmedScenes(cloud.world, me);
    const image = await vaultImageOf(me);
    // A lead that was picked from the vault instead of generated. The draft below stores it with a
    // vault reference as its image URL.
    const lead = { id: 'pick', prompt: 'x', source_type: 'generated', source_image_id: image.id };
    const image_url = `vault:generated:${image.id}`;
    // Replaces the generated leads with the picked one in a single save. The earlier generation is
    // listed as discarded and its input cleared along with the images that came from it.
    await production.saveDraft({
      discardedGenerations: [production.draft.characterGenerationInput!.clientRequestId],
      characterGenerationInput: null,
      characterImages: [{ ...lead, image_url }],
      selectedCharacters: ['pick'],
      scenePlan: production.draft.scenePlan,
    });
    // Each scene gets the same image as the lead, so a single copy can be looked for in both roles
    // below.
    for (const { state_id } of sceneStatesOf(production.draft.scenePlan))
      await production.call('POST', `${production.branchPath}/scene-assets/confirm`, {
        state_id,
        vault_item_id: image.id,
      });
    await production.generate('/api/mv-video/storyboards/generate', { character_images: [lead] });
    const frameOf = async () => {
      await production.finishJobs();
      await production.finishJobs();
      // Reads the stored draft from the database, where the image URL still has the parameters
      // that are checked below.
      return (await readDraft(cloud.db, { projectId: production.projectId, branchId: production.branchId }))
        .storyboards[0]!;
    };
    const shot = await frameOf();
    const { generatedScripts, selectedScript } = production.draft;
    const script = generatedScripts.find(({ id }) => id === selectedScript)!;
    // The picked lead carries the prompt "x", yet the shot describes the protagonist as the script
    // does.
    expect(shot.characters).toBe(script.protagonist_1_description);
    // With the references removed, the redrawn frame must get lead and place from the project
    // itself.
    const storyboard = { ...shot, reference_image_urls: [], reference_image_assets: [] };
    await production.generate('/api/mv-video/storyboards/adjust', { storyboard, regenerate_image: true });
    // The original frame and the one redrawn without references must meet the same conditions.
    for (const frame of [shot, await frameOf()]) {
      // The parameters of the image URL are its source pictures by role. Comparing the names as a
      // list also fixes their order and rules out further ones.
      const pictures = [...new URL(frame.image_url!).searchParams];
      expect(pictures.map(([part]) => part)).toEqual(['lead', 'place']);
      for (const [, url] of pictures) expect(url).toContain(await copyOf(image.image_url));
    }
  });
});

describe('clips', () => {
  it('are charged once and as a whole, refunded on failure, and retried under their id', async () => {
    const me = await cloud.world.createAccount();
    const { ids, clips, finishJobs } = await mvProjectWithClips(cloud.world, me);
    const latest = async () =>
      (await send(me, 'GET', `${VIDEO_API}/tasks?${new URLSearchParams(ids)}`)).tasks[0];
    // Sends clips under a given request id, by default as the owner. The id is a parameter because
    // the test depends on repeating it and on changing it.
    const request = (client_request_id: string, list: object[], as = me) =>
      send(as, 'POST', `${VIDEO_API}/generate`, { ...ids, clips: list, client_request_id });
    // Fifteen seconds at these settings cost 53 points, as the balance shows below. The action
    // "#fail" makes the rendering fail, but not the order.
    const clip = {
      ...clips[0],
      model: 'viduq3-pro',
      resolution: '720p',
      duration_seconds: 15,
      storyboard_version: { action: '#fail' },
      storyboard_version_action: 'replace',
    };
    const vault = await send(me, 'GET', '/api/mv-video-generation/vault?category=mv_materials');
    // Each of the project's clips appears in the vault with a video of its own.
    expect(new Set(vault.items.map((item: Reply) => item.metadata.video_url)).size).toBe(clips.length);

    const before = await balanceOf(me);
    // At 53 points each, 24 clips would need 1272 points. The order is refused as a whole instead
    // of being filled as far as the points reach.
    expect((await request('dear', Array(24).fill(clip))).detail.code).toBe('MEMBERSHIP_POINTS_INSUFFICIENT');
    // One clip that its model can't make causes the whole order to be refused, the valid clip
    // beside it included.
    expect((await request('unfit', [clip, { ...clip, model: 'kling-o1' }])).httpStatus).toBe(422);
    // Another account gets a 404 for this project, whatever clips it asks for.
    expect((await request('foreign', [clip], await cloud.world.createAccount())).httpStatus).toBe(404);
    const { id } = (await request('once', [clip])).tasks[0];
    // The same request id returns the same task and starts no second one.
    expect((await request('once', [clip])).tasks).toMatchObject([{ id }]);
    // A repeat after a lost answer: the same clips, running or finished, under a new request id.
    expect((await request('again', [clip, clips[1]!])).tasks).toMatchObject([
      { id },
      { status: 'succeeded' },
    ]);
    // Of all these orders one was charged, the first under "once". The refused ones and the
    // repeats have left the balance alone.
    expect(await balanceOf(me)).toBe(before - 53);

    await finishJobs();
    // The task fails under its own id, and the refund brings the balance back to where it was
    // before the order.
    expect(await latest()).toMatchObject({ id, status: 'failed' });
    expect(await balanceOf(me)).toBe(before);
    // The retry names just the task. It renders the clip again under the same id, this time with
    // success, and the file name ends with the 15 seconds that were ordered.
    await send(me, 'POST', `${VIDEO_API}/tasks/${id}/retry`);
    await finishJobs();
    expect(await latest()).toMatchObject({
      id,
      status: 'succeeded',
      output_url: expect.stringMatching(/15\.webm\b/),
    });
  });

  it('keep their place on the timeline when another version is selected; a deleted selection falls back', async () => {
    const me = await cloud.world.createAccount();
    const { ids, clips, generate, finishJobs, saveDraft, read } = await mvProjectWithClips(cloud.world, me);
    const shotId = clips[0]!.storyboard_id;
    const shotPath = `${VIDEO_API}/storyboards/${shotId}`;
    // Version ids contain colons, such as "v:2", so they are encoded before they become part of
    // the path.
    const remove = (id: string) =>
      send(me, 'DELETE', `${shotPath}/versions/${encodeURIComponent(id)}?${new URLSearchParams(ids)}`);
    // Clip "a" belongs to the shot whose version will change, and its trim from 1 to 6 differs
    // from the defaults of a new clip. Clip "b" and the fade show whether the neighbours are left
    // in peace.
    await saveDraft({
      videoGeneration: {
        timeline: [
          storedClip('a', 0, 5, { storyboard_id: shotId, trim_in: 1, trim_out: 6 }),
          storedClip('b', 5, 5),
        ],
        transitions: [fade('a', 'b')],
      },
    });
    // Renders a second version of the same shot, which can then be selected in place of the first.
    await generate(`${VIDEO_API}/generate`, {
      clips: [{ ...clips[0], storyboard_version_id: 'v:2', storyboard_version_number: 2 }],
    });
    await finishJobs();
    const { tasks } = await send(me, 'GET', `${VIDEO_API}/tasks?${new URLSearchParams(ids)}`);

    // Selecting the version puts its task into clip "a", while start and trim stay as they were.
    // `reset: false` goes with that, and the fade from "a" remains.
    expect(
      await send(me, 'PUT', `${shotPath}/selected-version`, { ...ids, version_id: 'v:2' }),
    ).toMatchObject({
      reset: false,
      storyboard_sequence: 1,
      timeline: [{ clip_id: 'a', task_id: tasks[0].id, start: 0, trim_in: 1, trim_out: 6 }, { clip_id: 'b' }],
      transitions: [{ from_clip_id: 'a' }],
      selected_version_ids: { [shotId]: 'v:2' },
    });

    // Neither the workspace, which has an older timeline, nor another editor may overwrite it.
    await saveDraft({ videoGeneration: { timeline: [] } });
    // The editor names the draft that it means to replace. The one named here isn't the current
    // one, so the answer is 409.
    const montage = { timeline: [], transitions: [], subtitles: [], replaced_draft_at: 'an older one' };
    expect((await send(me, 'PATCH', `${VIDEO_API}/timeline`, { ...ids, ...montage })).httpStatus).toBe(409);
    // Both clips are still there after the two attempts.
    expect((await read()).draft.videoGeneration?.timeline).toHaveLength(2);

    // Deleting the selected version selects version 1 again. That one is then the last of the
    // shot, and its deletion is refused with 409.
    expect((await remove('v:2')).selected_version_ids).toEqual({ [shotId]: `${shotId}:version:1` });
    expect((await remove(`${shotId}:version:1`)).httpStatus).toBe(409);
  });
});
