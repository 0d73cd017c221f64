import { storedCharacter, storedFullDraft, storedShot } from '@testing/mvRecords';
import {
  BRANCH,
  IMAGE_URL,
  POINTS_REFUSAL,
  setUpScriptStep,
  storedBundle,
  storedScripts,
} from '@testing/mvScriptStep';
import { PROJECTS, pass, storedProject } from '@testing/mvWorkspace';
import { describe, expect, it } from 'vitest';
import { friendlyErrorMessage } from '@/services/membership/errors';
import type { MvScript } from '@/services/mv/model/generation/script';
import { editCharacterPrompt } from '../../characters/characterSelection';
import { hydrateWorkflowFromProject, leaveProject } from '../../store/hydrate';
import { scriptLoading, songPageLocked } from '../../store/selectors';
import { type MvTextKey, mvText } from '../../store/texts';
import type { Changes } from '../../store/workspace';
import { withTones } from '../shownScripts';
import { enterScriptBranch } from './enterScriptBranch';
import { confirmScriptGeneration, generateScripts, withStoryboardsToLose } from './generateScripts';
import { retryScriptImage } from './retryScriptImage';
import {
  adjustScript,
  changeScriptDraft,
  changeScriptTags,
  closeScript,
  openScript,
  startEditingScript,
} from './scriptEditor';

const SCRIPTS = 'POST /api/mv-video/scripts';
const openStep = setUpScriptStep();
const NO_BRANCHES = { branches: [], active_branch_id: null };
const openSongStep = (draft = {}) =>
  openStep({ generatedScripts: [], selectedScript: '', ...draft }, NO_BRANCHES);
/** What the server stores when it accepts an order. */
const acceptedOrder = ({ server }: Awaited<ReturnType<typeof openStep>>) => ({
  scriptGenerationInput: {
    clientRequestId: server.sent(`${SCRIPTS}/generate`)[0]!.json.client_request_id,
    status: 'pending',
  },
});
const pendingSince = (minutes: number) => ({
  scriptGenerationInput: {
    clientRequestId: 'r',
    status: 'pending',
    startedAt: new Date(Date.now() - minutes * 60_000).toISOString(),
  },
});

describe('generating', () => {
  it.each<[Changes, MvTextKey]>([
    [{ song: null, audioAnalysis: null, mvTypeId: '' }, 'err_script_song_required'],
    [{ mvTypeId: '', aspectRatio: '', creativeBrief: '' }, 'err_script_mv_type_required'],
    [{ creativeBrief: ' ' }, 'err_creative_brief_required'],
    [{ singleVisualStyle: true }, 'err_visual_style_mode_conflict'],
    [{ aiCreateVisualStyle: false, singleVisualStyle: true }, 'err_single_visual_style_required'],
    [{ aiCreateVisualStyle: false }, 'err_visual_style_required'],
    [{ musicMode: 'vocal', songLyrics: 'untimed' }, 'err_timestamped_lyrics_required'],
    [{ musicReferencePlan: null }, 'err_music_reference_required'],
  ])('shows the first problem of %o', async (changes, problem) => {
    const { workspace, get } = await openSongStep();
    workspace.set(changes);
    confirmScriptGeneration(workspace);
    expect([get().scriptError, get().scriptConfirmation]).toEqual([mvText(problem), '']);
  });

  it('continues when the connection of the save before it breaks once', async () => {
    const { workspace, server } = await openSongStep();
    server.cut('PATCH', { once: true });
    void generateScripts(workspace);
    await pass();
    expect(server.sent(`${SCRIPTS}/generate`)).toHaveLength(1);
  });

  it('orders nothing from changes of another device that nobody has seen, and reports no failure', async () => {
    const { workspace, server, get } = await openSongStep();
    server.saveElsewhere('p', { protagonistCount: 2 });
    await generateScripts(workspace);
    expect(server.sent(`${SCRIPTS}/generate`)).toHaveLength(0);
    expect(get()).toMatchObject({ protagonistCount: 2, scriptError: '', scriptRequestRunning: false });
  });

  it('replaces the placeholders one by one, and succeeds even if only the answer fails', async () => {
    const page = await openSongStep();
    const { workspace, server, get } = page;
    const answer = server.hold(`${SCRIPTS}/generate`);
    void generateScripts(workspace);
    await pass();
    server.writeDraft('p', { ...acceptedOrder(page), generatedScripts: storedScripts().slice(0, 1) });
    await pass(1800);
    expect(get().generatedScripts.map((script) => script.script_generation_status)).toEqual([
      '',
      'pending',
      'pending',
    ]);

    await answer({}, 504);
    server.writeDraft('p', { generatedScripts: storedScripts() });
    await pass(1800);
    expect([get().scriptError, get().step, scriptLoading(get())]).toEqual(['', 2, false]);
  });

  it('returns to the first step after too few scripts', async () => {
    const page = await openSongStep();
    const { workspace, server, get } = page;
    const answer = server.hold(`${SCRIPTS}/generate`);
    const generating = generateScripts(workspace);
    await pass();
    server.writeDraft('p', acceptedOrder(page));
    await answer({ scripts: storedScripts().slice(1) });
    await generating;
    expect([get().scriptError, get().step, songPageLocked(get())]).toEqual([
      mvText('err_script_incomplete'),
      1,
      false,
    ]);
    expect(server.draftOf('p')).toMatchObject({
      generatedScripts: [],
      scriptGenerationInput: { status: 'failed' },
    });
  });

  it.each([
    ['too few points', POINTS_REFUSAL, friendlyErrorMessage(POINTS_REFUSAL, ''), null],
    ['newer scripts', { detail: { code: 'RESULTS_CHANGED' } }, '', { title: mvText('newer_results_title') }],
  ])('a refusal because of %s deletes nothing', async (_, refusal, scriptError, question) => {
    const work = { generatedScripts: storedScripts(), storyboards: [storedShot('shot_01')] };
    const { workspace, server, get } = await openStep(work);
    const { generatedScripts, storyboards } = get();
    server.answer(`${SCRIPTS}/generate`, refusal, 402);
    await generateScripts(workspace);
    expect(get()).toMatchObject({ scriptError, step: 2, generatedScripts, storyboards });
    expect(get().question).toEqual(question && expect.objectContaining(question));
    await pass(5000);
    for (const { json } of server.sent('PATCH'))
      expect(json).toMatchObject({ metadata: { workflowDraft: { storyboards: [{ id: 'shot_01' }] } } });
    expect(server.draftOf('p').generatedScripts).toHaveLength(3);
  });

  it('names the leads and storyboards of every script as known, so that the server keeps newer ones', async () => {
    const request = (clientRequestId: string) => ({ clientRequestId, status: 'succeeded' });
    const branches = storedScripts().map(({ id }, index) => ({
      id: `b${index + 1}`,
      script_id: id,
      generation_ids: [`of b${index + 1}`],
    }));
    const { workspace, server } = await openStep(
      { scriptGenerationInput: request('scripts'), characterGenerationInput: request('leads') },
      { branches },
    );
    void generateScripts(workspace);
    await pass();
    const [order] = server.sent(`${SCRIPTS}/generate`);
    expect(order!.json.known_generations).toEqual(['scripts', 'leads', 'of b2', 'of b3']);
  });

  it.each([
    ['scenes', { scenePlan: storedFullDraft().scenePlan }],
    ['leads from the vault', { characterImages: [storedCharacter('picked', 1, { image_url: IMAGE_URL })] }],
  ])('asks before it replaces %s that another device has added', async (_, added) => {
    const { workspace, server, get } = await openStep({ beatSegmentPlan: storedBundle().beat_segment_plan });
    workspace.set({ scenePlan: null });
    server.writeDraft('p', added);
    void generateScripts(workspace);
    await pass();
    expect([get().question?.title, server.sent(SCRIPTS)]).toEqual([mvText('newer_results_title'), []]);
    get().question!.proceed();
    await pass();
    expect(server.sent(SCRIPTS)).toHaveLength(1);
  });

  it('names every script whose storyboards it would delete', async () => {
    const branches = [0, 3, 2].map((storyboard_count, index) => ({
      id: `b${index + 1}`,
      script_id: `script_${index + 1}`,
      storyboard_count,
    }));
    const { get } = await openStep({}, { branches });
    const lines = [3, 2].map((count, index) =>
      mvText('recreate_deletes_storyboards', { title: `Title of script_${index + 2}`, count }),
    );
    expect(withStoryboardsToLose('Sure?', get())).toBe(['Sure?', ...lines].join('\n'));
  });

  it('continues to follow a generation whose connection broke', async () => {
    const page = await openSongStep();
    const { workspace, server, get } = page;
    server.cut(`${SCRIPTS}/generate`);
    void generateScripts(workspace);
    await pass(5 * 60_000);
    expect([get().scriptError, get().step, scriptLoading(get())]).toEqual(['', 2, true]);
    server.writeDraft('p', { ...acceptedOrder(page), generatedScripts: storedScripts() });
    await pass(1800);
    expect([get().generatedScripts[2]!.title, scriptLoading(get())]).toEqual(['Title of script_3', false]);
  });

  it('ignores an answer that arrives after another project was opened', async () => {
    const { workspace, server, get, open } = await openSongStep();
    const answer = server.hold(`${SCRIPTS}/generate`);
    void generateScripts(workspace);
    await pass();
    await open('q');
    await answer({ scripts: storedScripts() });
    expect(get().generatedScripts).toEqual([]);
  });

  it('takes the scripts that were finished after a reload', async () => {
    const { server, get } = await openSongStep(pendingSince(1));
    server.writeDraft('p', { generatedScripts: storedScripts() });
    await pass(1800);
    expect(get().generatedScripts).toHaveLength(3);
  });

  it('gives up a stalled generation, but only after a successful read', async () => {
    const { server, get } = await openSongStep(pendingSince(70));
    const reconnect = server.cut(`GET ${PROJECTS}/p`);
    await pass(3000);
    expect(server.sent('PATCH')).toEqual([]);
    reconnect();
    await pass(1800);
    expect([get().scriptError, get().step]).toEqual([mvText('err_script_generation_stalled'), 1]);
    expect(server.projects.get('p')!.current_step).toBe(1);
  });
});

it.each([
  [{ image_url: IMAGE_URL, prompt: 'Rain' }, 200, { image_status: 'ready', image_prompt: 'Rain' }],
  [{}, 200, { image_status: 'failed', image_error_code: '' }],
  [POINTS_REFUSAL, 402, { image_status: 'failed', image_error_code: 'MEMBERSHIP_POINTS_INSUFFICIENT' }],
])('retries a still once for two presses, answered by %o', async (body, status, still) => {
  const { workspace, server, get } = await openStep({
    generatedScripts: storedScripts({ image_url: '', image_status: 'failed' }),
  });
  server.answer(`${SCRIPTS}/retry-image`, body, status);
  const script = withTones(get().generatedScripts)[0]!;
  await Promise.all([retryScriptImage(workspace, script), retryScriptImage(workspace, script)]);
  expect(server.sent(SCRIPTS).map(({ json }) => json.script)).toMatchObject([{ tone: 'rain' }]);
  expect(get()).toMatchObject({ retryingScriptIds: [], generatedScripts: [still, {}, {}] });
});

describe('adjusting', () => {
  it('needs the required texts, and keeps five tags', async () => {
    const { workspace, server, get } = await openStep();
    startEditingScript(workspace, get().generatedScripts[0]!);
    changeScriptTags(workspace, 'a，b/c、d, e , f');
    changeScriptDraft(workspace, { body: ' ' });
    await adjustScript(workspace, false);
    expect(get().scriptEditDraft!.tags).toEqual(['a', 'b', 'c', 'd', 'e']);
    expect([get().adjustmentError, server.sent(SCRIPTS)]).toEqual([mvText('err_script_edit_required'), []]);
  });

  it.each([
    [0, 0, 1],
    [1, 1, 0],
  ])('of script %i leaves %i storyboards and plans %i times', async (index, storyboards, plannings) => {
    const { workspace, server, get } = await openStep({
      storyboards: [storedShot('shot_01', { image_url: IMAGE_URL })],
    });
    server.answer(`${SCRIPTS}/adjust`, { script: { ...storedScripts()[index], title: 'New' } });
    startEditingScript(workspace, get().generatedScripts[index]!);
    await adjustScript(workspace, false);
    await pass();
    expect([get().generatedScripts[index]!.title, get().scriptEditDraft]).toEqual(['New', null]);
    expect(get().storyboards).toHaveLength(storyboards);
    expect(server.sent(`POST ${BRANCH}/beat-segment-plan/generate`)).toHaveLength(plannings);
  });

  it('takes the new prompts of the leads, except for those that were typed meanwhile', async () => {
    const lead = (id: string, prompt: string) => storedCharacter(id, 1, { image_url: IMAGE_URL, prompt });
    const { workspace, server, get } = await openStep({
      characterImages: [lead('x', 'Old'), lead('y', 'Old')],
    });
    startEditingScript(workspace, get().generatedScripts[0]!);
    const answer = server.hold(`${SCRIPTS}/adjust`);
    void adjustScript(workspace, false);
    await pass();
    editCharacterPrompt(workspace, 'y', 'Typed');
    server.writeDraft('p', { characterImages: [lead('x', 'New'), lead('y', 'New')] });
    await answer({ script: storedScripts()[0], project: server.projects.get('p') });
    expect(get().characterImages.map(({ prompt }) => prompt)).toEqual(['New', 'Typed']);
  });

  it('shows newer storyboards before it deletes them, and keeps the edit', async () => {
    const { workspace, server, get } = await openStep();
    startEditingScript(workspace, get().generatedScripts[0]!);
    changeScriptDraft(workspace, { title: 'Typed' });
    server.writeDraft('p', {
      storyboards: [storedShot('shot_01')],
      storyboardGenerationInput: { clientRequestId: 'elsewhere', status: 'succeeded' },
    });
    server.answer(`${SCRIPTS}/adjust`, { detail: { code: 'RESULTS_CHANGED' } }, 409);
    await adjustScript(workspace, false);
    expect(get()).toMatchObject({
      adjustmentError: mvText('newer_storyboards_of_script'),
      scriptEditDraft: { title: 'Typed' },
      storyboards: [{ id: 'shot_01' }],
    });
    await adjustScript(workspace, false);
    const known = server.sent(`${SCRIPTS}/adjust`).map(({ json }) => json.known_generations);
    expect(known).toEqual([[], ['elsewhere']]);
  });

  it("sends only what was typed here, and takes another device's texts into the open edit", async () => {
    const { workspace, server, get } = await openStep();
    // Until the page has saved what it filled in.
    await pass(5000);
    startEditingScript(workspace, get().generatedScripts[0]!);
    changeScriptDraft(workspace, { title: 'Typed' });
    const [script, ...others] = storedScripts();
    const newer = { ...script, body: 'From elsewhere', tags: ['Elsewhere'] };
    server.saveElsewhere('p', { generatedScripts: [newer, ...others] });
    window.dispatchEvent(new Event('focus'));
    await pass();
    const edit = {
      scriptEditDraft: { title: 'Typed', body: 'From elsewhere' },
      scriptTagsText: 'Elsewhere',
    };
    expect(get()).toMatchObject(edit);
    hydrateWorkflowFromProject(workspace, get().project!);
    expect(get().scriptEditDraft).toBeNull();
    openScript(workspace, get().generatedScripts[0]!);
    expect(get()).toMatchObject(edit);
    await adjustScript(workspace, false);
    expect(server.sent(`${SCRIPTS}/adjust`)[0]!.json.changed_fields).toEqual(['title']);
  });

  it('continues an edit over the texts that another device has saved meanwhile, and asks before replacing one', async () => {
    const { workspace, server, get, open } = await openStep();
    const [script, ...others] = storedScripts();
    // Until the page has saved what it filled in.
    await pass(5000);
    startEditingScript(workspace, get().generatedScripts[0]!);
    changeScriptDraft(workspace, { title: 'Typed' });
    leaveProject(workspace);
    const newer = { ...script, title: 'Title from elsewhere', body: 'Body from elsewhere' };
    server.saveElsewhere('p', { generatedScripts: [newer, ...others] });
    await open('p');
    openScript(workspace, get().generatedScripts[0]!);
    const edit = { title: 'Typed', body: 'Body from elsewhere' };
    expect(get().scriptEditDraft).toMatchObject(edit);

    server.answer(`${SCRIPTS}/adjust`, { detail: { code: 'TEXTS_CHANGED' } }, 409);
    await adjustScript(workspace, false);
    expect(get().scriptEditDraft).toMatchObject(edit);
    get().question!.proceed();
    await pass();
    expect(server.sent(`${SCRIPTS}/adjust`).map(({ json }) => json.replaced_texts)).toEqual([
      { title: script!.title },
      undefined,
    ]);
  });

  it("keeps its leads' prompts when another device has opened another script", async () => {
    const [script] = storedScripts();
    const characterImages = [storedCharacter('x', 1, { image_url: IMAGE_URL, prompt: 'Own' })];
    const { workspace, server, get } = await openStep({ characterImages });
    const others = characterImages.map((image) => ({ ...image, prompt: 'Of the other script' }));
    const project = storedProject('p', { characterImages: others }, { active_branch_id: 'b2' });
    startEditingScript(workspace, get().generatedScripts[0]!);
    server.answer(`${SCRIPTS}/adjust`, { script, project });
    await adjustScript(workspace, false);
    expect(get().characterImages.map(({ prompt }) => prompt)).toEqual(['Own']);
  });

  it('keeps the text of a refused save while another script is read or entered', async () => {
    const { workspace, get } = await openStep();
    const [current, edited] = get().generatedScripts as [MvScript, MvScript];
    openScript(workspace, edited);
    startEditingScript(workspace, edited);
    changeScriptDraft(workspace, { body: 'Typed' });
    const refused = adjustScript(workspace, false);
    closeScript(workspace);
    await refused;

    openScript(workspace, current);
    closeScript(workspace);
    openScript(workspace, current);
    await enterScriptBranch(workspace, current.id);
    openScript(workspace, edited);
    expect(get().scriptEditDraft).toMatchObject({ id: edited.id, body: 'Typed' });
  });
});

it('saves a branch before it leaves it, stays on a failure, and plans the one that it enters', async () => {
  const { workspace, server, get } = await openStep();
  const other = `POST ${PROJECTS}/p/branches/b2`;
  await enterScriptBranch(workspace, 'script_2');
  expect(get()).toMatchObject({
    scriptError: mvText('branch_switch_failed'),
    selectedScript: 'script_1',
    branchSwitching: false,
  });
  expect(server.sent('PATCH')[0]!.json).toMatchObject({ script_id: 'script_1', current_step: 2 });

  const project = storedProject(
    'p',
    { generatedScripts: storedScripts() },
    { name: 'p', active_branch_id: 'b2', script_id: 'script_2' },
  );
  server.answer(`${other}/activate`, { project });
  server.answer(`${other}/beat-segment-plan/generate`, storedBundle({ scene_plan: null }));
  await enterScriptBranch(workspace, 'script_2');
  expect(get()).toMatchObject({
    selectedScript: 'script_2',
    scenePlan: null,
    beatSegmentPlan: { status: 'confirmed' },
  });
  expect(server.sent(`${other}/production/ensure`)).toEqual([]);
});
