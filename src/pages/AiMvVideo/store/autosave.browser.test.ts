import { storedCharacter, storedFullDraft, storedScript, storedShot } from '@testing/mvRecords';
import { storedBeatPlan } from '@testing/mvScriptStep';
import { PROJECTS, pass, setUpMvWorkspace, storedProject } from '@testing/mvWorkspace';
import { describe, expect, test } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { normalizeWorkflowDraft } from '@/services/mv/model/draft/workflowDraft';
import { changeBeatSegment } from '../production/planEdits';
import { enterScriptBranch } from '../scripts/actions/enterScriptBranch';
import { changeAspectRatio, changeCreativeBrief, selectMvType } from '../song/actions/creativeDirection';
import { askToResetWorkflow, resetWorkflow } from '../song/actions/resetWorkflow';
import {
  discardUnsentWork,
  hydrateWorkflowFromProject,
  leaveProject,
  reloadProject,
  resumeUnsentWork,
  retryOpening,
} from './hydrate';
import { saveDraft } from './projectSaver';
import { applyServerProject } from './projectSync';
import { failureText, mvText } from './texts';

const visit = setUpMvWorkspace();
const READ_A = `GET ${PROJECTS}/a`;
const withBrief = (id: string, creativeBrief: string) => storedProject(id, { creativeBrief });
// With fewer than three scripts their generation would count as running.
const settledDraft = () => ({ ...storedFullDraft(), scriptGenerationInput: null });

describe('saving', () => {
  test('opening saves nothing; a burst of changes is one save, which starts no further one', async () => {
    const { server, workspace, open } = await visit(withBrief('a', 'old'));
    await open('a');
    await pass(5000);
    expect(server.sent('PATCH')).toHaveLength(0);

    changeCreativeBrief(workspace, 'first');
    await pass(699);
    changeCreativeBrief(workspace, 'second');
    await pass(699);
    expect(server.sent('PATCH')).toHaveLength(0);
    await pass(5000);
    expect(server.sent('PATCH')).toHaveLength(1);
    expect(server.draftOf('a')).toMatchObject({ version: 2, creativeBrief: 'second' });
  });

  test('a full draft survives opening and saving, with the timeline and the other metadata', async () => {
    const metadata = { workflowDraft: settledDraft(), owner: 'server' };
    const { server, workspace, open } = await visit(storedProject('a', {}, { metadata }));
    await open('a');
    await saveDraft(workspace);
    expect(server.sent('PATCH')).toHaveLength(1);
    expect(server.projects.get('a')?.metadata).toMatchObject({ owner: 'server' });
    expect(normalizeWorkflowDraft(server.draftOf('a'))).toEqual({
      ...normalizeWorkflowDraft(settledDraft()),
      updatedAt: expect.any(String),
      // Computed again at each save, and the sample's song has no length.
      songDurationMs: 0,
      modeProfile: null,
      materialManifests: [],
      modelMatches: [],
    });
  });

  test.each([
    ['an unconfirmed segment plan', { segmentPlan: { confirmed: false, segments: [{ end_ms: 6000 }] } }],
    ['a script generation', { scriptGenerationInput: { clientRequestId: 'r', status: 'pending' } }],
    ['a pending script image', { generatedScripts: [storedScript('script_1')] }],
    ['a pending character image', { characterImages: [storedCharacter('x', 1)] }],
    ['a storyboard design', { storyboardGenerationInput: { clientRequestId: 'r', status: 'pending' } }],
    ['a pending storyboard image', { storyboards: [storedShot('shot_01')] }],
  ])(
    '%s holds back both the autosave and the save on leaving; the next opening goes on from there',
    async (_name, draft) => {
      const { server, workspace, open, get } = await visit(storedProject('a', draft));
      server.cut('POST');
      await open('a');
      workspace.set({ protagonistCount: 2 });
      await pass(800);
      leaveProject(workspace);
      await pass();
      expect(server.sent('PATCH')).toHaveLength(0);
      await open('a');
      expect(get().protagonistCount).toBe(2);
    },
  );

  test('a held-back change is saved when the request ends', async () => {
    const { server, workspace, open } = await visit(storedProject('a'));
    await open('a');
    workspace.set({ characterRequestRunning: true, protagonistCount: 2 });
    await pass(5000);
    expect(server.sent('PATCH')).toHaveLength(0);
    workspace.set({ characterRequestRunning: false });
    await pass(700);
    expect(server.draftOf('a').protagonistCount).toBe(2);
  });

  test('a waiting save is sent when the page is left', async () => {
    const { server, workspace, open, leavePage } = await visit(storedProject('a'));
    await open('a');
    changeCreativeBrief(workspace, 'last words');
    leavePage();
    await pass();
    expect(server.draftOf('a').creativeBrief).toBe('last words');
  });

  test('leaving does not wait for a save, but the next opening does', async () => {
    const { server, workspace, open, get } = await visit(storedProject('a'));
    await open('a');
    const answer = server.hold('PATCH');
    changeCreativeBrief(workspace, 'last words');
    leaveProject(workspace);
    expect(get().project).toBeNull();
    await open('a');
    expect(server.sent(READ_A)).toHaveLength(1);
    await answer();
    expect(get()).toMatchObject({ creativeBrief: 'last words', draftStatus: 'loaded' });
  });

  test('saves go out one after another, so that the older text never wins', async () => {
    const { server, workspace, open } = await visit(storedProject('a'));
    await open('a');
    const answer = server.hold('PATCH');
    changeCreativeBrief(workspace, 'first');
    await pass(700);
    changeCreativeBrief(workspace, 'second');
    await pass(5000);
    expect(server.sent('PATCH')).toHaveLength(1);
    await answer();
    expect(server.draftOf('a').creativeBrief).toBe('second');
  });

  test('a failed save is shown and repeated automatically, also after the project was left', async () => {
    const { server, workspace, open, get } = await visit(storedProject('a'));
    await open('a');
    const recover = server.cut('PATCH');
    changeCreativeBrief(workspace, 'kept');
    await pass(5000);
    expect(get().pageError).toBe(failureText(new TypeError(), 'project_update_error'));
    leaveProject(workspace);
    recover();
    await pass(10_000);
    expect(server.draftOf('a').creativeBrief).toBe('kept');
    expect(get().pageError).toBe('');
  });

  test('a save that would replace what another device has changed asks instead', async () => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'old'));
    await open('a');
    changeCreativeBrief(workspace, 'mine ');
    await pass(5000);
    // Reading trims the stored text, which mustn't count as a change made elsewhere.
    server.saveElsewhere('a', { creativeBrief: 'mine ', songLyrics: '' });
    changeCreativeBrief(workspace, 'mine, and more');
    await pass(5000);
    expect(server.draftOf('a').creativeBrief).toBe('mine, and more');

    server.saveElsewhere('a', { creativeBrief: 'from elsewhere' });
    changeCreativeBrief(workspace, 'newest');
    await pass(5000);
    expect(server.draftOf('a').creativeBrief).toBe('from elsewhere');
    expect(get()).toMatchObject({
      creativeBrief: 'from elsewhere',
      unsentWork: { content: { draft: { creativeBrief: 'newest' } } },
    });
    resumeUnsentWork(workspace, get().unsentWork!.content);
    await pass(5000);
    expect(server.draftOf('a').creativeBrief).toBe('newest');
  });

  test('a save first takes in what another device has generated, and keeps both', async () => {
    const request = (clientRequestId: string) => ({ clientRequestId, status: 'succeeded' });
    const shots = (image_url: string) => ['shot_01', 'shot_02'].map((id) => storedShot(id, { image_url }));
    const former = {
      storyboards: shots('https://media.test/a.png'),
      storyboardGenerationInput: request('r'),
      selectedStoryboards: [],
    };
    const { server, workspace, open, get } = await visit(storedProject('a', former));
    await open('a');
    const images = () => get().storyboards.map(({ image_url }) => image_url);

    const [redrawn] = shots('https://media.test/b.png');
    server.writeDraft('a', {
      storyboards: [redrawn, former.storyboards[1]],
      selectedStoryboards: ['shot_01'],
    });
    workspace.set({ selectedStoryboards: ['shot_02'] });
    await pass(5000);
    expect(images()).toEqual(['https://media.test/b.png', 'https://media.test/a.png']);
    expect(server.draftOf('a')).toMatchObject({
      storyboards: [{ image_url: 'https://media.test/b.png' }, {}],
      selectedStoryboards: ['shot_01', 'shot_02'],
    });

    const scripts = [1, 2, 3].map((number) =>
      storedScript(`script_${number}`, { image_url: 'https://media.test/c.png' }),
    );
    server.writeDraft('a', { generatedScripts: scripts, scriptGenerationInput: request('s') });
    changeCreativeBrief(workspace, 'typed before the scripts were seen');
    await pass(5000);
    expect(get().generatedScripts).toHaveLength(3);
    expect(server.draftOf('a')).toMatchObject({
      creativeBrief: 'typed before the scripts were seen',
      generatedScripts: [{}, {}, {}],
    });
  });

  test('keeping this device’s text doesn’t bring back its older results', async () => {
    const drawn = (id: string, clientRequestId: string) => ({
      storyboards: [storedShot(id, { image_url: 'https://media.test/a.png' })],
      storyboardGenerationInput: { clientRequestId, status: 'succeeded' },
    });
    const { server, workspace, open, get } = await visit(storedProject('a', drawn('shot_01', 'r')));
    await open('a');
    server.saveElsewhere('a', { ...drawn('shot_02', 's'), creativeBrief: 'from elsewhere' });
    workspace.set({ creativeBrief: 'mine' });
    await pass(5000);
    resumeUnsentWork(workspace, get().unsentWork!.content);
    await pass(5000);
    expect([get(), server.draftOf('a')]).toMatchObject(
      Array(2).fill({ creativeBrief: 'mine', storyboards: [{ id: 'shot_02' }] }),
    );
  });

  test('what is typed while the server draws survives a crash', async () => {
    const plan = storedBeatPlan();
    const generatedScripts = [1, 2, 3].map((number) => storedScript(`script_${number}`));
    const { workspace, open } = await visit(
      storedProject('a', { generatedScripts, beatSegmentPlan: plan, initialBeatSegmentPlan: plan }),
    );
    await open('a');
    changeBeatSegment(workspace, 0, { visual_description: 'Typed while drawing' });
    await pass(3000);
    expect(JSON.stringify(localStorage)).toContain('Typed while drawing');
  });

  test('shots that were designed during a reload are selected, as the server has stored them', async () => {
    const { server, workspace, open, get } = await visit(storedProject('a'));
    await open('a');
    workspace.set({
      storyboardLoading: true,
      storyboardGenerationInput: { clientRequestId: 'r', status: 'pending', errorMessage: '' },
    });
    await pass(3000);
    disposeUserStores();
    const storyboards = [storedShot('shot_01', { image_url: 'https://media.test/a.png' })];
    const selectedStoryboards = ['shot_01'];
    server.writeDraft('a', {
      storyboards,
      selectedStoryboards,
      storyboardGenerationInput: { clientRequestId: 'r', status: 'succeeded' },
    });
    await open('a');
    expect(get()).toMatchObject({ storyboards: [{ id: 'shot_01' }], selectedStoryboards });
  });

  test('of shots that were drawn during a reload, only those stay deselected that the user has deselected', async () => {
    const shots = (...drawn: string[]) =>
      ['a', 'b', 'c'].map((id) =>
        storedShot(id, drawn.includes(id) ? { image_url: 'https://media.test/a.png' } : {}),
      );
    const selectedStoryboards = ['a', 'b', 'c'];
    const draft = { storyboards: shots('a', 'b'), selectedStoryboards };
    const { server, workspace, open, get } = await visit(storedProject('a', draft));
    await open('a');
    workspace.set({ selectedStoryboards: ['b', 'c'] });
    await pass(3000);
    disposeUserStores();
    server.writeDraft('a', { storyboards: shots('a', 'b', 'c') });
    await open('a');
    expect([...get().selectedStoryboards].sort()).toEqual(['b', 'c']);
  });

  test.each(['focus', 'online'])('a project without unsent edits is read again on "%s"', async (event) => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'old'));
    await open('a');
    workspace.set({ mvTypeDetailId: 'narrative-story' });
    const reconnect = server.cut(READ_A);
    await reloadProject(workspace, 'a');
    expect(get().pageError).not.toBe('');
    reconnect();
    server.saveElsewhere('a', { creativeBrief: 'from elsewhere' });
    window.dispatchEvent(new Event(event));
    await pass();
    const shown = { creativeBrief: 'from elsewhere', mvTypeDetailId: 'narrative-story', pageError: '' };
    expect(get()).toMatchObject(shown);
    await pass(5000);
    expect(server.sent('PATCH')).toEqual([]);
  });

  test('a late read on return replaces nothing that was changed and saved meanwhile', async () => {
    const storyboards = [storedShot('shot_01', { image_url: 'https://media.test/a.png' })];
    const { server, workspace, open, get } = await visit(storedProject('a', { storyboards }));
    await open('a');
    for (const change of [{ creativeBrief: 'typed meanwhile' }, { selectedStoryboards: ['shot_01'] }]) {
      server.writeDraft('a', {});
      const answer = server.hold(READ_A);
      window.dispatchEvent(new Event('focus'));
      await pass();
      workspace.set(change);
      await pass(5000);
      await answer();
      expect([get(), server.draftOf('a')]).toMatchObject([change, change]);
    }
  });

  test('an emptied segment text keeps the stored one, on the device too', async () => {
    const plan = storedBeatPlan();
    const { server, workspace, open, get } = await visit(
      storedProject('a', { beatSegmentPlan: plan, initialBeatSegmentPlan: plan }),
    );
    await open('a');
    const texts = () => get().beatSegmentPlan!.segments.map((segment) => segment.visual_description);
    const [first] = texts();
    const recover = server.cut('PATCH');
    changeBeatSegment(workspace, 0, { visual_description: '' });
    changeBeatSegment(workspace, 1, { visual_description: 'Typed' });
    await pass(700);
    disposeUserStores();
    await open('a');
    expect(texts()).toEqual([first, 'Typed']);
    recover();
    await pass(10_000);
    expect(server.draftOf('a').beatSegmentPlan).toMatchObject({
      segments: [{ visual_description: first }, { visual_description: 'Typed' }],
    });
  });

  test.each([
    ['a segment text reopens', 'Rain', 'draft'],
    ['the same segment text leaves alone', 'Typed', 'confirmed'],
  ])('%s what another device has confirmed meanwhile', async (_name, visual_description, status) => {
    const plan = storedBeatPlan();
    const { server, workspace, open } = await visit(
      storedProject('a', { beatSegmentPlan: plan, initialBeatSegmentPlan: plan }),
    );
    await open('a');
    const segments = [plan.segments[0], { ...plan.segments[1], visual_description }];
    server.writeDraft('a', { beatSegmentPlan: { ...plan, segments, status: 'confirmed', revision: 2 } });
    changeBeatSegment(workspace, 1, { visual_description: 'Typed' });
    await pass(5000);
    expect(server.draftOf('a').beatSegmentPlan).toMatchObject({
      revision: 2,
      status,
      segments: [{}, { visual_description: 'Typed' }],
    });
  });

  test('results that arrive with a refused save leave a choice that was just made', async () => {
    const fields = { ratio: '16:9', mv_type_id: 'beat-sync' };
    const { server, workspace, open, get } = await visit(
      storedProject('a', { aspectRatio: '16:9', mvTypeId: 'beat-sync' }, fields),
    );
    await open('a');
    server.writeDraft('a', {});
    changeAspectRatio(workspace, '9:16');
    selectMvType(workspace, 'narrative-story');
    await pass(5000);
    const chosen = { ratio: '9:16', mv_type_id: 'narrative-story' };
    expect(get()).toMatchObject({ aspectRatio: chosen.ratio, mvTypeId: chosen.mv_type_id });
    expect(server.projects.get('a')).toMatchObject(chosen);
  });

  test('taking the other copy also undoes the choices that stand in the project’s own fields', async () => {
    const { server, workspace, open, get } = await visit(storedProject('a'));
    await open('a');
    server.saveElsewhere('a', { aspectRatio: '16:9' });
    server.projects.get('a')!.ratio = '16:9';
    changeAspectRatio(workspace, '9:16');
    await pass(5000);
    resumeUnsentWork(workspace, get().unsentWork!.other);
    await pass(5000);
    expect([get().aspectRatio, server.projects.get('a')?.ratio]).toEqual(['16:9', '16:9']);
  });

  test.each([
    ['goes on from it', 'old', null],
    ['asks when it was changed elsewhere', 'from elsewhere', 'mine'],
  ])('the visit after one that saved nothing %s', async (_name, stored, asked) => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'old'));
    await open('a');
    server.cut('PATCH');
    changeCreativeBrief(workspace, 'mine');
    await pass(700);
    disposeUserStores();
    server.writeDraft('a', { creativeBrief: stored });
    await open('a');
    expect([get().creativeBrief, get().unsentWork?.content.draft.creativeBrief ?? null]).toEqual([
      asked ? stored : 'mine',
      asked,
    ]);
  });

  test('a brief that was typed before another device’s scripts arrived is offered until it is answered', async () => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'old'));
    await open('a');
    server.cut('PATCH');
    changeCreativeBrief(workspace, 'mine');
    leaveProject(workspace);
    await pass();
    disposeUserStores();
    const branches = [{ id: 'b1', script_id: 'script_1' }];
    Object.assign(server.projects.get('a')!, { branches, active_branch_id: 'b1' });
    server.saveElsewhere('a', {
      creativeBrief: 'from elsewhere',
      generatedScripts: [storedScript('script_1')],
    });

    for (let visits = 0; visits < 2; visits++) {
      leaveProject(workspace);
      await open('a');
      expect(get()).toMatchObject({
        creativeBrief: 'from elsewhere',
        unsentWork: { content: { draft: { creativeBrief: 'mine', generatedScripts: [{}] } } },
      });
    }
    discardUnsentWork(workspace);
    leaveProject(workspace);
    await open('a');
    expect(get()).toMatchObject({ creativeBrief: 'from elsewhere', unsentWork: null });
  });

  test('a ratio that was chosen before another device’s scripts arrived gives way to theirs', async () => {
    const { server, workspace, open, get } = await visit(
      storedProject('a', { aspectRatio: '16:9' }, { ratio: '16:9' }),
    );
    await open('a');
    const recover = server.cut('PATCH');
    changeAspectRatio(workspace, '9:16');
    await pass(3000);
    disposeUserStores();
    server.writeDraft('a', {
      scriptGenerationInput: { clientRequestId: 's', status: 'succeeded' },
      generatedScripts: [1, 2, 3].map((number) =>
        storedScript(`script_${number}`, { image_url: 'https://media.test/a.png' }),
      ),
    });
    recover();
    await open('a');
    await pass(5000);
    expect([get().aspectRatio, server.projects.get('a')?.ratio]).toEqual(['16:9', '16:9']);
  });

  test('the last save of a project that was left deletes no scripts of another device, and keeps the brief', async () => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'old'));
    await open('a');
    server.writeDraft('a', {
      scriptGenerationInput: { clientRequestId: 's', status: 'succeeded' },
      generatedScripts: [1, 2, 3].map((number) =>
        storedScript(`script_${number}`, { image_url: 'https://media.test/a.png' }),
      ),
    });
    changeCreativeBrief(workspace, 'typed');
    leaveProject(workspace);
    await pass(60_000);
    expect(server.sent('PATCH')).toHaveLength(1);
    expect(server.draftOf('a').generatedScripts).toHaveLength(3);
    await open('a');
    expect(get()).toMatchObject({ generatedScripts: [{}, {}, {}], creativeBrief: 'typed' });
  });

  test('an analysis that has ended during a reload is kept with what was typed before it', async () => {
    const { song, audioAnalysis, musicReferencePlan } = storedFullDraft();
    const audioAnalysisTask = { task_id: 't', status: 'running' };
    const { server, workspace, open, get } = await visit(storedProject('a', { song, audioAnalysisTask }));
    await open('a');
    const recover = server.cut('PATCH');
    changeCreativeBrief(workspace, 'typed');
    await pass(3000);
    disposeUserStores();
    server.writeDraft('a', { audioAnalysis, musicReferencePlan, audioAnalysisTask: null });
    recover();
    await open('a');
    await pass(800);
    const kept = { creativeBrief: 'typed', audioAnalysis: { duration_ms: expect.any(Number) } };
    expect([get(), server.draftOf('a')]).toMatchObject([kept, kept]);
  });

  test('the reset empties the draft and the project’s own fields', async () => {
    const fields = { song_title: 'Night', ratio: '9:16', mv_type_id: 'lyric-imagery' };
    const { server, workspace, open, get } = await visit(
      storedProject('a', { creativeBrief: 'old' }, fields),
    );
    await open('a');
    expect(get()).toMatchObject({ mvTypeId: 'narrative-story', aspectRatio: '9:16' });
    askToResetWorkflow(workspace);
    expect(get()).toMatchObject({
      creativeBrief: 'old',
      question: { title: mvText('reset_workflow_title') },
    });
    get().question!.proceed();
    await pass(700);
    expect(server.projects.get('a')).toMatchObject({
      song_title: null,
      ratio: null,
      mv_type_id: null,
      current_step: 1,
    });
    expect(server.draftOf('a')).toMatchObject({
      version: 2,
      creativeBrief: '',
      mvTypeId: '',
      aspectRatio: '',
    });
  });

  test('what the reset empties while saves fail is emptied by the next one', async () => {
    const fields = { song_title: 'Night', ratio: '9:16', mv_type_id: 'beat-sync' };
    const { server, workspace, open } = await visit(storedProject('a', {}, fields));
    await open('a');
    const recover = server.cut('PATCH');
    resetWorkflow(workspace);
    await pass();
    changeCreativeBrief(workspace, 'new');
    recover();
    await pass(700);
    expect(server.projects.get('a')).toMatchObject({ song_title: null, ratio: null, mv_type_id: null });
  });
});

describe('before the full project is there', () => {
  test('nothing is sent: no autosave, no field, no reset, no save on leaving', async () => {
    const { server, workspace, open } = await visit(storedProject('a', settledDraft()));
    server.hold(READ_A);
    await open('a');
    changeAspectRatio(workspace, '16:9');
    resetWorkflow(workspace);
    await pass(5000);
    leaveProject(workspace);
    await pass(5000);
    expect(server.sent('PATCH')).toHaveLength(0);
  });

  test('after a failed read no action sends the list entry’s empty draft, until a retry has brought the real one', async () => {
    const branches = [1, 2].map((n) => ({ id: `b${n}`, script_id: `script_${n}` }));
    const { server, workspace, open, get } = await visit(
      storedProject('a', { creativeBrief: 'stored' }, { branches, active_branch_id: 'b1' }),
    );
    const recover = server.answer(READ_A, {}, 503);
    await open('a');
    expect(get()).toMatchObject({ draftStatus: 'loadFailed', pageError: '' });
    await saveDraft(workspace);
    await enterScriptBranch(workspace, 'script_2');
    expect(get()).toMatchObject({ branchSwitching: false, scriptError: mvText('branch_switch_failed') });

    recover();
    retryOpening(workspace);
    await pass();
    expect(server.sent('PATCH')).toHaveLength(0);
    expect(get()).toMatchObject({ creativeBrief: 'stored', draftStatus: 'loaded' });
  });

  test('a request that needs a save survives a lost connection, also while the autosave is held back', async () => {
    const { server, workspace, open } = await visit(withBrief('a', 'old'));
    await open('a');
    server.cut('PATCH', { once: true });
    workspace.set({ storyboardEditBusy: true });
    const saving = saveDraft(workspace);
    changeCreativeBrief(workspace, 'newer');
    await pass();
    expect(await saving).toBeNull();
    expect(server.draftOf('a').creativeBrief).toBe('newer');
  });

  test('this device’s old copy gives way to what another device has saved', async () => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'from here'));
    await open('a');
    leaveProject(workspace);
    server.writeDraft('a', { creativeBrief: 'from elsewhere' });
    const answer = server.hold(READ_A);
    await open('a');
    await pass(5000);
    expect(get().creativeBrief).toBe('from here');
    await answer();
    leaveProject(workspace);
    expect(server.draftOf('a').creativeBrief).toBe('from elsewhere');
  });

  test('a change of language reads a newer project in full, and never adopts its list entry', async () => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'old'));
    await open('a');
    server.writeDraft('a', { creativeBrief: 'newer' });
    server.projects.get('a')!.updated_at = '2026-01-02T00:00:00Z';
    workspace.set({ language: 'en' });
    await pass();
    expect(get().creativeBrief).toBe('newer');
  });

  test('a damaged draft opens on the first step, whatever step is stored', async () => {
    const damaged = {
      song: 7,
      generatedScripts: {},
      storyboards: [null],
      aspectRatio: '4:3',
      videoGeneration: [],
    };
    const { open, get } = await visit(storedProject('a', damaged, { current_step: 3 }));
    await open('a');
    expect(get()).toMatchObject({ draftStatus: 'loaded', step: 1, song: null, aspectRatio: '' });
  });
});

describe('late answers', () => {
  test('the full read of a project that was left opens nothing', async () => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'of a'), withBrief('b', 'of b'));
    const answer = server.hold(READ_A);
    await open('a');
    leaveProject(workspace);
    await open('b');
    await answer();
    expect(get()).toMatchObject({ project: { id: 'b' }, creativeBrief: 'of b' });
  });

  test('the read of an earlier opening doesn’t undo what was typed since', async () => {
    const { server, workspace, open, get } = await visit(withBrief('a', 'old'));
    const answer = server.hold(READ_A);
    await open('a');
    leaveProject(workspace);
    await open('a');
    changeCreativeBrief(workspace, 'new');
    await answer();
    expect(get().creativeBrief).toBe('new');
  });

  test('another project’s save doesn’t become the base of this one’s', async () => {
    const { server, workspace, open } = await visit(storedProject('a', settledDraft()), storedProject('b'));
    await open('a');
    const answer = server.hold('PATCH');
    workspace.set({ protagonistCount: 1 });
    await pass(700);
    leaveProject(workspace);
    await open('b');
    await answer();
    workspace.set({ protagonistCount: 2 });
    await pass(700);
    expect(server.draftOf('b').videoGeneration).toMatchObject({ timeline: [] });
  });

  test('neither a save nor a read of the former branch changes the open one', async () => {
    const branches = ['one', 'two'].map((id) => ({ id, script_id: id }));
    const inBranch = (id: string) =>
      storedProject('a', { creativeBrief: id }, { name: 'a', branches, active_branch_id: id });
    const { server, workspace, open, get } = await visit(inBranch('one'));
    await open('a');
    const answers = [server.hold('PATCH'), server.hold(READ_A)];
    workspace.set({ protagonistCount: 2 });
    const read = reloadProject(workspace, 'a');
    await pass(700);

    hydrateWorkflowFromProject(workspace, applyServerProject(workspace, inBranch('two'))!);
    const { project } = get();
    for (const answer of answers) await answer();
    applyServerProject(workspace, inBranch('one'));
    expect(await read).toBeNull();
    expect(get().project).toBe(project);
    expect(get()).toMatchObject({ creativeBrief: 'two', project: { activeBranchId: 'two' } });
  });
});
