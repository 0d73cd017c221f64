/*
 * Runs the job list, submission, cancelling and polling together against the simulated server of
 * the test world, with the list in real `localStorage`. Each test starts as a new account with no
 * stored jobs. Where the server's answer matters, a test queues it beforehand as a one-off fault;
 * what is left of these is cleared afterwards.
 */
import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { parseMembershipError } from '@/services/membership/errors';
import { listActiveMusicJobs, listResumableMusicJobs, upsertMusicJob } from './jobList';
import { cancelMusicJob, submitLyricsJob, submitMusicJob } from './musicJobs';
import { pollMusicJob, resumeMusicJobs } from './polling';

const JOBS = '/api/role/music/jobs';
const LIST_KEY = 'vesaro_music_generation_jobs_v1';

/**
 * Reads the raw storage, because `listActiveMusicJobs` would hide a finished job that is still
 * stored. The list must have been written before: without the key, this throws.
 */
const storedIds = (): string[] =>
  JSON.parse(localStorage.getItem(LIST_KEY)!).map(({ id }: { id: string }) => id);
/**
 * The body needs `ok: true` and a job with an id, or `requestJob` rejects it. It is used up by one
 * request, so the next one to this path gets the world's own answer.
 */
const answerWith = (path: string, job: object) =>
  world.addFault({ path: JOBS + path, times: 1, status: 200, body: { ok: true, job } });

beforeEach(async () => {
  // The key names no account, so signing in anew wouldn't empty the list.
  localStorage.removeItem(LIST_KEY);
  await signInAsNewAccount();
});
afterEach(() => world.clearFaults());

test('a job keeps its kind and owner through its polls, and leaves the list when it has succeeded', async () => {
  const job = await submitLyricsJob({ prompt: '海边的夏天' });
  await answerWith(`/${job.id}`, { id: job.id, status: 'running' });
  await world.advanceClock(10_000);
  const seen: string[] = [];
  // The first request gets the queued "running", the second the world's own answer. An interval of
  // 0 is raised to 500 ms by `pollMusicJob`.
  const last = await pollMusicJob(job.id, { intervalMs: 0, onUpdate: ({ status }) => seen.push(status) });
  expect(seen).toEqual(['running', 'succeeded']);
  // The queued answer holds only an id and a status. The kind and owner survive because
  // `upsertMusicJob` spreads each reply over the stored copy.
  expect(last).toMatchObject({
    client_kind: 'lyrics',
    client_uid: job.client_uid,
    lyrics: expect.any(String),
  });
  expect(storedIds()).toEqual([]);
});

test('only its own account and page resume a job', async () => {
  await answerWith('', { id: 'mine', status: 'queued' });
  // The role id contains "cover", which makes this a job of the kind `cover`.
  await submitMusicJob({ role_id: 'music_composer_cover' });
  // Without a `client_uid`, a job is offered to whichever account is signed in.
  upsertMusicJob({ id: 'unowned', status: 'queued', client_kind: 'cover' });
  expect(listResumableMusicJobs(['cover'])).toMatchObject([{ id: 'mine' }, { id: 'unowned' }]);
  expect(listResumableMusicJobs(['music'])).toEqual([]);
  await signInAsNewAccount();
  expect(listResumableMusicJobs(['cover'])).toMatchObject([{ id: 'unowned' }]);
});

test('an aborted poll leaves its job resumable, and only an accepted cancel removes it', async () => {
  upsertMusicJob({ id: 'slow', status: 'queued' });
  await expect(pollMusicJob('slow', { signal: AbortSignal.abort() })).rejects.toMatchObject({
    name: 'AbortError',
  });
  // "reconciling" isn't a terminal status, so the job stays in the list, with its new status, and
  // can still be followed.
  await answerWith('/slow/cancel', { id: 'slow', status: 'reconciling' });
  await cancelMusicJob('slow');
  expect(listActiveMusicJobs()).toEqual([{ id: 'slow', status: 'reconciling' }]);
  await answerWith('/slow/cancel', { id: 'slow', status: 'cancelled' });
  await cancelMusicJob('slow');
  expect(storedIds()).toEqual([]);
});

test('a job that the service has forgotten leaves the list', async () => {
  upsertMusicJob({ id: 'forgotten', status: 'queued' });
  // The world has never seen this id and answers 404, the only refusal at which `pollMusicJob`
  // removes a job.
  await expect(pollMusicJob('forgotten')).rejects.toMatchObject({ status: 404 });
  expect(storedIds()).toEqual([]);
});

test('resuming outlasts a poll that fails; a failed job stays stored but is not active', async () => {
  const unreachable = upsertMusicJob({ id: 'unreachable', status: 'queued' });
  await world.addFault({ path: `${JOBS}/unreachable`, status: 403 });
  upsertMusicJob({ id: 'doomed', status: 'queued' });
  await answerWith('/doomed', { id: 'doomed', status: 'failed' });
  // The 403 is caught for its own job alone, which comes back as it was passed in. The results are
  // in the order of the jobs, not of their answers.
  expect(await resumeMusicJobs()).toEqual([unreachable, { id: 'doomed', status: 'failed' }]);
  expect([storedIds(), listActiveMusicJobs()]).toEqual([['unreachable', 'doomed'], [unreachable]]);
});

test('a structured refusal keeps its code', async () => {
  // `asMessage` turns this object into JSON text, in which `parseMembershipError` must find the
  // code again.
  const detail = { code: 'MEMBERSHIP_POINTS_INSUFFICIENT', message: '积分不足' };
  await world.addFault({ path: JOBS, status: 402, body: { ok: false, detail } });
  const error = await submitLyricsJob({}).catch((refusal) => refusal);
  expect([error.status, parseMembershipError(error)?.code]).toEqual([402, detail.code]);
});

test('the list survives damage and keeps the newest 30 jobs', () => {
  // Neither entry has a string as its id, so both are dropped when the list is read. Of the 31
  // jobs then added, `job-0` to `job-30`, the last 30 are kept, which makes `job-1` the first.
  localStorage.setItem(LIST_KEY, '[null, {"id": 7}]');
  for (let index = 0; index <= 30; index++) upsertMusicJob({ id: `job-${index}`, status: 'queued' });
  expect([storedIds().length, storedIds()[0]]).toEqual([30, 'job-1']);
});
