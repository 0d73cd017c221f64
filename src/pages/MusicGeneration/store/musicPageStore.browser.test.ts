/*
 * Runs the page's store against a simulated service and checks what the user sees and what stays
 * in storage when runs are cut off, cancelled, slept through or followed by a reload. Faults added
 * to `world` break or hold single requests, and `disposeUserStores` plays the reload, after which
 * `state()` works on a store rebuilt from storage. Timers are faked, so longer flows go through
 * `finish` or `turnClocksUntil`, which turn the clock while they wait. The services have a clock
 * of their own, which `world.advanceClock` moves separately.
 */
import { allHealthy } from '@testing/capabilities';
import { turnClocksUntil } from '@testing/turnClocksUntil';
import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { getAuthUid } from '@/platform/storedSession';
import { friendlyErrorMessage, MEMBERSHIP_ERROR_CODES } from '@/services/membership/errors';
import { listResumableMusicJobs } from '@/services/music/jobs/jobList';
import { unknownCapabilities } from '@/services/music/model/capabilities';
import { renameMusic } from '@/services/music/musicLibrary';
import { getUserScopedItem, setUserScopedItem } from '@/services/music/musicPageKeys';
import { announceSongChange } from '@/services/music/songChanges';
import { deleteVaultMusic } from '@/services/vault/musicVault';
import type { Fault } from '../../../../cloud/controls/client';
import type { MusicForm } from '../form/form';
import { musicPageStore } from './musicPageStore';

const JOBS = '/api/role/music/jobs';
const EXPIRED_TEXT = '上次生成的音乐已不在创作仓库，未保存的音乐会在24小时后失效。';
const HEALTHY = allHealthy();
const NO_POINTS = 'MEMBERSHIP_POINTS_INSUFFICIENT';
/**
 * `times: 1` uses the fault up after one order, so with two songs only one of them is hit.
 */
const SUBMISSION = { method: 'POST', path: `*${JOBS}`, times: 1 };
const refusal = (code: string): Fault => ({
  ...SUBMISSION,
  status: 402,
  body: { ok: false, detail: { code } },
});

/**
 * Looked up again on each call, because a store kept in a variable would be the old one after
 * `disposeUserStores` or a new sign-in.
 */
const state = () => musicPageStore(getAuthUid()!).getState();
/**
 * Earlier songs come first and the current one last. An empty place or a song without a vault id
 * adds nothing.
 */
const shownIds = () => [...state().previous, state().current].flatMap((song) => song?.vaultItemId ?? []);
/**
 * Gives null both for a record that was never written and for one stored as null.
 */
const pendingRun = () => JSON.parse(getUserScopedItem('vm_pending_gen') ?? 'null');
/**
 * Matches the end of the path, so the jobs path counts song orders only and leaves out posts to
 * `/lyrics` and `/cancel` below it.
 */
const posts = async (path: string) =>
  (await world.calls()).filter((call) => call.method === 'POST' && call.path.endsWith(path));

/**
 * Awaiting such work directly could hang, since its delays use the faked `setTimeout`. The clock
 * is turned until the promise has settled, either way.
 */
async function finish(work: Promise<unknown>): Promise<void> {
  const settled = vi.fn();
  void work.finally(settled);
  await turnClocksUntil(() => settled.mock.calls.length);
}

/**
 * Starts from a valid form with lyrics, so no lyrics are ordered unless a test empties them, and
 * it accepts the price at once.
 */
function startRun(count: number, form: Partial<MusicForm> = {}): Promise<void> {
  const { updateForm, setGenerationCount, generateMusic } = state().actions;
  updateForm({ creationMode: 'pro', prompt: '夏夜沿着海岸线开车', lyrics: '啦啦啦', ...form });
  setGenerationCount(count);
  return generateMusic(HEALTHY, async () => true);
}

/** Resolves once the page polls a job that never ends. */
async function startEndlessRun() {
  await world.addFault({
    path: JOBS,
    status: 200,
    body: { ok: true, job: { id: 'endless', status: 'queued' } },
  });
  const run = startRun(1, { musicModel: 'm0' });
  await expect.poll(() => state().overlayStatus).toBe('queued');
  // Wrapped in an object, because an async function that returned the promise itself would wait
  // for the endless run.
  return { run };
}

beforeEach(async () => {
  localStorage.removeItem('vesaro_music_generation_jobs_v1');
  await signInAsNewAccount();
  // Drops the calls made by signing in, so that each test counts only its own.
  await world.forgetCalls();
  // `Date` stays real, so turning the timers doesn't age a run. Tests that need an expired one
  // change `Date.now` or the stored `since`.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(async () => {
  disposeUserStores();
  vi.restoreAllMocks();
  vi.useRealTimers();
  await world.letGo();
  await world.clearFaults();
});

test.each([
  ['are written first', [], false],
  ['are left to the model when that fails', [{ path: `${JOBS}/lyrics`, status: 400 }], true],
])('missing lyrics %s', async (_name, faults, isLeftToModel) => {
  for (const fault of faults) await world.addFault(fault);
  await finish(startRun(1, { lyrics: '' }));
  const [submission] = await posts(JOBS);
  // Lyrics that were written also appear in the form. When writing fails the form stays empty, and
  // the order asks the model for them through `lyrics_optimizer`.
  expect(state().form.lyrics === '').toBe(isLeftToModel);
  expect(submission!.json).toMatchObject({
    music_params: { music_lyrics: state().form.lyrics, lyrics_optimizer: isLeftToModel },
  });
  expect([shownIds().length, state().error, pendingRun()]).toEqual([1, '', null]);
});

test('lyrics that were requested before a reload are still generated, and charged once', async () => {
  // The order arrives but its answer is lost, so the page can't know that the lyrics are already
  // being written.
  await world.addFault({ path: `${JOBS}/lyrics`, cut: 'answer' });
  state().actions.updateForm({ creationMode: 'pro', prompt: '夏夜沿着海岸线开车' });
  state().actions.setLyricsVersion('v1');
  void state().actions.generateLyrics(HEALTHY);
  await expect.poll(() => posts('/lyrics')).toHaveLength(1);

  disposeUserStores();
  const visit = state().actions.beginVisit();
  await expect.poll(() => state().lyricsBusy).toBe(true);
  await world.clearFaults();
  await finish(visit);
  expect(state().form.lyrics).toContain('[Chorus]');
  const orders = (await posts('/lyrics')).map(({ json }) => json as Record<string, string>);
  // The order may be posted several times, so distinct request ids are counted and not posts. One
  // id means that the reload repeated the same order.
  expect(new Set(orders.map((order) => order.client_request_id)).size).toBe(1);
  // The version was chosen before the reload, so it can only have come from the stored request.
  expect(orders.at(-1)!.version).toBe('v1');
});

test('an unavailable model and every refusal show a message and keep the form', async () => {
  await state().actions.generateMusic(unknownCapabilities(), async () => true);
  expect(state().error).toBe('能力状态暂不可用');
  for (const code of MEMBERSHIP_ERROR_CODES) {
    await world.addFault(refusal(code));
    // Awaited without turning the clock, so this also shows that a refused run ends without
    // waiting for a timer.
    await startRun(1);
    expect(state()).toMatchObject({
      generating: false,
      error: friendlyErrorMessage(code, '?'),
      form: { lyrics: '啦啦啦' },
    });
    expect(pendingRun()).toBeNull();
  }
});

test('no song is ordered at a price that the user has not seen; the last one and new lyrics stay', async () => {
  await finish(startRun(1));
  const { current } = state();
  state().actions.updateForm({ lyrics: '' });
  const confirmPrice = vi.fn(async () => {
    // Checked inside the callback, because the point is that the lyrics are already there when the
    // price is confirmed.
    expect(state().form.lyrics, 'free uses can be spent while lyrics are written').toContain('[Chorus]');
    return false;
  });
  await finish(state().actions.generateMusic(HEALTHY, confirmPrice));
  expect(confirmPrice).toHaveBeenCalledOnce();
  expect(state()).toMatchObject({ current, generating: false, error: '', unsentSongs: 0 });
  expect(state().form.lyrics).toContain('[Chorus]');
  // The one order is that of the first run. The second run stopped at the price.
  expect(await posts(JOBS)).toHaveLength(1);

  await finish(state().actions.beginVisit());
  expect(state().unsentSongs, 'a user who left before the check learns of it').toBe(1);
});

// The last column is the number of songs still pending afterwards. Refused and failed songs leave
// none, since their fate is known, while two lost ones both stay.
test.each<[string, Fault[], string, number]>([
  ['one refused', [refusal(NO_POINTS)], `1/2 首生成成功 · ${friendlyErrorMessage(NO_POINTS, '?')}`, 0],
  ['one failed', [{ ...SUBMISSION, status: 400 }], '1/2 首生成成功 · 1 首失败', 0],
  ['both failed', [{ ...SUBMISSION, status: 400, times: 2 }], '平台链接异常，请稍后重试', 0],
  [
    'both lost',
    [{ method: 'POST', path: JOBS, cut: true }],
    '网络异常中断，歌曲可能仍在后台生成，成功后将自动恢复到当前页面',
    2,
  ],
])('two songs, %s', async (_name, faults, error, outstanding) => {
  for (const fault of faults) await world.addFault(fault);
  await finish(startRun(2));
  expect([state().error, pendingRun()?.count ?? 0]).toEqual([error, outstanding]);
});

test('songs whose connection broke are shown after a restart, each once', async () => {
  // Only reading is cut, so both orders arrive but the page never learns how they end.
  await world.addFault({ method: 'GET', path: '/api/role/music/', cut: true });
  void startRun(2);
  await turnClocksUntil(async () => (await posts(JOBS)).length === 2);
  expect([shownIds(), pendingRun().count]).toEqual([[], 2]);

  disposeUserStores();
  await world.clearFaults();
  const { beginVisit, startRecoveryLoop } = state().actions;
  // The loop and the visit run side by side and can both come upon the same song, so two ids at
  // the end mean that neither was added twice.
  const stopRecovery = startRecoveryLoop();
  await finish(beginVisit());
  await turnClocksUntil(() => !pendingRun());
  stopRecovery();
  expect(shownIds()).toHaveLength(2);
  await expect.poll(state).toMatchObject({ generating: false, recovering: false, error: '' });
});

test('songs that were finished while the phone slept through the time limit are shown', async () => {
  const run = startRun(2, { musicModel: 'm0' });
  const isAccepted = (id: string) =>
    listResumableMusicJobs(['music']).some((job) => job.client_request_id === id);
  // Waits for the last of the two orders, so that both songs are with the service before the
  // connection breaks.
  await turnClocksUntil(() => isAccepted(pendingRun()?.requestIds.at(-1)));
  await world.addFault({ method: 'GET', path: '/api/role/music/', cut: true });
  // Moves the timers by 35 minutes while reading fails. The run must still be going afterwards and
  // not have given up at its limit.
  await vi.advanceTimersByTimeAsync(35 * 60_000);
  expect(state().generating).toBe(true);
  await world.clearFaults();
  await finish(run);
  expect([shownIds().length, state().error, pendingRun()]).toEqual([2, '', null]);
});

test.each([
  ['an hour', 1, 2, '网络曾中断,已为你找回本次生成的歌曲'],
  ['two days', 48, 0, EXPIRED_TEXT],
])(
  'after %s away, an app that was killed right after the order tells what became of its songs',
  async (_name, hours, songs, message) => {
    await world.addFault({ path: `*${JOBS}`, cut: 'answer' });
    void startRun(2, { musicModel: 'm0' });
    await expect.poll(() => posts(JOBS)).toHaveLength(1);
    // The record as it was when only the first order had gone out. It is put back below to stand
    // for the lost write.
    const afterFirst = pendingRun();
    // The first song's order may be repeated before the second is sent.
    await turnClocksUntil(async () => {
      const orders = (await posts(JOBS)).map(({ json }) => json as { client_request_id: string });
      return new Set(orders.map((order) => order.client_request_id)).size === 2;
    });
    disposeUserStores();
    await world.clearFaults();
    // The kill has also undone the last write.
    const since = afterFirst.since - hours * 3_600_000;
    setUserScopedItem('vm_pending_gen', JSON.stringify({ ...afterFirst, since }));
    // Belongs to the older record too: one of two songs not yet sent, although both were.
    setUserScopedItem('vm_unsent_songs', '1');
    await world.advanceClock(hours * 3_600_000);

    await finish(state().actions.beginVisit());
    const stopRecovery = state().actions.startRecoveryLoop();
    await expect
      .poll(() => [state()[songs ? 'notice' : 'error'], shownIds().length, pendingRun()])
      .toEqual([message, songs, null]);
    stopRecovery();
    // Finding both songs corrects the outdated count to 0. After two days nothing is found to
    // correct it, so it stays 1.
    expect(state()).toMatchObject({ recovering: false, unsentSongs: songs ? 0 : 1 });
  },
);

test('a song whose order the killed app had no time to record is not reported as unsent', async () => {
  void startRun(1, { musicModel: 'm0' });
  await expect.poll(() => listResumableMusicJobs(['music'])).toHaveLength(1);
  const run = pendingRun();
  disposeUserStores();
  // The restored record calls the song unsent although the service has accepted it. The visit
  // resumes the job and must correct both this and the stored count.
  setUserScopedItem('vm_pending_gen', JSON.stringify({ ...run, unsentIds: run.requestIds }));
  setUserScopedItem('vm_unsent_songs', '1');

  await finish(state().actions.beginVisit());
  expect([shownIds().length, state().unsentSongs]).toEqual([1, 0]);
});

test('a return after two days tells that songs have expired, but not that the user has deleted one', async () => {
  await finish(startRun(3));
  // The first song will be saved, the third deleted, and the second left to expire.
  const [saved, , deleted] = shownIds();
  await state().actions.saveMusicResult(saved!);
  await renameMusic(saved!, '新名字');
  await state().actions.refreshResults();
  // As a reload does.
  disposeUserStores();
  await deleteVaultMusic(deleted!);
  await state().actions.refreshResults();
  // The deleted song is gone without a message, as its time had not run out.
  expect([shownIds().length, state().error]).toEqual([2, '']);

  // Earlier tests have turned the services' clock.
  vi.spyOn(Date, 'now').mockReturnValue(state().previous.at(-1)!.expiresAt!);
  await world.advanceClock(48 * 3_600_000);
  await state().actions.refreshResults();
  expect([shownIds(), state().error]).toEqual([[saved], EXPIRED_TEXT]);
  // The saved song may stand in either place after the others have gone, so both are tried.
  expect(state().previous[0]?.songTitle ?? state().current?.songTitle).toBe('新名字');
});

test('a song that expired while the phone slept during its run is not shown', async () => {
  const { run } = await startEndlessRun();
  const song = { id: 'endless', status: 'succeeded', audio_url: '/song.wav', vault_item_id: 'gone' };
  await world.clearFaults();
  // The job now reports success with an address, so only the age of the run can keep the song from
  // being shown.
  await world.addFault({ path: `${JOBS}/endless`, status: 200, body: { ok: true, job: song } });
  const now = Date.now() + 48 * 3_600_000;
  vi.spyOn(Date, 'now').mockReturnValue(now);
  await finish(run);
  const stopRecovery = state().actions.startRecoveryLoop();
  await expect.poll(() => state().error).toBe(EXPIRED_TEXT);
  stopRecovery();
  expect(shownIds()).toEqual([]);
});

test('songs of an interrupted run are found also after another one was ordered', async () => {
  // Only the first order loses its answer, as the fault is used up by the time the second run
  // sends its own.
  await world.addFault({ ...SUBMISSION, cut: 'answer' });
  void startRun(1);
  await expect.poll(() => posts(JOBS)).toHaveLength(1);
  disposeUserStores();
  // This order replaces the pending run, so the first song can be found later only through the
  // missed runs.
  await finish(startRun(1));
  expect(shownIds()).toHaveLength(1);
  const stopRecovery = state().actions.startRecoveryLoop();
  await expect.poll(shownIds).toHaveLength(2);
  stopRecovery();
});

test('a vault that could not be read once is not searched all day for a song that never comes', async () => {
  const run = { knownIds: [], count: 1 };
  const since = Date.now() - 3_600_000;
  setUserScopedItem('vm_missed_runs', JSON.stringify([{ ...run, since, requestIds: ['failed'] }]));
  setUserScopedItem('vm_pending_gen', JSON.stringify({ ...run, since: Date.now(), requestIds: ['newer'] }));
  const list = '/api/role/music/list';
  const searches = async () => (await world.calls()).filter(({ path }) => path === list).length;
  await world.addFault({ path: list, status: 500, times: 1 });
  const stopRecovery = state().actions.startRecoveryLoop();
  // One search for each of the two stored runs, and one of the two fails.
  await expect.poll(searches).toBe(2);
  setUserScopedItem('vm_pending_gen', 'null');
  await turnClocksUntil(async () => (await searches()) === 3);
  await vi.advanceTimersByTimeAsync(3_600_000);
  stopRecovery();
  // The third search is the repeat of the failed one. An hour of further timers brings no fourth,
  // although the song was never found.
  expect(await searches()).toBe(3);
});

test('a song that was never ordered is not called expired', async () => {
  const since = Date.now() - 48 * 3_600_000;
  // The id is listed as unsent, which must outweigh the age of 48 hours: the run is dropped
  // without a message.
  const run = { since, knownIds: [], count: 1, requestIds: ['unsent'], unsentIds: ['unsent'] };
  setUserScopedItem('vm_pending_gen', JSON.stringify(run));
  const stopRecovery = state().actions.startRecoveryLoop();
  await expect.poll(pendingRun).toBeNull();
  stopRecovery();
  expect(state().error).toBe('');
});

test('a cancel during a submission reaches the server, and no further song is sent', async () => {
  await world.addFault({ ...SUBMISSION, held: true });
  const run = startRun(4, { musicModel: 'm3' });
  await expect.poll(() => posts(JOBS)).toHaveLength(1);
  const cancel = state().actions.cancelGeneration();
  // The overlay closes while the order is still held, so the user doesn't wait for the service.
  await expect.poll(() => state().generating).toBe(false);
  // The run stays stored until the service has confirmed the cancel, since the held song might
  // still be made.
  expect(pendingRun()).not.toBeNull();

  await world.letGo();
  await finish(Promise.all([run, cancel]));
  expect(await posts('/cancel')).toHaveLength(1);
  // Four songs were asked for, and only the one already on its way reached the service.
  expect(await posts(JOBS)).toHaveLength(1);
  expect([pendingRun(), state().error]).toEqual([null, '']);
});

test('a song that finished just before the cancel is shown, and the balance is read again', async () => {
  const onCharged = vi.fn();
  window.addEventListener('vesaro:membership-account-changed', onCharged, { once: true });
  const finished = { id: 'endless', status: 'succeeded', audio_url: '/song.wav', vault_item_id: 'paid' };
  // The cancel comes too late and is answered with the finished song.
  await world.addFault({ path: `${JOBS}/*/cancel`, status: 200, body: { ok: true, job: finished } });
  const { run } = await startEndlessRun();
  const cancel = state().actions.cancelGeneration();
  await finish(Promise.all([run, cancel]));
  // The listener is removed after its first call, so the 1 shows that the event came, not that it
  // came only once.
  expect([shownIds(), pendingRun(), onCharged.mock.calls.length]).toEqual([['paid'], null, 1]);
});

test('a second tap on cancel keeps the run recoverable when the cancel fails', async () => {
  await world.addFault({ path: `${JOBS}/*/cancel`, status: 500, held: true });
  const { run } = await startEndlessRun();
  const first = state().actions.cancelGeneration();
  await expect.poll(() => posts('/cancel')).toHaveLength(1);
  // The second tap takes over from the first, which then leaves the stored run alone. As the
  // second also fails, the run must still be there.
  const second = state().actions.cancelGeneration();
  await world.letGo();
  await finish(Promise.all([run, first, second]));
  expect([state().generating, pendingRun()?.count]).toEqual([false, 1]);
});

test('a song that outlives its time-out is left to the recovery, and returns with its own words', async () => {
  const { run } = await startEndlessRun();
  await vi.advanceTimersByTimeAsync(240_000);
  await finish(run);
  // After the time-out the song counts as lost and not as failed, so it stays pending.
  expect([state().error, pendingRun()?.count]).toEqual([expect.stringContaining('网络异常中断'), 1]);

  state().actions.endVisit();
  const song = { id: 'endless', status: 'succeeded', audio_url: '/song.wav', trace_id: 'late' };
  await world.clearFaults();
  // A second order with other lyrics moves the first run to the missed runs, so its words are no
  // longer in the form or in the pending run.
  await finish(startRun(1, { lyrics: '下一首的歌词' }));
  await world.addFault({ path: `${JOBS}/endless`, status: 200, body: { ok: true, job: song } });
  await finish(state().actions.beginVisit());
  // The words come from the snapshot in the missed run. The form already holds those of the next
  // song.
  expect(state().current).toMatchObject({ traceId: 'late', lyrics: '啦啦啦' });
});

test('a song that could not be cancelled returns to a new creation with its own words', async () => {
  // Reading is cut so that the job stays unfinished on the page, and the failing cancel below
  // leaves it with the service.
  await world.addFault({ method: 'GET', path: `${JOBS}/`, cut: true });
  await world.addFault({ path: `${JOBS}/*/cancel`, status: 500 });
  const run = startRun(1);
  await expect.poll(() => listResumableMusicJobs(['music'])).toHaveLength(1);
  await finish(Promise.all([run, state().actions.cancelGeneration()]));
  state().actions.startNewCreation();
  state().actions.updateForm({ creationMode: 'pro', lyrics: '新的歌词' });
  await world.clearFaults();
  await finish(state().actions.beginVisit());
  // The new creation has lyrics of its own by now, so these can only come from the stored run.
  await expect.poll(() => state().current?.lyrics).toBe('啦啦啦');
});

test('songs that were found for a cancelled run stay away from a new creation', async () => {
  await world.addFault({ method: 'GET', path: `${JOBS}/`, cut: true });
  await world.addFault({ path: `${JOBS}/*/cancel`, status: 500 });
  const run = startRun(1);
  await expect.poll(() => listResumableMusicJobs(['music'])).toHaveLength(1);
  await finish(Promise.all([run, state().actions.cancelGeneration()]));
  await world.advanceClock(60_000);
  const stopRecovery = state().actions.startRecoveryLoop();
  // The recovery shows the song in the old creation first. Only then does the test begin a new
  // one.
  await turnClocksUntil(() => shownIds().length === 1);
  stopRecovery();

  state().actions.startNewCreation();
  disposeUserStores();
  await world.clearFaults();
  await finish(state().actions.beginVisit());
  // The job may still be listed as unfinished on the page, so the visit could bring the song back
  // a second time.
  expect(shownIds()).toEqual([]);
});

// The last column is the number of unsent songs. While lyrics are written all three count, and
// once the second order is out, 3 - 1 - 1 = 1 remains.
test.each<[string, Partial<MusicForm>, number]>([
  ['the second of three songs', {}, 1],
  ['the lyrics', { lyrics: '' }, 3],
])('a reload during %s tells how many songs were never ordered', async (_name, form, unsent) => {
  void startRun(3, { musicModel: 'm0', ...form });
  await expect.poll(() => posts(unsent === 3 ? '/lyrics' : JOBS)).toHaveLength(1);
  if (unsent === 1) {
    // Songs of this run are not all sent at once, so a second of timers is turned to let the next
    // order out.
    await vi.advanceTimersByTimeAsync(1000);
    await expect.poll(() => posts(JOBS)).toHaveLength(2);
  }
  disposeUserStores();
  await finish(state().actions.beginVisit());
  expect(state()).toMatchObject({ generating: false, unsentSongs: unsent });
  state().actions.endVisit();
  await finish(state().actions.beginVisit());
  // The count is told once. The next visit no longer mentions it.
  expect(state().unsentSongs).toBe(0);
});

test('a cancel while lyrics are being written orders no others and is no failure', async () => {
  await world.addFault({ path: `${JOBS}/lyrics`, held: true });
  state().actions.updateForm({ creationMode: 'pro', prompt: '夏夜沿着海岸线开车' });
  const written = state().actions.generateLyrics(HEALTHY);
  // The song has no lyrics and waits for those already requested. The cancel arrives during that
  // wait.
  const run = startRun(1, { lyrics: '' });
  await expect.poll(() => posts('/lyrics')).toHaveLength(1);
  const cancel = state().actions.cancelGeneration();
  await world.letGo();
  await finish(Promise.all([written, run, cancel]));
  expect(state()).toMatchObject({ error: '', lyricsError: '', generating: false, unsentSongs: 0 });
  // One lyrics order and no song order: the cancelled run neither requests lyrics of its own nor
  // goes on to the song.
  expect([await posts('/lyrics'), await posts(JOBS)]).toMatchObject([{ length: 1 }, { length: 0 }]);
});

test('a run leaves no data to the account that signs in next', async () => {
  await world.addFault({ ...SUBMISSION, held: true });
  const run = startRun(1);
  await expect.poll(() => posts(JOBS)).toHaveLength(1);
  await signInAsNewAccount();
  // From here `state()` belongs to the new account, while the old run is still waiting for its
  // held order.
  disposeUserStores();
  await world.letGo();
  await finish(run);

  await state().actions.beginVisit();
  expect([shownIds(), pendingRun(), state().form.prompt]).toEqual([[], null, '']);
});

test('a late answer to a save updates its song in the list that it is in by then, and failures are shown', async () => {
  await finish(startRun(1));
  const [first] = shownIds();
  await world.addFault({ path: '/api/role/music/save', held: true, times: 1 });
  const save = state().actions.saveMusicResult(first!);
  // The second run moves the first song from current to previous while its save is still
  // unanswered.
  await finish(startRun(1));
  await world.letGo();
  await save;

  // The songs are read back from storage, so the late answer must have been stored and not only
  // shown.
  disposeUserStores();
  expect(state()).toMatchObject({
    previous: [{ vaultItemId: first, saved: true }],
    current: { saved: false },
  });
  await expect(state().actions.publishMusicResult('')).rejects.toThrow('发布失败，请重试');

  const noSpace = 'MEMBERSHIP_GRID_INSUFFICIENT';
  await world.addFault({ ...refusal(noSpace), path: '/api/role/music/save' });
  await state().actions.saveMusicResult(state().current!.vaultItemId);
  expect(document.body.textContent).toContain(friendlyErrorMessage(noSpace, ''));
});

test('shown songs follow the vault, whose list does not overwrite songs that were saved meanwhile', async () => {
  // The list is read while the second song is unsaved, and its answer arrives only after the save.
  await world.addFault({ path: '/api/role/music/list', held: true });
  await finish(startRun(2));
  const [other, saved] = shownIds();
  await state().actions.saveMusicResult(saved!);
  await world.letGo();
  // Covers come only from the vault's list, so a cover shows that the late answer has been taken
  // in.
  await expect.poll(() => state().previous[0]!.coverImage).toBeTruthy();
  expect(state()).toMatchObject({ previous: [{ vaultItemId: other }], current: { saved: true } });

  // Plays a deletion made elsewhere in the app, after which the song must leave the page without a
  // new list.
  announceSongChange({ id: other!, isDeleted: true });
  expect(shownIds()).toEqual([saved]);
});

test('the AI replaces its own lyrics and title, also after a reload, but none that were typed before', async () => {
  const write = () => finish(state().actions.generateLyrics(HEALTHY));
  state().actions.updateForm({ prompt: '夏夜沿着海岸线开车' });
  await write();
  const first = { title: state().songTitle, lyrics: state().form.lyrics };
  // The text must still count as written by the AI after the reload, or the next lyrics would only
  // be offered.
  disposeUserStores();
  state().actions.updateForm({ prompt: '冬天的早晨等第一班车' });
  await write();
  const second = { title: state().songTitle, lyrics: state().form.lyrics };
  expect([second.title === first.title, second.lyrics === first.lyrics]).toEqual([false, false]);

  const typed = { lyrics: '我写的', lyricsGeneratedByAi: false };
  state().actions.updateForm(typed);
  state().actions.setSongTitle('妈妈的生日');
  await write();
  // Typed lyrics stay in the form, and the new ones wait as an offer.
  expect(state()).toMatchObject({ form: typed, lyricsOffer: { status: 'succeeded' } });
  state().actions.takeOffer();
  // Taking the offer replaces the text, but a typed title outlives that as well as the clearing
  // and the new lyrics that follow.
  expect(state().songTitle).toBe('妈妈的生日');
  state().actions.clearLyrics();
  await finish(startRun(1, { lyrics: '' }));
  expect(state()).toMatchObject({ songTitle: '妈妈的生日', current: { songTitle: '妈妈的生日' } });
});

test('generated lyrics never replace a typed text or title, and a song without lyrics uses those in progress', async () => {
  const { updateForm, setSongTitle, generateLyrics, takeOffer } = state().actions;
  updateForm({ creationMode: 'pro', prompt: '夏夜沿着海岸线开车' });
  // Two failed reads draw out the job, and the typing below happens before its lyrics arrive.
  await world.addFault({ method: 'GET', path: `${JOBS}/`, cut: true, times: 2 });
  const written = generateLyrics(HEALTHY);
  updateForm({ lyrics: '我写的' });
  await finish(written);
  expect(state().form.lyrics).toBe('我写的');
  state().actions.endVisit();
  expect(state().lyricsOffer).not.toBeNull();
  takeOffer();
  const byAi = state().form.lyrics;
  // The typed text has three characters, so the length shows that the offer has replaced it.
  expect(byAi.length).toBeGreaterThan(20);

  updateForm({ lyrics: '' });
  void generateLyrics(HEALTHY);
  setSongTitle('我取的');
  await finish(startRun(1, { lyrics: '' }));
  expect(state().songTitle).toBe('我取的');
  // One order for each press of the button. The song run waited for the second and made no third.
  expect(await posts('/lyrics')).toHaveLength(2);
  const [submission] = await posts(JOBS);
  expect(submission!.json).toMatchObject({ music_params: { music_lyrics: state().form.lyrics } });
});

test('unfinished lyrics are offered after a reload, beside newly typed text and to the next creation', async () => {
  state().actions.updateForm({ creationMode: 'pro', prompt: '夏夜沿着海岸线开车' });
  void state().actions.generateLyrics(HEALTHY);
  // Waits until the job is recorded in the browser, so that the reload has something to resume.
  await expect.poll(() => localStorage.getItem('vesaro_music_generation_jobs_v1')).toContain('lyrics');
  state().actions.updateForm({ lyrics: '我写的' });
  disposeUserStores();

  await finish(state().actions.beginVisit());
  expect(state().form.lyrics).toBe('我写的');
  // A second reload shows that the offer itself is stored and doesn't depend on the job.
  disposeUserStores();
  state().actions.takeOffer();
  expect([state().form.lyrics, state().lyricsOffer]).toEqual([expect.stringContaining('[Chorus]'), null]);

  const ofFormerCreation = state().actions.generateLyrics(HEALTHY);
  state().actions.startNewCreation();
  await finish(ofFormerCreation);
  // The form is empty here, so it is the new creation, and not typed text, that turns the lyrics
  // into an offer.
  expect(state()).toMatchObject({ form: { lyrics: '' }, lyricsOffer: { status: 'succeeded' } });
});

// An answered request leaves a job that can be resumed. An unanswered one leaves only the stored
// request, so each case has its own sign that it was sent.
test.each<[string, Fault[], () => Promise<boolean>]>([
  ['answered', [], async () => listResumableMusicJobs(['lyrics']).length === 1],
  [
    'unanswered',
    [{ path: `${JOBS}/lyrics`, cut: 'answer' }],
    async () => (await posts('/lyrics')).length === 1,
  ],
])(
  'after a reload, the next creation is offered the lyrics of an %s request',
  async (_name, faults, isSent) => {
    for (const fault of faults) await world.addFault(fault);
    state().actions.updateForm({ creationMode: 'pro', prompt: '夏夜沿着海岸线开车' });
    void state().actions.generateLyrics(HEALTHY);
    await expect.poll(isSent).toBe(true);
    // The request is marked as belonging to a former creation before the reload, so that mark must
    // survive in storage.
    state().actions.startNewCreation();

    disposeUserStores();
    await world.clearFaults();
    await finish(state().actions.beginVisit());
    expect(state()).toMatchObject({ form: { lyrics: '' }, lyricsOffer: { status: 'succeeded' } });
  },
);
