/*
 * Tests the design, adjustment, editing, selection and reset of storyboards against a simulated
 * server. A test opens a project with `openStep`, calls the actions on its workspace, and checks
 * the state as well as the requests and drafts on the server. `server.hold` keeps an answer back
 * until the returned function is called, so that a test can act while a request is open, and
 * `pass` lets the given time go by. `server.writeDraft` plays the part of the server or of another
 * device that changes the project meanwhile.
 */
import { CLIPS, clipTask, readyShot, setUpClipSteps } from '@testing/mvClipSteps';
import { storedCharacter, storedClip, storedShot } from '@testing/mvRecords';
import { IMAGE_URL, POINTS_REFUSAL } from '@testing/mvScriptStep';
import { pass } from '@testing/mvWorkspace';
import { describe, expect, it } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { pickVaultCharacter } from '../../characters/characterSelection';
import { submitSelectedClips } from '../../clips/submitSelectedClips';
import { updateStoryboardMaterial } from '../../materials/materialRequests';
import { leaveProject } from '../../store/hydrate';
import { mvText } from '../../store/texts';
import type { Workspace } from '../../store/workspace';
import { changeGenerationMode, changeMusicAudioInput, retryStoryboardImage } from './adjustStoryboard';
import {
  changeEditDraft,
  changeTagsText,
  closeStoryboard,
  openStoryboard,
  toggleEditing,
} from './detailDialog';
import { askToResetStoryboards, generateStoryboards, resetStoryboards } from './generateStoryboards';
import { selectAllStoryboards, selectedReadyStoryboards, toggleStoryboardSelection } from './selection';

/**
 * Passed without an ending, it makes `server.sent` match the routes below it too, so an empty list
 * rules out a design, a retry and an adjustment alike.
 */
const POST = 'POST /api/mv-video/storyboards';
/**
 * After this wait the tests expect a draft written on the server to have reached the open page.
 */
const REREAD_MS = 2500;
const openStep = setUpClipSteps();

describe('a design request', () => {
  // The rows also fix the order of the checks. The first lacks leads and song analysis but reports
  // the leads, and the second lacks analysis and scene plan but reports the song.
  it.each([
    [{ selectedCharacters: [], audioAnalysis: null }, 'err_storyboard_inputs_required'],
    [{ audioAnalysis: null, scenePlan: null }, 'err_song_duration_required'],
    [{ scenePlan: null }, 'err_storyboard_scene_confirmation_required'],
  ] as const)('is not sent with %j', async (draft, key) => {
    const { workspace, get, server } = await openStep(draft);
    await generateStoryboards(workspace);
    expect(get().storyboardError).toBe(mvText(key));
    expect(server.sent(POST)).toEqual([]);
  });

  // The columns are the HTTP status, the body, whether the shots reach the project before the
  // answer, and the status in which the order must end. A conflict counts as success here because
  // the shots are already there, while a 200 without shots leaves the order pending.
  it.each([
    ['a refusal', 402, POINTS_REFUSAL, false, 'failed'],
    ['a conflict while its shots exist', 409, {}, true, 'succeeded'],
    ['an answer without shots', 200, {}, false, 'pending'],
    ['an image batch alone', 200, { image_batch_id: 7 }, false, 'pending'],
  ])('is sent once and settles after %s', async (_name, status, body, hasShots, outcome) => {
    const { workspace, get, server } = await openStep({ storyboards: [] });
    const answer = server.hold(`${POST}/generate`);
    // Neither call is awaited, so the second one starts while the first is open. It must not lead
    // to a second request.
    void generateStoryboards(workspace);
    void generateStoryboards(workspace);
    await pass();
    if (hasShots) {
      // The shots are stored under the id of this very order, which marks them as its result.
      const clientRequestId = get().storyboardGenerationInput?.clientRequestId;
      server.writeDraft('p', {
        storyboards: [readyShot('a')],
        storyboardGenerationInput: { clientRequestId },
      });
    }
    await pass(REREAD_MS);
    // The answer is still held here, so these shots can only have come from rereading the project.
    expect(get().selectedStoryboards).toEqual(hasShots ? ['a'] : []);
    await answer(body, status);
    await pass(REREAD_MS);

    expect(server.sent(POST)).toHaveLength(1);
    expect(get()).toMatchObject({
      step: 3,
      storyboardLoading: false,
      storyboardGenerationInput: { status: outcome },
    });
    expect(get().storyboardError !== '').toBe(outcome === 'failed');
  });

  // `isSaved` decides how the held save ends: with the default answer or with a 422.
  it.each([true, false])(
    'waits until a lead from the vault is saved, and ends if that fails: %j',
    async (isSaved) => {
      const { workspace, get, server } = await openStep({ storyboards: [] });
      const orders = () => server.sent(`${POST}/generate`);
      // This first pick is saved before the hold begins, so the held save is the one for the
      // second pick.
      pickVaultCharacter(workspace, '6', 'generated');
      await pass(REREAD_MS);
      const save = server.hold('PATCH /api/mv-video/projects/p');
      pickVaultCharacter(workspace, '7', 'generated');
      void generateStoryboards(workspace);
      void generateStoryboards(workspace);
      await pass();
      // Both calls have to wait for the open save. After it succeeds they still add up to one
      // order.
      expect(orders()).toEqual([]);
      await (isSaved ? save() : save({}, 422));
      await pass(REREAD_MS);
      expect(orders()).toHaveLength(isSaved ? 1 : 0);
      // The new lead stays selected even if its save is refused. What differs is the step and the
      // error shown.
      expect(get()).toMatchObject({ step: isSaved ? 3 : 2, selectedCharacters: ['vault_generated_7'] });
      expect(get().productionError === mvText('err_storyboard_generate_failed')).toBe(!isSaved);
    },
  );

  it('returns to the second step if another device has chosen other leads', async () => {
    const { workspace, get, server } = await openStep({ storyboards: [] });
    const characterImages = [storedCharacter('other', 1, { image_url: IMAGE_URL })];
    // Changes the leads on the server only, so the page orders with leads that are out of date and
    // gets the conflict.
    server.writeDraft('p', { characterImages, selectedCharacters: ['other'] });
    server.answer(`${POST}/generate`, { detail: { code: 'RESULTS_CHANGED' } }, 409);
    void generateStoryboards(workspace);
    await pass(REREAD_MS);
    // The page takes over the other leads and drops its own order, which leaves it free to order
    // again.
    expect(get()).toMatchObject({
      step: 2,
      scriptError: mvText('newer_plans_shown'),
      selectedCharacters: ['other'],
      storyboardGenerationInput: null,
      storyboardLoading: false,
    });

    // A second attempt with the adopted leads must go through and clear the message of the first.
    server.answer(`${POST}/generate`, {});
    void generateStoryboards(workspace);
    await pass();
    expect(get()).toMatchObject({ step: 3, scriptError: '' });
  });

  it('returns to the second step if another device has discarded its storyboards', async () => {
    const { workspace, get, server } = await openStep({ storyboards: [] });
    const answer = server.hold(`${POST}/generate`);
    void generateStoryboards(workspace);
    await pass();
    // The conflict code is the same as for changed leads. The id of the order among the discarded
    // ones is what leads to the other message.
    server.writeDraft('p', { discardedGenerations: [get().storyboardGenerationInput!.clientRequestId] });
    await answer({ detail: { code: 'RESULTS_CHANGED' } }, 409);
    await pass(REREAD_MS);
    expect(get()).toMatchObject({ step: 2, scriptError: mvText('step_reset_elsewhere') });
  });

  // The rows lie on both sides of the point where the page stops repeating by itself. At 5 minutes
  // the second call meets an order that is still being tried, at 20 it has to take up one that was
  // given up.
  it.each([5, 20])('is repeated as the same order after %i minutes without a line', async (minutes) => {
    const { workspace, get, server } = await openStep({ storyboards: [] });
    server.cut(`${POST}/generate`);
    void generateStoryboards(workspace);
    await pass(minutes * 60_000);
    server.answer(`${POST}/generate`, { storyboards: [readyShot('a')] });
    // Only the later one has been given up.
    void generateStoryboards(workspace);
    await pass(60_000);
    expect(get().storyboards).toMatchObject([{ id: 'a' }]);
    // There may be many requests, but they must share one id. The set reduces them to the distinct
    // ids, so a new order would make its size 2.
    expect(new Set(server.sent(POST).map(({ json }) => json.client_request_id)).size).toBe(1);
  });

  it('is not repeated, and charged again, once the user has discarded its storyboards', async () => {
    const { workspace, get, server } = await openStep({ storyboards: [] });
    server.cut(`${POST}/generate`);
    void generateStoryboards(workspace);
    await pass();
    // The connection was cut, yet the server is made to hold the finished shots under this id, as
    // if only the answer had been lost.
    const { clientRequestId } = get().storyboardGenerationInput!;
    const storyboardGenerationInput = { clientRequestId, status: 'succeeded' };
    server.writeDraft('p', { storyboards: [readyShot('a')], storyboardGenerationInput });
    await pass(REREAD_MS);
    expect(get().storyboards).toMatchObject([{ id: 'a' }]);
    resetStoryboards(workspace);
    // Counted after the reset, so repeats sent before it don't matter and only a further one fails
    // the test.
    const orders = server.sent(POST).length;
    await pass(60_000);
    expect(server.sent(POST)).toHaveLength(orders);
  });

  it('has its shots selected on a page that is opened while they are drawn', async () => {
    const { get } = await openStep({
      storyboards: [readyShot('a'), storedShot('b')],
      selectedStoryboards: [],
    });
    // `b` is added because its image is still to come. `a` is ready and was stored as unselected,
    // so it stays that way.
    expect(get().selectedStoryboards).toEqual(['b']);
  });

  it('selects its shots before their images are ready, and an order leaves out those that it named', async () => {
    const { workspace, get, server } = await openStep({ storyboards: [] });
    const storyboards = [readyShot('a'), readyShot('b'), storedShot('c', { sequence: 3 })];
    const answer = server.hold(`${POST}/generate`);
    void generateStoryboards(workspace);
    await pass();
    const clientRequestId = get().storyboardGenerationInput?.clientRequestId;
    const storyboardGenerationInput = { clientRequestId, status: 'succeeded' };
    server.writeDraft('p', { storyboards, storyboardGenerationInput });
    await answer({ storyboards });
    expect(get().selectedStoryboards).toEqual(['a', 'b', 'c']);
    // The later reread brings the same shots again and must not tick `b` once more.
    toggleStoryboardSelection(workspace, 'b');
    await pass(REREAD_MS);
    expect(get().selectedStoryboards).toEqual(['a', 'c']);

    // `c` has no ready image yet, so this opens a question instead of sending an order.
    await submitSelectedClips(workspace);
    expect(server.sent(`POST ${CLIPS}/generate`)).toEqual([]);
    // `c` becomes ready while the question is still open.
    server.writeDraft('p', { storyboards: [...storyboards.slice(0, 2), readyShot('c', { sequence: 3 })] });
    await pass(REREAD_MS);
    // `a` and `c` could both be ordered by now. The order sent after the question still holds `a`
    // alone, because the question had named `c` as left out.
    expect(selectedReadyStoryboards(get())).toHaveLength(2);
    get().question!.proceed();
    await pass();
    expect(server.sent(`POST ${CLIPS}/generate`)[0]?.json.clips).toMatchObject([{ storyboard_id: 'a' }]);
  });

  it('is dropped by a reset, which keeps the timeline', async () => {
    const { workspace, get, server } = await openStep({
      videoGeneration: { timeline: [storedClip('c', 0, 5)] },
    });
    const answer = server.hold(`${POST}/generate`);
    void generateStoryboards(workspace);
    await pass();
    // The order is still unanswered at this point, so its shots arrive after the reset and must be
    // ignored.
    resetStoryboards(workspace);
    await answer({ storyboards: [readyShot('late')] });
    expect(get()).toMatchObject({ step: 2, storyboards: [], storyboardGenerationInput: null });
    // The draft on the server is checked too, since a reset that emptied the timeline there would
    // lose the user's cut.
    expect(server.draftOf('p')).toMatchObject({
      storyboards: [],
      videoGeneration: { timeline: [{ clip_id: 'c' }] },
    });
  });
});

it('leads back to the scripts on every device after a reset that was saved only at the next start', async () => {
  const { workspace, get, server, open } = await openStep({
    storyboardGenerationInput: { clientRequestId: 'r', status: 'succeeded' },
  });
  // Saves the clip settings of the shots.
  await pass(1000);
  // From here on saves fail, so the reset exists on this device only until the connection is back.
  const reconnect = server.cut('PATCH');
  resetStoryboards(workspace);
  await pass(3000);
  // Drops the stores in memory, as a page that is closed would. The next `open` has to find the
  // unsaved reset by itself.
  disposeUserStores();
  reconnect();
  await open('p');
  expect(get()).toMatchObject({ step: 2, storyboards: [] });
  await pass(5000);
  // The step has to reach the project record as well, because other devices start from there.
  expect(server.projects.get('p')).toMatchObject({ current_step: 2 });
});

it('mentions the videos that were ordered elsewhere in the question before a reset', async () => {
  const { workspace, server, get } = await openStep();
  const asked = async () => {
    // Clears the previous question, so that the message returned can't be a leftover from the last
    // call.
    workspace.set({ question: null });
    void askToResetStoryboards(workspace);
    await pass(3000);
    return get().question?.message;
  };
  const question = mvText('reset_storyboard_confirm_message');
  expect(await asked()).toBe(question);
  // A finished and a running video both count, which gives the 2 in the message.
  const tasks = [clipTask('a'), clipTask('b', { status: 'processing', output_url: '' })];
  server.answer(`GET ${CLIPS}/tasks`, { tasks });
  const videos = mvText('reset_storyboard_videos', { count: 2 });
  expect(await asked()).toBe(`${videos}\n${question}`);

  // With the task list unanswered, the question must still appear within the wait and use the two
  // tasks known already.
  const answer = server.hold(`GET ${CLIPS}/tasks`);
  expect(await asked()).toBe(`${videos}\n${question}`);
  // An empty list that arrives late must not wipe out the known tasks.
  await answer({ tasks: [] });
  expect(workspace.get().clipTasks).toHaveLength(2);
});

it('asks again before a reset if videos were ordered elsewhere while the question was open', async () => {
  const { workspace, server, get } = await openStep();
  const confirm = async () => {
    const { question } = get();
    // The question is removed before `proceed` runs, so one that is found afterwards was newly
    // asked.
    workspace.set({ question: null });
    question?.proceed();
    await pass(3000);
  };
  void askToResetStoryboards(workspace);
  await pass(3000);
  // The video turns up after the first question, which didn't mention it. The first confirmation
  // must therefore ask again and delete nothing, and only the second one resets.
  server.answer(`GET ${CLIPS}/tasks`, { tasks: [clipTask('a')] });
  await confirm();
  expect(get().question?.message).toContain(mvText('reset_storyboard_videos', { count: 1 }));
  expect(get().storyboards).not.toEqual([]);
  await confirm();
  expect(get().storyboards).toEqual([]);
});

describe('one storyboard', () => {
  it('shows a new mode at once and saves nothing over it, and gets its old frames back after a refusal', async () => {
    const { workspace, get, server } = await openStep();
    // Kept from before the change, to compare the whole shot after the refusal.
    const [shot] = get().storyboards;
    const answer = server.hold(`${POST}/adjust`);
    void changeGenerationMode(workspace, shot!, 'first_last_frame');
    // Ignored, because the answer to the first change would overwrite it.
    void changeMusicAudioInput(workspace, get().storyboards[0]!, 'lip_sync');
    // Changes the draft of the project, which gives the page something to save while the
    // adjustment is open.
    toggleStoryboardSelection(workspace, 'b');
    await pass(5000);
    expect(get().storyboards[0]).toMatchObject({ image_status: 'pending', last_frame_status: 'pending' });
    // No save may go out in these 5 seconds, as it would write the provisional frame states over
    // the project. The single adjustment shows that the audio change was ignored.
    expect([server.sent('PATCH'), server.sent(`${POST}/adjust`).length]).toEqual([[], 1]);
    await answer(POINTS_REFUSAL, 402);
    expect(get().storyboards[0]).toEqual(shot);
    expect(get().storyboardError).not.toBe('');
  });

  it('sends a new audio purpose without new frames, and the same one not at all', async () => {
    const { workspace, get, server } = await openStep({
      storyboards: [readyShot('a', { music_audio_input: { reason: 'why' } })],
    });
    // The purpose is already empty, so nothing is sent. The list below holds only the second
    // change.
    await changeMusicAudioInput(workspace, get().storyboards[0]!, '');
    await changeMusicAudioInput(workspace, get().storyboards[0]!, 'lip_sync');
    // A purpose that isn't empty turns `enabled` on, and the stored `reason` must survive the
    // change.
    expect(server.sent(POST).map(({ json }) => json)).toMatchObject([
      {
        regenerate_image: false,
        storyboard: { music_audio_input: { enabled: true, purpose: 'lip_sync', reason: 'why' } },
      },
    ]);
  });

  it('is not changed by a late answer for a storyboard with the same id in another project', async () => {
    const { workspace, get, server, open } = await openStep({
      storyboards: [storedShot('a', { image_status: 'failed' })],
    });
    const answer = server.hold(`${POST}/retry-image`);
    void retryStoryboardImage(workspace, get().storyboards[0]!);
    await pass();
    // The other project has a failed shot `a` as well, so matching by id alone would put the
    // answer into the wrong project.
    await open('q');
    await answer({ storyboard: readyShot('a') });
    expect(get().storyboards[0]?.image_status).toBe('failed');
  });

  it("is edited as a version once it has a video, and its text edit ends another shot's version edit", async () => {
    const { workspace, get } = await openStep({}, [clipTask('a')]);
    toggleEditing(workspace, get().storyboards[0]!);
    // `a` has a finished clip, so editing opens the version editor. `b` has none and gets a plain
    // text draft, which closes that editor.
    expect(get().versionEditor?.context).toMatchObject({ operation: 'replace', versionId: 'a:version:1' });
    toggleEditing(workspace, get().storyboards[1]!);
    // Full-width commas, slashes and plain commas all separate tags. The space is trimmed, the
    // empty entry between the two commas is dropped, and `7` falls away because six tags are kept.
    changeTagsText(workspace, '1，2/ 3,,4,5,6,7');
    expect(get()).toMatchObject({
      versionEditor: null,
      showAdjustmentChoice: false,
      editDraft: { id: 'b', tags: [...'123456'] },
    });
  });
});

// The second row adds a typed text to the tick, so that two kinds of unsaved change have to
// survive.
it.each([
  ['a tick', () => {}],
  ['a tick and a typed text', (workspace: Workspace) => workspace.set({ creativeBrief: 'Typed' })],
])('keeps a material that arrives after the project was left, and %s', async (_name, type) => {
  const { workspace, get, server, open } = await openStep({
    selectedStoryboards: ['a'],
    storyboardGenerationInput: { clientRequestId: 'design', status: 'succeeded' },
  });
  const answer = server.hold(`POST ${CLIPS}/storyboards/assets`);
  const material = { storyboardId: 'a', target: 'reference_video' } as const;
  void updateStoryboardMaterial(workspace, material, {
    action: 'set',
    source_type: 'mv_work',
    source_id: '1',
  });
  await pass();
  toggleStoryboardSelection(workspace, 'b');
  type(workspace);
  // Read before leaving, since the first row types nothing and expects whatever text the project
  // had.
  const { creativeBrief } = get();
  leaveProject(workspace);
  await pass();
  const reference_video_assets = [{ source_type: 'mv_work', source_id: '1', trim_end_ms: 5000 }];
  // The server already holds the new material while its answer is still held back and the page has
  // been left.
  server.writeDraft('p', { storyboards: [readyShot('a', { reference_video_assets }), readyShot('b')] });
  await answer({});
  await open('p');
  await pass(2000);
  // Both sides must survive: the local tick and text, and the material that the server added. A
  // save of the old storyboards would have removed the latter.
  expect(server.draftOf('p')).toMatchObject({
    creativeBrief,
    selectedStoryboards: ['a', 'b'],
    storyboards: [{ reference_video_assets: [{ source_id: '1' }] }, {}],
  });
});

it('keeps the unfinished edit of each storyboard', async () => {
  const { workspace, get, open } = await openStep();
  // Leaves and reopens the project after each edit, so the second draft must not replace the first
  // one.
  for (const index of [0, 1]) {
    toggleEditing(workspace, get().storyboards[index]!);
    changeEditDraft(workspace, { title: `Typed ${index}` });
    leaveProject(workspace);
    await open('p');
  }
  openStoryboard(workspace, get().storyboards[0]!);
  expect(get().editDraft).toMatchObject({ id: 'a', title: 'Typed 0' });
  // The edit is still open, as after closing the dialog of a save that is then refused.
  openStoryboard(workspace, get().storyboards[1]!);
  closeStoryboard(workspace);
  openStoryboard(workspace, get().storyboards[0]!);
  expect(get().editDraft).toMatchObject({ id: 'a', title: 'Typed 0' });
  toggleEditing(workspace, get().storyboards[1]!);
  expect(get().editDraft).toMatchObject({ id: 'b', title: 'Typed 1' });
});

it('clearing the selection leaves the shots whose video is finished or under way', async () => {
  // `a` failed and may be cleared, while `b` is being rendered. `b` stays although only `a` was
  // stored as selected.
  const tasks = [clipTask('a', { status: 'failed' }), clipTask('b', { status: 'processing' })];
  const { workspace, get } = await openStep({ selectedStoryboards: ['a'] }, tasks);
  selectAllStoryboards(workspace, false);
  expect(get().selectedStoryboards).toEqual(['b']);
});
