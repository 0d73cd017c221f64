/*
 * Runs the clip flow in a browser against a scripted server: submitting first clips, following
 * their tasks by polling, refreshing on return and retrying. Each test opens the step with
 * `openStep`, sets answers for request keys such as `GENERATE` and `TASKS`, moves time on with
 * `pass` where a wait matters, and then checks the workspace state or the requests that were sent.
 * An answer has to be set before the action or the wait that triggers its request.
 */
import { CLIPS, clipTask, readyShot, setUpClipSteps } from '@testing/mvClipSteps';
import { POINTS_REFUSAL } from '@testing/mvScriptStep';
import { pass } from '@testing/mvWorkspace';
import { expect, it } from 'vitest';
import { recordList } from '@/services/mv/model/fields';
import { failureText } from '../store/texts';
import { retryTask } from './clipRequests';
import { reloadTasks } from './clipTasks';
import { settingFor, versionsOf } from './selectors';
import { submitSelectedClips } from './submitSelectedClips';
import { summarizeVersion } from './versionSummary';

const GENERATE = `POST ${CLIPS}/generate`;
const TASKS = `GET ${CLIPS}/tasks`;
const openStep = setUpClipSteps();

// Of 27 shots, s0 has a finished clip and s1 a queued one, so both are left out. The first version
// of s2 failed, so s2 is sent although its second version has a video. That leaves 25 shots: s2 to
// s25 fill a batch of 24 and s26 goes alone.
it('sends only the shots that lack a first version, 24 at a time, once for two presses', async () => {
  const ids = Array.from({ length: 27 }, (_, index) => `s${index}`);
  const { workspace, server } = await openStep({ storyboards: ids.map((id) => readyShot(id)) }, [
    clipTask('s0'),
    clipTask('s1', { status: 'queued' }),
    clipTask('s2', { id: 'second', storyboard_version_id: 'v2', storyboard_version_number: 2 }),
    clipTask('s2', { status: 'failed' }),
  ]);
  server.answer(GENERATE, { tasks: [clipTask('s2')] });
  // Both calls start before either has an answer, so the second must be stopped by
  // `clipsSubmitting`; otherwise the shots would be ordered twice.
  await Promise.all([submitSelectedClips(workspace), submitSelectedClips(workspace)]);

  const requests = server.sent(GENERATE).map(({ json }) => json);
  const batches = requests.map(({ clips }) => recordList(clips).map((clip) => clip.storyboard_id));
  expect(batches).toEqual([ids.slice(2, 26), ['s26']]);
  // Batches need ids of their own, or the second could be taken for a repeat of the first.
  expect(requests[0]?.client_request_id).not.toBe(requests[1]?.client_request_id);
  expect(server.projects.get('p')?.current_step).toBe(4);
});

it.each([
  ['refused', 0, POINTS_REFUSAL],
  ['cut off for minutes', 5 * 60_000, null],
])('shows a first submission that was %s on the third step', async (_name, waitMs, refusal) => {
  const { workspace, get, server } = await openStep();
  if (refusal) server.answer(GENERATE, refusal, 402);
  else server.cut(GENERATE);
  void submitSelectedClips(workspace);
  await pass(waitMs);
  // A cut connection has no response body, so the expected text comes from a `TypeError`, the
  // error with which `fetch` rejects on a network failure.
  const storyboardError = failureText(refusal ?? new TypeError(), 'video_task_failed');
  expect(get()).toMatchObject({ step: 3, clipsSubmitting: false, storyboardError });
});

it('follows a paid clip also when the list of tasks could not be read after it', async () => {
  const { workspace, get, server } = await openStep();
  server.answer(GENERATE, { tasks: [clipTask('a', { status: 'queued' })] });
  // Only the reload right after the submission fails. The queued task from the answer must then be
  // in the list already, as polling starts only for an active task.
  server.cut(TASKS, { once: true });
  await submitSelectedClips(workspace);
  server.answer(TASKS, { tasks: [clipTask('a')] });
  await pass(2000);
  expect(get().clipTasks).toMatchObject([{ status: 'succeeded' }]);
});

it('a late answer to a submission does not change the step of another project', async () => {
  const { workspace, get, server, open } = await openStep();
  const answer = server.hold(GENERATE);
  void submitSelectedClips(workspace);
  await pass();
  // Switching while the answer is held makes `isCurrent` false in `submit`, so step 4 must not be
  // written to project q.
  await open('q');
  await answer({ tasks: [clipTask('a')] });
  expect(get()).toMatchObject({ clipsSubmitting: false, project: { id: 'q', currentStep: 3 } });
});

it('polls while any task runs, also after a failed load, and then stops', async () => {
  const { get, server } = await openStep({}, [clipTask('', { kind: 'export', status: 'processing' })]);
  server.answer(TASKS, null);
  await pass(2000);
  expect(get()).toMatchObject({ clipError: '', clipTasks: [{ kind: 'export' }] });
  server.answer(TASKS, { tasks: [clipTask('a')] });
  await pass(20_000);
  // One load on opening, a failed poll at 2 s and a poll at 4 s that finds the clip finished make
  // three. The remaining time must add none.
  expect(server.sent(TASKS)).toHaveLength(3);
});

it('shows the versions of another device when the user returns', async () => {
  // The only task is finished, so no polling runs and the second clip can arrive only through the
  // focus event.
  const { get, server } = await openStep({}, [clipTask('a')]);
  server.answer(TASKS, { tasks: [clipTask('a'), clipTask('b')] });
  window.dispatchEvent(new Event('focus'));
  await pass();
  expect(get().clipTasks).toHaveLength(2);
});

it('keeps the old video while a newer rendering of its version fails, and the error until the next action', async () => {
  const failed = clipTask('a', { id: 'newer', status: 'failed', output_url: '', error_message: 'x' });
  const { workspace, get, server } = await openStep({}, [failed, clipTask('a')]);
  const [shot] = get().storyboards;
  const summary = summarizeVersion(versionsOf(get(), 'a')[0]!, shot!, settingFor(get(), shot!));
  expect(summary).toMatchObject({
    latestTask: { id: 'newer', status: 'failed' },
    videoUrl: expect.stringContaining('clip'),
  });

  server.answer(`POST ${CLIPS}/tasks`, POINTS_REFUSAL, 402);
  await retryTask(workspace, 'newer');
  const refusal = failureText(POINTS_REFUSAL, 'video_task_failed');
  // A successful reload replaces the tasks but leaves `clipError` alone, so the refusal stays
  // readable.
  await reloadTasks(workspace);
  expect(get().clipError).toBe(refusal);
});

it('retries a task once while its retry runs', async () => {
  const { workspace, get, server } = await openStep();
  const answer = server.hold(`POST ${CLIPS}/tasks/t/retry`);
  void retryTask(workspace, 't');
  void retryTask(workspace, 't');
  await pass();
  // The second call must neither add the id again nor send a request.
  expect(get().retryingTaskIds).toEqual(['t']);
  await answer({});
  expect(get().retryingTaskIds).toEqual([]);
  expect(server.sent(`POST ${CLIPS}/tasks`)).toHaveLength(1);
});
