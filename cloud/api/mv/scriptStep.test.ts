import { mvProjectWithConfirmedScenes, startMvProduction } from '@testing/mvProduction';
import { storedCharacter } from '@testing/mvRecords';
import { mvProjectWithStoryboards } from '@testing/mvStoryboards';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { sceneStatesOf } from '../../../src/services/mv/model/plans/scenePlan';
import type { TestAccount } from '../../controls/client';
import { type CloudFixture, openCloud } from '../../fixture';
import { membershipOf } from '../../records/points';
import { imageQueuePoints, unitPoints } from '../../records/prices';

const SCRIPTS = '/api/mv-video/scripts';
const REDRAW = '/api/mv-video/characters/regenerate-image';

let cloud: CloudFixture;
let me: TestAccount;
let startBalance: number;

const balance = async () => (await membershipOf(cloud.db, me.profileId, Date.now())).points_balance;
const spent = async () => startBalance - (await balance());

beforeAll(async () => {
  cloud = await openCloud();
  await cloud.world.shortenTokens(86_400);
});
beforeEach(async () => {
  me = await cloud.world.createAccount();
  startBalance = await balance();
});
afterAll(() => cloud.close());

it('brings a project to confirmed scenes for the price of its scripts, in the language asked for', async () => {
  const options = { language: 'en', draft: { protagonistCount: 2 } };
  const { project, draft } = await mvProjectWithConfirmedScenes(cloud.world, me, options);
  expect(new Set(draft.generatedScripts.map(({ title }) => title)).size).toBe(3);
  expect(draft.generatedScripts.map(({ image_status }) => image_status)).toEqual(Array(3).fill('ready'));
  expect(draft.generatedScripts[0]!.body).toContain('Written for “雨夜末班车”');
  expect(project.branches.map(({ characterCount }) => characterCount)).toEqual([6, 0, 0]);
  expect(draft.branchProductionPlan!.units.at(-1)!.end_ms).toBe(36_000);
  expect(draft.beatSegmentPlan!.segments[1]).toMatchObject({
    character_state: expect.stringMatching(/\w/),
    continuity_in: expect.stringMatching(/^From: \w/),
    continuity_out: expect.stringMatching(/^To: \w/),
  });
  expect(draft.scenePlan!.status).toBe('confirmed');
  expect(await spent()).toBe(unitPoints['mv.script.generate']);
});

it('names the lyrics in the segments, also those that were recognized after the song’s analysis', async () => {
  const mv = await startMvProduction(cloud.world, me, { draft: { songLyrics: '' } });
  await mv.saveDraft({ songLyrics: '[00:03.00]雨把站牌洗得发亮' });
  const { draft } = await mv.generateScripts();
  expect(draft.musicDirectionPlan!.units[0]!.lyric_function).toContain('雨把站牌洗得发亮');
});

it('charges a repeated request once and a second set its own price, and drops the old branches', async () => {
  const mv = await startMvProduction(cloud.world, me);
  const once = () => mv.generate(`${SCRIPTS}/generate`, { client_request_id: 'same' });
  await Promise.all([once(), once()]);
  const branchPath = await mv.prepareBranch();
  await mv.generateScripts();
  expect(await spent()).toBe(unitPoints['mv.script.generate'] + unitPoints['mv.script.regenerate']);
  await expect(mv.call('GET', branchPath)).rejects.toThrow('404');

  // A failed set leaves no scripts, so the next one has the price that the first step shows.
  await expect(mv.generate(`${SCRIPTS}/generate`, { creative_brief: '#fail' })).rejects.toThrow('JOB_FAILED');
  await mv.generateScripts();
  expect(await spent()).toBe(2 * unitPoints['mv.script.generate'] + unitPoints['mv.script.regenerate']);
});

it('draws the stills of each script in the style that was chosen for it', async () => {
  const mv = await startMvProduction(cloud.world, me);
  const user_selected_style_ids = ['vsm_bamboo_ink_wuxia', 'vsm_neon_temporal_dislocation'];
  await mv.generate(`${SCRIPTS}/generate`, { user_selected_style_ids });
  await cloud.world.advanceClock(60_000);
  const { generatedScripts } = (await mv.read()).draft;
  expect(generatedScripts.map(({ visualStylePlan }) => visualStylePlan?.mode.id)).toEqual([
    ...user_selected_style_ids,
    undefined,
  ]);
  expect(generatedScripts[0]!.image_url).toContain('/ink-');
  expect(generatedScripts[1]!.image_url).toContain('/neon-film-');
});

it('refunds failed scripts and reports them in the draft', async () => {
  const mv = await startMvProduction(cloud.world, me, { draft: { creativeBrief: '#fail' } });
  await expect(mv.generateScripts()).rejects.toThrow('JOB_FAILED');
  const { project, draft } = await mv.read();
  expect([project.currentStep, project.branches, draft.scriptGenerationInput?.status]).toEqual([
    1,
    [],
    'failed',
  ]);
  expect(await spent()).toBe(0);
});

it('keeps the step of the open script when a device that works on another one saves', async () => {
  const mv = await startMvProduction(cloud.world, me);
  const { project } = await mv.generateScripts();
  const [first, second] = project.branches;
  await mv.call('POST', `${mv.projectPath}/branches/${second!.id}/activate`);
  const { draft } = await mv.read();
  await mv.call('PATCH', mv.projectPath, {
    current_step: 3,
    script_id: first!.scriptId,
    metadata: { workflowDraft: { ...draft, selectedScript: first!.scriptId } },
    replaced_draft_at: draft.updatedAt,
  });
  expect((await mv.read()).project).toMatchObject({
    currentStep: 2,
    scriptId: second!.scriptId,
    branches: [{ currentStep: 3 }, { currentStep: 2 }, { currentStep: 2 }],
  });
});

it('charges each redrawn image by its model, and refunds a failed one', async () => {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me, { draft: { creativeBrief: '#fail-image' } });
  const image_model = 'VESARO-banana-2';
  const [script, { id }] = [mv.draft.generatedScripts[0]!, mv.draft.characterImages[0]!];
  const image = { id };
  expect(script.image_status).toBe('failed');
  await mv.generate(`${SCRIPTS}/retry-image`, { script, image_model });
  await mv.generate(REDRAW, { image, prompt: 'Taller', image_model });
  await expect(mv.generate(REDRAW, { image, prompt: '#fail', image_model })).rejects.toThrow('JOB_FAILED');
  const { state_id } = sceneStatesOf(mv.draft.scenePlan)[0]!;
  await mv.generate(`${mv.branchPath}/scene-assets/generate`, { state_id, image_model });

  const { draft } = await mv.read();
  expect(draft.generatedScripts[0]!.image_status).toBe('ready');
  // The former image is kept, and shows the failure.
  expect(draft.characterImages[0]).toMatchObject({
    prompt: 'Taller',
    image_status: 'ready',
    image_error: '主角形象生成失败',
  });
  // The script's failed still was included in the price of the scripts.
  expect(await spent()).toBe(unitPoints['mv.script.generate'] + 2 * imageQueuePoints[image_model]);
});

it('restarts the plan of an adjusted script, which no outdated save or confirmation undoes', async () => {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
  const script = { ...mv.draft.generatedScripts[0], title: '新标题' };
  const reply = await mv.generate(`${SCRIPTS}/adjust`, { script, regenerate_image: false });
  expect(reply).toMatchObject({ selected_target: true, script: { title: '新标题' } });

  const plan = mv.draft.beatSegmentPlan!;
  await expect(mv.saveDraft({}, mv.draft)).rejects.toThrow('DRAFT_CHANGED');
  const stale = { expected_revision: plan.revision, plan, confirm: true };
  await expect(mv.call('PUT', `${mv.branchPath}/beat-segment-plan`, stale)).rejects.toThrow('409');
  expect((await mv.read()).draft).toMatchObject({
    beatSegmentPlan: { status: 'draft', revision: plan.revision + 1 },
    characterAssetsNeedReview: true,
    sceneAssetsNeedReview: true,
  });
});

it('describes the leads as the changed script does, but keeps typed prompts, until one is redrawn', async () => {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
  const [first, ...others] = mv.draft.characterImages;
  await mv.saveDraft({ characterImages: [{ ...first, prompt: 'Typed' }, ...others] });
  const script = { ...mv.draft.generatedScripts[0], protagonist_1_description: '红发的鼓手' };
  await mv.generate(`${SCRIPTS}/adjust`, { script, regenerate_image: false });
  const { characterImages, characterAssetsNeedReview } = (await mv.read()).draft;
  expect([characterImages[0]!.prompt, characterAssetsNeedReview]).toEqual(['Typed', true]);
  expect(characterImages[1]!.prompt).toMatch(/^红发的鼓手\n./);
  await mv.generate(REDRAW, { image: characterImages[1], prompt: characterImages[1]!.prompt });
  expect((await mv.read()).draft.characterAssetsNeedReview).toBe(false);
});

it('keeps the work of a script whose text is changed on a page where another one is open', async () => {
  const mv = await mvProjectWithStoryboards(cloud.world, me);
  const { storyboards, beatSegmentPlan } = mv.draft;
  const script = { ...mv.draft.generatedScripts[0], title: '新标题' };
  const branch_id = mv.project.branches[1]!.id;
  await mv.generate(`${SCRIPTS}/adjust`, { script, branch_id, regenerate_image: false });
  const { draft } = await mv.read();
  expect(draft.generatedScripts[0]!.title).toBe('新标题');
  expect(draft).toMatchObject({ storyboards, beatSegmentPlan });
});

it('changes a script only on a page that knows its storyboards', async () => {
  const mv = await mvProjectWithStoryboards(cloud.world, me);
  const script = { ...mv.draft.generatedScripts[0], title: '新标题' };
  const adjust = (known_generations: string[]) =>
    mv.generate(`${SCRIPTS}/adjust`, { script, regenerate_image: false, known_generations });
  await expect(adjust([])).rejects.toThrow('RESULTS_CHANGED');
  expect((await mv.read()).draft.storyboards).toEqual(mv.draft.storyboards);
  await adjust([mv.draft.storyboardGenerationInput!.clientRequestId]);
  expect((await mv.read()).draft.storyboards).toEqual([]);
});

describe('a page that has not seen another device’s results', () => {
  it('neither replaces nor empties them, unless the user discards them', async () => {
    const mv = await startMvProduction(cloud.world, me);
    const beforeScripts = (await mv.read()).draft;
    await mv.generateScripts();
    const branchPath = await mv.prepareBranch();
    const { draft: beforeScenes } = await mv.read();
    await mv.confirmScenes(branchPath);
    const character_images = beforeScenes.selectedCharacters.map((id) => ({ id }));
    await mv.generate('/api/mv-video/storyboards/generate', { character_images });
    const latest = await mv.finishJobs();

    const fromFirstStep = {
      current_step: 1,
      script_id: null,
      ratio: '9:16',
      metadata: { workflowDraft: { ...beforeScripts, creativeBrief: '在路上写的' } },
    };
    // Only a page that has seen no draft at all names none.
    for (const replaced_draft_at of [beforeScripts.updatedAt, undefined])
      await expect(mv.call('PATCH', mv.projectPath, { ...fromFirstStep, replaced_draft_at })).rejects.toThrow(
        'DRAFT_CHANGED',
      );
    await expect(mv.saveDraft({}, beforeScenes)).rejects.toThrow('DRAFT_CHANGED');
    expect(await mv.read()).toEqual(latest);

    const { storyboardGenerationInput, scriptGenerationInput } = latest.draft;
    const discard = (input: typeof scriptGenerationInput) => ({
      discardedGenerations: [input!.clientRequestId],
    });
    await mv.saveDraft({
      ...discard(storyboardGenerationInput),
      storyboards: [],
      storyboardGenerationInput: null,
    });
    // Another page, which lists only what was discarded there.
    await mv.saveDraft({ discardedGenerations: [] });
    // Its answer was lost, so the page that has ordered them repeats that.
    const order = { character_images, client_request_id: storyboardGenerationInput!.clientRequestId };
    await expect(mv.generate('/api/mv-video/storyboards/generate', order)).rejects.toThrow('RESULTS_CHANGED');
    expect((await mv.read()).draft).toMatchObject({ storyboards: [], scenePlan: latest.draft.scenePlan });
    await mv.saveDraft({
      ...discard(scriptGenerationInput),
      generatedScripts: [],
      scriptGenerationInput: null,
    });
    expect((await mv.read()).project.branches).toEqual([]);
  });

  it('can’t bring back leads that another device has replaced with one from the vault', async () => {
    const mv = await startMvProduction(cloud.world, me);
    await mv.generateScripts();
    await mv.prepareBranch();
    const { clientRequestId } = (await mv.read()).draft.characterGenerationInput!;
    await mv.saveDraft({
      characterImages: [storedCharacter('picked', 1)],
      characterGenerationInput: null,
      discardedGenerations: [clientRequestId],
    });
    const repeat = { character_description: '高个子', client_request_id: clientRequestId };
    await expect(mv.generate('/api/mv-video/characters/generate', repeat)).rejects.toThrow('RESULTS_CHANGED');
    expect((await mv.read()).draft.characterImages).toMatchObject([{ id: 'picked' }]);
  });

  it('can’t order others in their place', async () => {
    const mv = await mvProjectWithStoryboards(cloud.world, me);
    const before = await balance();
    const character_images = mv.draft.selectedCharacters.map((id) => ({ id }));
    const order = (path: string, known_generations: string[], client_request_id = 'new') =>
      mv.generate(path, { character_images, known_generations, client_request_id });
    const leads = '/api/mv-video/characters/generate';
    const known = { character_description: '高个子', known_generations: ['older'] };
    await expect(mv.generate(leads, known)).rejects.toThrow('RESULTS_CHANGED');
    const scripts = mv.draft.scriptGenerationInput!.clientRequestId;
    const storyboards = mv.draft.storyboardGenerationInput!.clientRequestId;
    const cast = mv.draft.characterGenerationInput!.clientRequestId;
    const { generationIds } = mv.project.branches[0]!;
    const [designOrder, scriptOrder] = ['/api/mv-video/storyboards/generate', `${SCRIPTS}/generate`];
    for (const [path, known] of [
      [designOrder, 'older'],
      // The page shows other leads.
      [designOrder, storyboards],
      [scriptOrder, 'older'],
      // The page has seen neither the leads nor the storyboards of its scripts.
      [scriptOrder, scripts],
    ] as const)
      await expect(order(path, [known])).rejects.toThrow('RESULTS_CHANGED');
    const replaced = { character_images: [{ id: 'replaced' }], known_generations: [storyboards, cast] };
    await expect(mv.generate(designOrder, replaced)).rejects.toThrow('RESULTS_CHANGED');
    expect(await balance()).toBe(before);
    for (const [path, known] of [
      [designOrder, [storyboards, cast]],
      [scriptOrder, [scripts, ...generationIds, `again ${designOrder}`]],
    ] as const) {
      await order(path, [...known], `again ${path}`);
      // The answer was lost.
      await order(path, [...known], `again ${path}`);
    }
  });

  it('changes only the texts of a script and of a shot that the user has edited there', async () => {
    const mv = await mvProjectWithStoryboards(cloud.world, me);
    const { generatedScripts, storyboards } = mv.draft;
    const branch_id = mv.project.branches[1]!.id;
    const [script, storyboard] = [generatedScripts[0]!, storyboards[0]!];
    const save = (path: string, fields: object) =>
      mv.generate(`/api/mv-video/${path}/adjust`, { branch_id, ...fields, regenerate_image: false });
    await save('scripts', { script: { ...script, title: '新标题' }, changed_fields: ['title'] });
    await save('scripts', { script: { ...script, body: '新内容' }, changed_fields: ['body'] });
    expect((await mv.read()).draft.generatedScripts[0]).toMatchObject({ title: '新标题', body: '新内容' });

    const saveShot = (changes: object) =>
      mv.generate('/api/mv-video/storyboards/adjust', {
        storyboard: { ...storyboard, ...changes },
        changed_fields: Object.keys(changes),
        regenerate_image: false,
      });
    await saveShot({ title: '夜色' });
    await saveShot({ scene: '风停了' });
    expect((await mv.read()).draft.storyboards[0]).toMatchObject({ title: '夜色', scene: '风停了' });

    const overOlder = { changed_fields: ['title'], replaced_texts: { title: '别的' } };
    const edits = [
      ['scripts', { script: { ...script, title: '再改' }, ...overOlder }],
      ['storyboards', { storyboard: { ...storyboard, title: '再改' }, branch_id: mv.branchId, ...overOlder }],
    ] as const;
    for (const [path, edit] of edits) {
      await expect(save(path, edit)).rejects.toThrow('TEXTS_CHANGED');
      await save(path, { ...edit, replaced_texts: undefined });
      // The answer was lost.
      await save(path, edit);
    }
  });

  it('can order others in place of a set that has failed', async () => {
    const mv = await startMvProduction(cloud.world, me);
    const order = (path: string, fields: object) => mv.generate(path, { known_generations: [], ...fields });
    await expect(order(`${SCRIPTS}/generate`, { creative_brief: '#fail' })).rejects.toThrow('JOB_FAILED');
    await order(`${SCRIPTS}/generate`, {});
    expect((await mv.read()).draft.scriptGenerationInput?.status).toBe('succeeded');
  });

  it('gets the scenes that exist instead of planning and drawing them again', async () => {
    const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
    const before = await balance();
    const { scenePlan: scene_plan } = mv.draft;
    const { state_id } = sceneStatesOf(scene_plan)[0]!;
    const orders = [
      ['scene-plan/generate', {}],
      ['scene-assets/generate', { state_id, is_first: true }],
    ] as const;
    for (const [path, order] of orders)
      expect(await mv.generate(`${mv.branchPath}/${path}`, order)).toMatchObject({ scene_plan });
    expect(await balance()).toBe(before);
  });
});

it('removes a lead that was picked from the vault as soon as a page saves without it', async () => {
  const mv = await startMvProduction(cloud.world, me);
  await mv.generateScripts();
  await mv.call('POST', `${mv.projectPath}/branches/${(await mv.read()).project.branches[0]!.id}/activate`);
  const picks = [1, 2].map((lead) => storedCharacter(`pick_${lead}`, lead, { source_type: 'generated' }));
  for (const characterImages of [picks, picks.slice(1), []]) {
    await mv.saveDraft({ characterImages });
    expect((await mv.read()).draft.characterImages.map(({ id }) => id)).toEqual(
      characterImages.map(({ id }) => id),
    );
  }
});

it('draws finished characters again only for a changed description', async () => {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
  const character_description = mv.draft.characterImages[0]!.prompt.split('\n')[0]!;
  const order = (changes: object) =>
    mv.generate('/api/mv-video/characters/generate', { character_description, ...changes });
  await expect(order({ client_request_id: 'again' })).rejects.toThrow('主角形象已生成');
  await order({ character_description: '高个子' });
});

it('refuses the save of a page that has not seen the newest paid result', async () => {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
  const { characterImages, scenePlan, generatedScripts } = mv.draft;
  const { state_id } = sceneStatesOf(scenePlan)[0]!;
  const script = { ...generatedScripts[1], title: '新标题' };
  for (const [path, order] of [
    [`${SCRIPTS}/adjust`, { script, regenerate_image: true }],
    [REDRAW, { image: characterImages[0], prompt: 'Taller' }],
    [`${mv.branchPath}/scene-assets/generate`, { state_id }],
  ] as const) {
    const { draft } = await mv.read();
    await mv.generate(path, order);
    await expect(mv.saveDraft({}, draft), path).rejects.toThrow('DRAFT_CHANGED');
  }
});

it('offers earlier scene images for reuse, and accepts only the owner’s vault images and calls', async () => {
  const mv = await mvProjectWithConfirmedScenes(cloud.world, me);
  await mv.saveDraft({ sceneAssetsNeedReview: true });
  await mv.generate(`${mv.branchPath}/scene-plan/generate`);
  const { scenePlan, sceneAssetCandidates } = (await mv.read()).draft;
  const { state_id } = sceneStatesOf(scenePlan)[0]!;
  const confirm = `${mv.branchPath}/scene-assets/confirm`;
  await mv.call('POST', confirm, {
    state_id,
    asset_version_id: sceneAssetCandidates[state_id]![0]!.current_version_id,
  });
  const firstImage = ({ draft }: Pick<typeof mv, 'draft'>) => sceneStatesOf(draft.scenePlan)[0]!.media_url;
  expect(firstImage(await mv.read())).toBe(firstImage(mv));

  const other = await cloud.world.createAccount();
  const { items } = await cloud.world.callAs<{ items: { id: string }[] }>(
    other,
    'GET',
    '/api/role/image/list',
  );
  const pick = { state_id, vault_item_id: items[0]!.id };
  await expect(mv.call('POST', confirm, pick)).rejects.toThrow('404');
  await expect(cloud.world.callAs(other, 'POST', confirm, pick)).rejects.toThrow('404');
});
