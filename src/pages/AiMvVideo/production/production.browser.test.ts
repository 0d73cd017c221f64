/*
 * Runs the edits and requests of the beat plan against a simulated server, and checks what the
 * workspace holds afterwards. The cases are mostly conflicts: refused or lost confirmations,
 * changes from another device, and answers that arrive out of order. Each test opens its own
 * script step, and the number of requests sent matters as much as the resulting state.
 */
import { BRANCH, setUpScriptStep, storedBeatPlan, storedBundle } from '@testing/mvScriptStep';
import { pass } from '@testing/mvWorkspace';
import { expect, it } from 'vitest';
import { normalizeAudioAnalysis } from '@/services/mv/model/song/audioAnalysis';
import { mvText } from '../store/texts';
import { changeBeatSegment, changeBeatSegmentBoundary, restoreBeatSegmentPlan } from './planEdits';
import {
  confirmBeatSegmentPlan,
  ensureProduction,
  generateBeatSegmentPlan,
  saveBeatSegmentPlan,
} from './productionRequests';
import { timelineMarks } from './timelineMarks';

/**
 * Gives each test a workspace with a stored plan and scenes unless the test passes other drafts.
 */
const openStep = setUpScriptStep();

it('makes an edited plan a draft without scenes, keeps it over a re-read, and restores only its times', async () => {
  const { workspace, get } = await openStep();
  expect(get().scenePlan).not.toBeNull();
  // Moves the end of the first segment from 8000 to 9000, and the start of the second with it. The
  // restore below brings back 8000 but leaves "Snow" alone, since it resets times and not texts.
  changeBeatSegmentBoundary(workspace, 0, 9000);
  changeBeatSegment(workspace, 1, { visual_description: 'Snow' });
  await ensureProduction(workspace);
  expect(get()).toMatchObject({
    scenePlan: null,
    beatSegmentPlan: { status: 'draft', segments: [{ end_ms: 9000 }, { start_ms: 9000 }] },
  });
  restoreBeatSegmentPlan(workspace);
  expect(get().beatSegmentPlan!.segments[1]).toMatchObject({ start_ms: 8000, visual_description: 'Snow' });
});

it('keeps the edits when a confirmation is refused, and takes the server’s plan when it is accepted', async () => {
  const { workspace, server, get } = await openStep();
  changeBeatSegmentBoundary(workspace, 0, 9000);
  server.answer(`PUT ${BRANCH}`, {}, 409);
  await saveBeatSegmentPlan(workspace);
  // The error and the edited time are compared together: the message must appear without the edit
  // being rolled back to 8000.
  expect([get().productionError, get().beatSegmentPlan!.segments[0]!.end_ms]).toEqual([
    mvText('production_save_failed'),
    9000,
  ]);
  server.answer(`PUT ${BRANCH}`, {});
  await saveBeatSegmentPlan(workspace);
  expect(get()).toMatchObject({
    productionError: '',
    productionSaving: false,
    beatSegmentPlan: { status: 'confirmed' },
  });
});

it('confirms edited segments at the first attempt, although another device has confirmed them before', async () => {
  const plan = storedBeatPlan();
  const { workspace, server } = await openStep({ beatSegmentPlan: plan, initialBeatSegmentPlan: plan });
  // The other device's confirmation has raised the stored revision to 2, while this workspace
  // still holds the plan it opened with.
  server.writeDraft('p', { beatSegmentPlan: { ...plan, status: 'confirmed', revision: 2 } });
  changeBeatSegment(workspace, 1, { visual_description: 'Snow' });
  server.answer(`PUT ${BRANCH}`, {}, 409);
  await saveBeatSegmentPlan(workspace);
  await pass();
  // A single 2 means that the newer revision was picked up before the first request, and that the
  // 409 didn't lead to a second one.
  expect(server.sent(`PUT ${BRANCH}`).map(({ json }) => json.expected_revision)).toEqual([2]);
});

it('confirms no segments whose texts another device has changed, but shows these', async () => {
  const plan = storedBeatPlan();
  const { workspace, server, get } = await openStep({ beatSegmentPlan: plan, initialBeatSegmentPlan: plan });
  const [first, second] = plan.segments;
  const segments = [first, { ...second, visual_description: 'From elsewhere' }];
  // The times stay equal and just a text differs, which must be enough to hold back the
  // confirmation.
  server.saveElsewhere('p', { beatSegmentPlan: { ...plan, segments } });
  await saveBeatSegmentPlan(workspace);
  await pass();
  // Nothing is sent, because the user hasn't seen these texts yet. The plan from elsewhere is
  // shown instead.
  expect(server.sent(`PUT ${BRANCH}`)).toEqual([]);
  expect(get().beatSegmentPlan).toMatchObject({ segments: [{}, { visual_description: 'From elsewhere' }] });
});

it('asks before it deletes the scenes that another device has drawn', async () => {
  const { workspace, server, get } = await openStep();
  // Sets the status directly, because an edit through planEdits would discard the scenes and leave
  // nothing to ask about.
  workspace.set({ beatSegmentPlan: { ...get().beatSegmentPlan!, status: 'draft' } });
  confirmBeatSegmentPlan(workspace);
  await pass();
  // The request has to wait for the answer to the question; proceed then sends it exactly once.
  expect(server.sent(`PUT ${BRANCH}`)).toEqual([]);
  get().question!.proceed();
  await pass();
  expect(server.sent(`PUT ${BRANCH}`)).toHaveLength(1);
});

it('names a clip without a description, and takes a plan whose confirmation was lost on its way back', async () => {
  const { workspace, server, get } = await openStep();
  // A blank counts as no description. The message counts from 1, so index 1 is named as number 2.
  changeBeatSegment(workspace, 1, { visual_description: ' ' });
  await saveBeatSegmentPlan(workspace);
  expect(get().productionError).toBe(mvText('beat_segment_visual_required', { number: 2 }));

  changeBeatSegment(workspace, 1, { visual_description: 'Snow' });
  const { segments } = get().beatSegmentPlan!;
  const beat_segment_plan = storedBeatPlan({ segments, revision: 2, status: 'confirmed' });
  // The PUT is cut off, but the server's next answer shows the same segments as confirmed. The
  // save then counts as successful and leaves no error.
  server.answer(`POST ${BRANCH}/production/ensure`, storedBundle({ beat_segment_plan }));
  server.cut(`PUT ${BRANCH}`);
  await saveBeatSegmentPlan(workspace);
  expect(get()).toMatchObject({
    productionError: '',
    beatSegmentPlan: { revision: 2, status: 'confirmed', segments: [{}, { visual_description: 'Snow' }] },
  });
});

it('applies only the newer of two plans', async () => {
  const { workspace, server, get } = await openStep();
  const answers = [];
  for (const _ of ['first', 'second']) {
    // Each answer is held before its request starts, and pass lets the first request go out before
    // the second is held.
    answers.push(server.hold(`POST ${BRANCH}/beat-segment-plan/generate`));
    void generateBeatSegmentPlan(workspace);
    await pass();
  }
  // The first request fails after the second has begun. Its error must not show, and it must not
  // end the loading state that now belongs to the second.
  await answers[0]!({}, 500);
  expect(get()).toMatchObject({ productionError: '', productionLoading: true });
  await answers[1]!(storedBundle({ beat_segment_plan: storedBeatPlan({ revision: 7 }) }));
  expect(get()).toMatchObject({ productionLoading: false, beatSegmentPlan: { revision: 7 } });
});

it('thins a long song’s marks, and keeps the strongest onsets in the order of time', () => {
  // The strength grows with time, so the strongest points are the latest ones.
  const points = (length: number) =>
    Array.from({ length }, (_, time_ms) => ({ time_ms, strength: time_ms / length }));
  const analysis = normalizeAudioAnalysis({
    schema_version: 'v1',
    energy_curve: points(300),
    beats: points(1000),
    onsets: points(200),
  });
  const { energy, beats, onsets } = timelineMarks(analysis!);
  // Of 200 onsets the 90 strongest are those from 110 to 199. The first one being 110 shows that
  // they are back in the order of time, as sorting by strength would put 199 first. The 84 beats
  // are what every twelfth of 1000 gives, from 0 to 996.
  expect([energy.length, beats.length, onsets.length, onsets[0]!.timeMs]).toEqual([100, 84, 90, 110]);
});
