/*
 * Checks how edits to an MV script carry over to what was made from it: the segment plan, the
 * scenes with their images, and the storyboards. The tests work through the API on one shared
 * cloud, with a new account for each, and read the draft again after a change to compare it with
 * the state at the start. The first three edit the script and look at what follows it and what
 * stays. The last two send orders from a page with outdated knowledge and expect a refusal that
 * leaves the points as they were.
 */
import { mvProjectWithConfirmedScenes } from '@testing/mvProduction';
import { mvProjectWithStoryboards } from '@testing/mvStoryboards';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { sceneStatesOf } from '../../../src/services/mv/model/plans/scenePlan';
import type { TestAccount } from '../../controls/client';
import { type CloudFixture, openCloud } from '../../fixture';

let cloud: CloudFixture;
let me: TestAccount;

beforeAll(async () => {
  cloud = await openCloud();
  await cloud.world.shortenTokens(86_400);
});
beforeEach(async () => {
  me = await cloud.world.createAccount();
});
afterAll(() => cloud.close());

/** A project with confirmed scenes; `change` edits its open script as the page does. */
async function openScript() {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
  // Lays the changes over the script as it is now, so that consecutive calls add up. The names of
  // the changed fields go along with the whole script, and the draft returned is read afterwards.
  async function change(changes: object) {
    const script = { ...(await mv.read()).draft.generatedScripts[0], ...changes };
    const changed_fields = Object.keys(changes);
    await mv.generate('/api/mv-video/scripts/adjust', { script, changed_fields, regenerate_image: false });
    return (await mv.read()).draft;
  }
  // The draft among these properties is the one from the start, which the tests use as their
  // "before"; newer states come from change or read.
  return { ...mv, change };
}

it('keeps rewritten texts and moved boundaries of segments through every change of the script', async () => {
  const mv = await openScript();
  const plan = mv.draft.beatSegmentPlan!;
  // The segments are copied one by one, so that the edits below leave plan.segments untouched for
  // the last comparison.
  const segments = plan.segments.map((segment) => ({ ...segment }));
  const [first, second, third] = segments;
  // The end of the first segment and the start of the second move by the same 500 ms, so the
  // boundary shifts without a gap or an overlap.
  first!.end_ms += 500;
  second!.start_ms += 500;
  third!.visual_description = '改写';
  const edited = { expected_revision: plan.revision, plan: { ...plan, segments }, confirm: true };
  await mv.call('PUT', `${mv.branchPath}/beat-segment-plan`, edited);
  // The second round starts from a plan that has already been carried over once, which a single
  // change wouldn't show.
  for (const title of ['新标题', '又一个']) {
    const { beatSegmentPlan, initialBeatSegmentPlan } = await mv.change({ title });
    expect(beatSegmentPlan!.segments).toEqual(segments);
    // The plan was saved as confirmed, and a changed script puts it back to draft although its
    // segments are the same.
    expect(beatSegmentPlan!.status).toBe('draft');
    // The initial plan still has the segments from before the edits.
    expect(initialBeatSegmentPlan!.segments).toEqual(plan.segments);
  }
});

it('tells a changed body and changed scenes in the summary, the segments and the storyboards', async () => {
  const mv = await openScript();
  const [former] = mv.draft.generatedScripts;
  // A new title alone must touch neither the summary nor the segments.
  const renamed = await mv.change({ title: '新标题' });
  expect(renamed.generatedScripts[0]).toMatchObject({ summary: former!.summary, segments: former!.segments });

  // The paragraphs of the body are separated by blank lines. The second is skipped here and
  // replaced by the events below, while the first and third stay.
  const [opening, , treatment] = former!.body.split('\n\n');
  const events = ['狗跑进雪地。', '它追着风。', '它叼回一只手套。', '雪停了。', '它睡着了。'];
  const body = [opening, events.join(''), treatment].join('\n\n');
  const [first, ...others] = former!.scenes;
  const scenes = [{ ...first!, title: '雪地', description: '一望无际的白' }, ...others];
  const draft = await mv.change({ body, scenes });
  const [script] = draft.generatedScripts;
  // The summary consists of the first and the last of the five events.
  expect(script!.summary).toBe('狗跑进雪地。它睡着了。');
  // Joined together, the goals of the segments give the events again, so none is lost, repeated or
  // moved.
  expect(script!.segments.map(({ narrative_goal }) => narrative_goal).join('')).toBe(events.join(''));
  expect(draft.beatSegmentPlan!.segments[0]!.visual_description).toMatch(/^雪地，远景缓缓推近。狗跑进雪地。/);
  // Leaves out the two texts that follow the body and the scenes. The remaining fields of each
  // segment must equal the former ones.
  const planned = ({ visual_description, narrative_goal, ...plan }: object & Record<string, unknown>) => plan;
  expect(script!.segments.map(planned)).toEqual(former!.segments.map(planned));

  const plan = draft.beatSegmentPlan!;
  // The changed script has left the plan unconfirmed, so plan and scenes are confirmed again
  // before storyboards are ordered.
  await mv.call('PUT', `${mv.branchPath}/beat-segment-plan`, {
    expected_revision: plan.revision,
    plan,
    confirm: true,
  });
  await mv.confirmScenes(mv.branchPath);
  const character_images = draft.selectedCharacters.map((id) => ({ id }));
  await mv.generate('/api/mv-video/storyboards/generate', { character_images });
  const [shot] = (await mv.read()).draft.storyboards;
  // The new description of the first scene and the first new event both reach the first shot.
  expect(shot).toMatchObject({ scene: '一望无际的白', final_text: expect.stringContaining('狗跑进雪地。') });
});

it('draws only the scenes anew whose text has changed since they were drawn or picked', async () => {
  const mv = await openScript();
  const { items } = await cloud.world.callAs<{ items: { id: string }[] }>(me, 'GET', '/api/role/image/list');
  const states = async () => sceneStatesOf((await mv.read()).draft.scenePlan);
  // The ids are read once, before the script changes, and still name the same scenes afterwards.
  const ids = (await states()).map(({ state_id }) => state_id);
  // The third scene gets an image picked from the vault, so that a picked image is tested next to
  // a drawn one.
  await mv.call('POST', `${mv.branchPath}/scene-assets/confirm`, {
    state_id: ids[2],
    vault_item_id: items[0]!.id,
  });

  const [first, second, third] = mv.draft.generatedScripts[0]!.scenes;
  // Two descriptions change and the third scene stays as it is. Only the first of the two is drawn
  // again below, which leaves the second with a text newer than its image.
  const scenes = [{ ...first!, description: '雪地' }, { ...second!, description: '沙滩' }, third!];
  await mv.change({ scenes });
  // The new descriptions show at once, before anything is drawn.
  expect((await states()).map(({ description }) => description)).toEqual([
    '雪地',
    '沙滩',
    third!.description,
  ]);
  await mv.generate(`${mv.branchPath}/scene-assets/generate`, { state_id: ids[0] });
  const [drawn, , picked] = await states();
  expect(drawn!.image_prompt).toContain('雪地');
  expect(drawn!.media_url).toMatch(/\bsnow\b/);

  // This later change concerns no scene, so it mustn't make the new image of the first one
  // outdated.
  await mv.change({ title: '新标题' });
  const { beatSegmentPlan: plan } = (await mv.read()).draft;
  const confirmed = { expected_revision: plan!.revision, plan, confirm: true };
  await mv.call('PUT', `${mv.branchPath}/beat-segment-plan`, confirmed);
  await mv.generate(`${mv.branchPath}/scene-plan/generate`);
  const [kept, changed, alsoKept] = await states();
  // The first scene was drawn after its text had changed and the third was picked, so both keep
  // their images and stay confirmed. The second one is merely matched and has lost its image.
  const shown = { confirmation_status: 'confirmed', media_url: expect.any(String) };
  expect([kept, alsoKept]).toMatchObject([
    { ...shown, media_url: drawn!.media_url },
    { ...shown, media_url: picked!.media_url },
  ]);
  expect(changed).toMatchObject({ confirmation_status: 'matched', description: '沙滩' });
  expect(changed!.media_url).toBeUndefined();
});

it('replaces no image from which storyboards were made that the page has not seen, and charges nothing', async () => {
  const mv = await mvProjectWithStoryboards(cloud.world, me);
  const points = async () => (await cloud.world.membershipOf(me)).points_balance;
  const images = async () => {
    // Characters and scene states are compared as a whole, so a change to any of their fields
    // would show.
    const { characterImages, scenePlan } = (await mv.read()).draft;
    return [characterImages, sceneStatesOf(scenePlan)];
  };
  const { state_id } = sceneStatesOf(mv.draft.scenePlan)[0]!;
  const { items } = await cloud.world.callAs<{ items: { id: string }[] }>(me, 'GET', '/api/role/image/list');
  // Three ways to replace an image that storyboards already use: redraw a character, draw a scene,
  // and pick a scene from the vault.
  const orders = [
    ['/api/mv-video/characters/regenerate-image', { image: mv.draft.characterImages[0], prompt: 'Taller' }],
    [`${mv.branchPath}/scene-assets/generate`, { state_id }],
    [`${mv.branchPath}/scene-assets/confirm`, { state_id, vault_item_id: items[0]!.id }],
  ] as const;
  const before = [await points(), await images()];
  // An empty list says that the page knows of no storyboards, although some exist. Each order must
  // fail, and the comparison below covers all three at once.
  for (const [path, order] of orders)
    await expect(mv.generate(path, { ...order, known_generations: [] })).rejects.toThrow('RESULTS_CHANGED');
  expect([await points(), await images()]).toEqual(before);

  // With the request id of the storyboards in the list, the page shows that it knows them, and the
  // same orders go through.
  const known_generations = [mv.draft.storyboardGenerationInput!.clientRequestId];
  for (const [path, order] of orders.slice(0, 2)) {
    const client_request_id = `known ${path}`;
    const reply = await mv.generate(path, { ...order, client_request_id, known_generations });
    // Its answer was lost, and other storyboards have been made since.
    const repeated = await mv.generate(path, { ...order, client_request_id, known_generations: [] });
    // One route answers with an image and the other with a scene plan. The repeat must return the
    // first result, although its empty list would be refused in a new order.
    expect(repeated.image ?? repeated.scene_plan).toEqual(reply.image ?? reply.scene_plan);
  }
});

it('redraws no image in whose place the page still shows an older one, and charges nothing', async () => {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
  const { state_id, asset_version_id } = sceneStatesOf(mv.draft.scenePlan)[0]!;
  // Each order names the image that the page shows: the character image itself, or the version id
  // of the scene's image.
  const orders = [
    ['/api/mv-video/characters/regenerate-image', { image: mv.draft.characterImages[0], prompt: 'Taller' }],
    [`${mv.branchPath}/scene-assets/generate`, { state_id, asset_version_id }],
  ] as const;
  for (const [path, order] of orders) {
    // The first order succeeds and replaces the image, so the same order sent again refers to one
    // that is no longer there.
    await mv.generate(path, order);
    // Read after the first order, so the comparison covers the refused one alone.
    const { points_balance } = await cloud.world.membershipOf(me);
    await expect(mv.generate(path, order)).rejects.toThrow('RESULTS_CHANGED');
    expect(await cloud.world.membershipOf(me)).toMatchObject({ points_balance });
  }
});
