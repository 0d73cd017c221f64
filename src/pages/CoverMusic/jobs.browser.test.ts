/*
 * Runs the cover and track stores against a test service whose answers can be held, cut or
 * replaced by faults. A test prepares a form, orders a job and then disturbs it by a cancel, a
 * reload or a new choice. Disposing the user stores plays the part of a reload: the next access
 * builds a store from what was saved, and beginVisit or resume must then pick up the open jobs.
 * Timeouts are faked, so a followed job advances only while a test turns the clocks. Checks read
 * the store's state and the requests that the service received.
 */
import { allHealthy } from '@testing/capabilities';
import { turnClocksUntil } from '@testing/turnClocksUntil';
import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { getAuthUid } from '@/platform/storedSession';
import { lineWaits } from '@/services/api/lineWaits';
import { listActiveMusicJobs } from '@/services/music/jobs/jobList';
import { unknownCapabilities } from '@/services/music/model/capabilities';
import type { Fault } from '../../../cloud/controls/client';
import { coverStore } from './cover/store/coverStore';
import { trackStore } from './track/trackStore';

const JOBS = '/api/role/music/jobs';
const HEALTHY = allHealthy();
/**
 * The number in the file name is the length in seconds. Results are recognized by it: a cover of
 * this song ends in 8.wav, a track for a passage of three seconds in 3.wav.
 */
const song = (seed: string) => ({
  url: `${world.origin}/media/tunes/${seed}/8.wav`,
  title: seed,
  vaultItemId: '',
  murekaSongId: '',
});

/**
 * The store is looked up on each call, so that after disposeUserStores the tests read the new
 * store and not the old one. An account must be signed in.
 */
const cover = () => coverStore(getAuthUid()!).getState();
const track = () => trackStore(getAuthUid()!).getState();
/**
 * Matches the end of the path: '/jobs' finds cover orders, but neither track orders nor cancels,
 * whose paths go on after it.
 */
const posts = async (ending: string) =>
  (await world.calls()).filter(({ method, path }) => method === 'POST' && path.endsWith(ending));

function prepareCover(coverMode: 'one_step' | 'two_step', inspiration = '改成慵懒的爵士风'): void {
  cover().actions.chooseCoverSource(song('first'));
  cover().actions.updateForm({ coverMode, inspiration, stepReady: true });
}

const orderCover = () => cover().actions.generateCover(HEALTHY, async () => true);

/**
 * The passage from 2 to 5 is three seconds long, which decides the name of the expected result.
 */
const prepareTrack = () =>
  track().update({ source: song('first'), range: { start: 2, end: 5, duration: 8 } });

beforeEach(async () => {
  // localStorage outlasts a single test, so this entry is removed before the stores of the new
  // account can read it.
  localStorage.removeItem('vesaro_music_generation_jobs_v1');
  await signInAsNewAccount();
  // Comes after the sign-in, so that its requests are not counted by the tests.
  await world.forgetCalls();
  // Only timeouts are faked. Date.now keeps real time, so tests about expiry replace it
  // themselves.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(async () => {
  // The stores go first, so that answers released below no longer reach a store that is in use.
  disposeUserStores();
  vi.useRealTimers();
  await world.letGo();
  await world.clearFaults();
});

test('the automatic step waits for the capabilities and runs once, also when it fails', async () => {
  await world.addFault({ path: `${JOBS}/cover-preprocess`, status: 400 });
  prepareCover('two_step');
  const { runAutomaticStep } = cover().actions;
  // With unknown capabilities the step must do nothing and must not use up its single run.
  await runAutomaticStep(unknownCapabilities());
  expect(cover().sourceError).toBe('');
  // Two calls at once and a third after the failure must lead to one request in all, which the
  // count below proves.
  await Promise.all([runAutomaticStep(HEALTHY), runAutomaticStep(HEALTHY)]);
  await runAutomaticStep(HEALTHY);
  expect(cover()).toMatchObject({ sourceError: '音频分析失败', preprocessing: null });
  expect(await posts('/cover-preprocess')).toHaveLength(1);

  await world.clearFaults();
  cover().actions.retryAnalysis();
  // Not awaited, because the waits of the job end only when the next line turns the clocks.
  void runAutomaticStep(HEALTHY);
  await turnClocksUntil(() => cover().form.coverFeatureId);
  expect(cover().sourceError).toBe('');
});

test('an analysis that the service has forgotten is repeated, and the lyrics are kept', async () => {
  prepareCover('two_step');
  const lyrics = '我改写过的歌词，长度足够';
  // The feature is new by its date, so the form keeps it and only the answer of the service can
  // reveal that it is gone.
  cover().actions.updateForm({ coverFeatureId: 'old', coverFeatureCreatedAt: Date.now(), lyrics });
  const body = { ok: false, detail: '音频特征已失效，请重新分析' };
  await world.addFault({ method: 'POST', path: JOBS, times: 1, status: 422, body });
  await orderCover();
  expect(cover().generationError).toBe(body.detail);
  void cover().actions.runAutomaticStep(HEALTHY);
  // This waits for a new id only because the refused order has removed 'old'; otherwise the
  // condition would hold at once.
  await turnClocksUntil(() => cover().form.coverFeatureId);
  expect(cover()).toMatchObject({ generationError: '', form: { lyrics } });
});

test('AI lyrics replace their own, also after a reload, and are offered beside typed ones', async () => {
  // Returns once the job is listed as active, so that the edits and reloads that follow happen
  // while it runs.
  const write = () => {
    void cover().actions.generateCoverLyrics(HEALTHY);
    return expect.poll(() => listActiveMusicJobs().length).toBe(1);
  };
  const written = () => turnClocksUntil(() => !cover().writingLyrics);
  prepareCover('two_step');
  await write();
  await written();
  const first = cover().form.lyrics;
  cover().actions.updateForm({ inspiration: '改成深夜的钢琴慢歌' });
  await write();
  disposeUserStores();
  // The visit must begin before the wait. Without it writingLyrics is empty in the new store, and
  // written() would return at once.
  cover().actions.beginVisit();
  await written();
  const second = cover().form.lyrics;
  expect([first, second]).toEqual([expect.stringContaining('[Verse'), expect.not.stringContaining(first)]);

  await write();
  // Clearing the flag marks the lyrics as typed while the job runs, so its result must go to
  // offeredLyrics.
  cover().actions.updateForm({ lyrics: '我写的', lyricsGeneratedByAi: false });
  await written();
  // Reading from a new store shows that the offer was saved and not only held in memory.
  disposeUserStores();
  expect(cover().form).toMatchObject({
    lyrics: '我写的',
    offeredLyrics: expect.stringContaining('[Verse'),
  });
});

test('a new source cancels a preprocess job whose submission is answered late', async () => {
  await world.addFault({ method: 'POST', path: `${JOBS}/cover-preprocess`, held: true });
  prepareCover('two_step');
  const step = cover().actions.runAutomaticStep(HEALTHY);
  // The song may change only after the request has arrived; otherwise no job would exist that
  // needs a cancel.
  await expect.poll(() => posts('/cover-preprocess')).toHaveLength(1);
  cover().actions.chooseCoverSource(song('second'));
  await world.letGo();
  await step;
  // The cancel can be sent only now, since the late answer is the first to name the job.
  expect(await posts('/cancel')).toHaveLength(1);
  expect(cover()).toMatchObject({
    sourceError: '',
    preprocessing: null,
    form: { audioTitle: 'second', coverFeatureId: '', lyrics: '' },
  });
});

test('a short description opens its card and sends nothing', async () => {
  // Nine characters with the spaces but seven without, so the text is below the minimum of 8 only
  // when it is trimmed.
  prepareCover('one_step', ' 1234567 ');
  cover().actions.toggleCard('description');
  await orderCover();
  expect(cover()).toMatchObject({
    openCards: ['description'],
    generationError: expect.stringContaining('8'),
  });
  expect(await posts(JOBS)).toEqual([]);
});

test('a cover is not ordered at a price that the user has not seen', async () => {
  prepareCover('one_step');
  await cover().actions.generateCover(HEALTHY, async () => false);
  expect(cover()).toMatchObject({ generating: null, generationError: '' });
  expect(await posts(JOBS)).toEqual([]);
});

// Both ways to end the run must reach the open question through isLive, which turns from true to
// false.
test.each([
  ['a cancel', () => cover().actions.cancelCoverJob('generating')],
  ['a sign-out', disposeUserStores],
])('%s ends the question about the price of a cover', async (_name, end) => {
  prepareCover('one_step');
  const confirmPrice = vi.fn(async (isLive: () => boolean) => {
    expect(isLive()).toBe(true);
    end();
    return isLive();
  });
  await cover().actions.generateCover(HEALTHY, confirmPrice);
  // Awaiting the callback's own promise also brings out a failed expectation inside it.
  await expect(confirmPrice.mock.results[0]!.value).resolves.toBe(false);
  expect(await posts('/jobs')).toEqual([]);
});

test('a cover that takes longer than usual is followed to its end', async () => {
  prepareCover('one_step');
  await world.addFault({ method: 'GET', path: `${JOBS}/`, held: true });
  const generation = orderCover();
  await expect.poll(listActiveMusicJobs).toHaveLength(1);
  // Fifteen minutes pass in one step while the status request is held. The cover then counts as
  // overdue, but its run must not stop.
  vi.advanceTimersByTime(900_000);
  expect(cover()).toMatchObject({ isOverdue: true, generating: { isStopped: false } });
  await world.letGo();
  await turnClocksUntil(() => !cover().generating);
  await generation;
  expect(cover()).toMatchObject({
    generationError: '',
    form: { resultAudioUrl: expect.stringMatching(/\/8\.wav$/) },
  });
});

test('a cancelled cover leaves no error, a failed one no server text', async () => {
  // The mark in the description makes the test service fail the job. The first order is cancelled
  // before that, the second runs into it.
  prepareCover('one_step', '改成慵懒的爵士风 #fail');
  const generation = orderCover();
  cover().actions.cancelCoverJob('generating');
  await generation;
  expect(cover()).toMatchObject({ generating: null, generationError: '' });

  void orderCover();
  await turnClocksUntil(() => !cover().generating);
  // The full text is compared, so wording from the server would fail the test.
  expect(cover().generationError).toBe('翻唱生成失败 · 积分或次数已退回');
});

test('a cover that is cancelled offline is never sent, and does not cancel the next one', async () => {
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await world.addFault({ method: 'POST', path: JOBS, cut: true });
  prepareCover('one_step');
  void orderCover();
  // An entry in lineWaits shows that the order is waiting for the connection. The cancel must
  // remove it, or the order would go out later.
  await expect.poll(() => lineWaits.getState().size).toBe(1);
  cover().actions.cancelCoverJob('generating');
  await expect.poll(() => lineWaits.getState().size).toBe(0);
  void orderCover();
  await expect.poll(() => lineWaits.getState().size).toBe(1);
  onLine.mockRestore();
  await world.clearFaults();
  await turnClocksUntil(() => !cover().generating);
  expect(cover()).toMatchObject({
    generationError: '',
    form: { resultAudioUrl: expect.stringMatching(/./) },
  });
  // The service never accepted the first order, so there is nothing to cancel, and the second has
  // finished normally.
  expect(await posts('/cancel')).toEqual([]);
});

test('a cover that is cancelled before the service has answered does not cancel the next one', async () => {
  await world.addFault({ method: 'POST', path: JOBS, held: true });
  prepareCover('one_step');
  void orderCover();
  await expect.poll(() => posts('/jobs')).toHaveLength(1);
  cover().actions.cancelCoverJob('generating');
  // The slot must be free at once, although the first order has no answer yet.
  void orderCover();
  await expect.poll(() => posts('/jobs')).toHaveLength(2);
  await world.letGo();
  // Exactly one cancel is sent, for the first job. If it hit the second, the result expected below
  // would not arrive.
  await expect.poll(() => posts('/cancel')).toHaveLength(1);
  await turnClocksUntil(() => !cover().generating);
  expect(cover()).toMatchObject({
    generationError: '',
    form: { resultAudioUrl: expect.stringMatching(/./) },
  });
});

test('a track job is resumed after a reload, and is as long as its passage', async () => {
  prepareTrack();
  // Failing status requests keep the job unfinished until the reload.
  await world.addFault({ method: 'GET', path: `${JOBS}/`, status: 503 });
  void track().submit(HEALTHY);
  await expect.poll(listActiveMusicJobs).toHaveLength(1);
  await world.clearFaults();
  disposeUserStores();

  track().resume();
  await turnClocksUntil(() => !track().run);
  expect(track()).toMatchObject({
    error: '',
    form: { results: [{ url: expect.stringMatching(/\/3\.wav$/) }] },
  });
});

/** Returns the path of the order. */
async function orderWithoutAnswer(
  name: 'cover' | 'track',
  fault: Partial<Fault> = { cut: 'answer' },
): Promise<string> {
  const path = name === 'cover' ? JOBS : `${JOBS}/track`;
  await world.addFault({ method: 'POST', path, ...fault });
  prepareCover('one_step');
  prepareTrack();
  // Not awaited, since the order stays open while the fault lasts.
  void (name === 'cover' ? orderCover() : track().submit(HEALTHY));
  return path;
}

function cancel(name: 'cover' | 'track'): void {
  if (name === 'cover') cover().actions.cancelCoverJob('generating');
  else void track().cancel();
}

function openPages(): void {
  cover().actions.beginVisit();
  track().resume();
}

const errorOf = (name: 'cover' | 'track') => (name === 'cover' ? cover().generationError : track().error);

test.each(['cover', 'track'] as const)(
  'a %s whose answer was lost arrives after a reload, although the form was changed',
  async (name) => {
    const path = await orderWithoutAnswer(name);
    await expect.poll(() => posts(path)).toHaveLength(1);
    disposeUserStores();

    // Both forms change before the visit. The order must be repeated as it was saved: the track
    // still gets 3.wav, although its passage is now six seconds long.
    cover().actions.updateForm({ inspiration: '改成热闹的铜管乐' });
    track().update({ range: { start: 1, end: 7, duration: 8 } });
    if (name === 'cover') cover().actions.beginVisit();
    else track().resume();
    const run = () => (name === 'cover' ? cover().generating : track().run);
    expect(run()).not.toBeNull();
    await world.clearFaults();
    await turnClocksUntil(() => !run());
    // Results of both tools are collected, so one that landed in the wrong tool would show up as
    // well.
    const results = [cover().form.resultAudioUrl, ...track().form.results.map(({ url }) => url)];
    expect(results.filter(Boolean)).toEqual([
      expect.stringMatching(name === 'cover' ? /\/8\.wav$/ : /\/3\.wav$/),
    ]);
    // Repeated orders carry the same request id, by which the service can tell them from new ones.
    const ids = (await posts(path)).map(({ json }) => (json as JsonRecord).client_request_id);
    expect(new Set(ids).size).toBe(1);

    // After another reload nothing may start again, because the finished order is no longer open.
    disposeUserStores();
    cover().actions.beginVisit();
    track().resume();
    expect([cover().generating, track().run]).toEqual([null, null]);
  },
);

test('a cover that was reported as failed is not ordered again by itself', async () => {
  await world.addFault({ method: 'POST', path: JOBS, status: 503 });
  prepareCover('one_step');
  void orderCover();
  await turnClocksUntil(() => cover().generationError);
  // The service works again before the visit, so an order that was repeated by mistake would get
  // through and show as a run.
  await world.clearFaults();
  disposeUserStores();
  cover().actions.beginVisit();
  expect(cover().generating).toBeNull();
});

test.each(['cover', 'track'] as const)(
  'a %s that could not be cancelled says so, and is shown when it is finished',
  async (name) => {
    prepareCover('one_step');
    prepareTrack();
    // With the status and cancel requests both cut, the page can neither follow the job nor end
    // it, and has to say so.
    await world.addFault({ method: 'GET', path: `${JOBS}/`, cut: true });
    await world.addFault({ path: `${JOBS}/*/cancel`, cut: true });
    void (name === 'cover' ? orderCover() : track().submit(HEALTHY));
    await expect.poll(listActiveMusicJobs).toHaveLength(1);
    cancel(name);
    await expect.poll(() => errorOf(name)).toContain('未能取消');
    await world.clearFaults();
    await turnClocksUntil(() => cover().form.resultAudioUrl || track().form.results.length);
    // The message has to go once the result is there, since it no longer holds.
    expect(errorOf(name)).toBe('');
  },
);

test.each(['cover', 'track'] as const)(
  'a %s whose order was never answered is not promised to appear on the page after its cancel',
  async (name) => {
    const path = await orderWithoutAnswer(name);
    await expect.poll(() => posts(path)).not.toHaveLength(0);
    cancel(name);
    // The asynchronous form lets promises settle between the timeouts, so repeated attempts can
    // follow one another during the five minutes.
    await vi.advanceTimersByTimeAsync(5 * 60_000);
    await expect.poll(() => errorOf(name)).toContain('音乐仓库');
  },
);

test.each(['cover', 'track'] as const)(
  'a %s that is cancelled before its order is answered is mentioned after a reload, and not ordered again',
  async (name) => {
    const path = await orderWithoutAnswer(name);
    await expect.poll(() => posts(path)).toHaveLength(1);
    cancel(name);
    disposeUserStores();

    openPages();
    // The message appears on the first visit after the reload and is used up by it: the second
    // visit below finds none.
    expect(errorOf(name)).toContain('音乐仓库');
    expect([cover().generating, track().run]).toEqual([null, null]);
    disposeUserStores();
    openPages();
    expect(errorOf(name)).toBe('');
  },
);

test.each(['cover', 'track'] as const)(
  'a %s whose cancel is confirmed after the user has left and returned leaves no message',
  async (name) => {
    const path = await orderWithoutAnswer(name, { held: true });
    await expect.poll(() => posts(path)).toHaveLength(1);
    cancel(name);
    // The stores are not disposed here. The same ones are opened again while the order is still
    // held.
    openPages();
    expect(errorOf(name)).toContain('音乐仓库');
    await world.letGo();
    // The released answer lets the cancel go through, which makes the message pointless.
    await expect.poll(() => errorOf(name)).toBe('');
  },
);

test('a cover that could not be cancelled does not replace a newer one', async () => {
  prepareCover('one_step');
  await world.addFault({ path: `${JOBS}/*/cancel`, status: 500 });
  void orderCover();
  await expect.poll(listActiveMusicJobs).toHaveLength(1);
  // Taken before the second order, while the list still holds this job alone.
  const [old] = listActiveMusicJobs();
  // Only the requests for the old job are cut, so the newer cover can finish first.
  await world.addFault({ method: 'GET', path: `${JOBS}/${old!.id}`, cut: true });
  cover().actions.cancelCoverJob('generating');
  await expect.poll(() => cover().generationError).toContain('未能取消');

  prepareCover('one_step', '改成热闹的铜管乐');
  void orderCover();
  await turnClocksUntil(() => cover().form.resultAudioUrl);
  const newer = cover().form.resultAudioUrl;
  await world.clearFaults();
  await turnClocksUntil(() => listActiveMusicJobs().length === 0);
  // One more second lets late handlers of the old job run before the final check.
  await vi.advanceTimersByTimeAsync(1000);
  expect(cover().form.resultAudioUrl).toBe(newer);
});

test('a cover whose order was never answered is reported after a day, and not ordered again', async () => {
  const path = await orderWithoutAnswer('cover');
  await expect.poll(() => posts(path)).toHaveLength(1);
  disposeUserStores();
  // Thirty hours exceed the 24 named in the message. The clock is moved only for beginVisit, which
  // therefore has to report the loss before it returns.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 30 * 3_600_000);
  cover().actions.beginVisit();
  clock.mockRestore();
  expect(cover()).toMatchObject({
    generating: null,
    generationError: expect.stringContaining('24小时后失效'),
  });
});

test.each([
  ['', []],
  [', also if the vault cannot be read', [{ path: '/api/role/music/list', status: 500 }]],
])('a cover that expired before the user returned is reported, and not shown%s', async (_name, faults) => {
  await world.addFault({ method: 'GET', path: `${JOBS}/`, cut: true });
  prepareCover('one_step');
  void orderCover();
  await expect.poll(listActiveMusicJobs).toHaveLength(1);
  disposeUserStores();
  await world.clearFaults();
  for (const fault of faults) await world.addFault(fault);
  const away = 48 * 3_600_000;
  // The service and the browser must both move ahead by 48 hours, or they would disagree about the
  // age of the job.
  await world.advanceClock(away);
  // The real function is kept aside, because the replacement would otherwise call itself without
  // end. Unlike a fixed value, this clock goes on running.
  const { now } = Date;
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now() + away);
  cover().actions.beginVisit();
  await turnClocksUntil(() => cover().generationError);
  clock.mockRestore();
  expect(cover()).toMatchObject({
    generationError: expect.stringContaining('24小时后失效'),
    form: { resultAudioUrl: '' },
  });
});

test('a finished cover is shown and kept while the vault is slow to answer', async () => {
  await world.addFault({ path: '/api/role/music/list', held: true });
  prepareCover('one_step');
  void orderCover();
  await turnClocksUntil(() => cover().form.resultAudioUrl);
  // The run has to end although the vault has not answered, and the new store below must still
  // hold the result.
  await expect.poll(() => cover().generating).toBeNull();
  disposeUserStores();
  expect(cover().form.resultAudioUrl).toMatch(/\/8\.wav$/);
});

test('a refused upload has its own text, a cancelled job none', async () => {
  prepareTrack();
  // The fault applies once, so the second submission gets past the upload and reaches the order.
  await world.addFault({ method: 'POST', path: '/api/mureka/files/upload', status: 500, times: 1 });
  await track().submit(HEALTHY);
  expect(track().error).toBe('音乐片段准备失败，请重试');

  await world.addFault({ method: 'POST', path: `${JOBS}/track`, held: true });
  const submission = track().submit(HEALTHY);
  await expect.poll(() => posts('/track')).toHaveLength(1);
  track().cancel();
  await world.letGo();
  await submission;
  // Comparing with a list of one also proves that a single cancel was sent.
  await expect.poll(() => posts('/cancel')).toMatchObject([{ json: { reason: 'app_user_cancelled' } }]);
  expect(track()).toMatchObject({ run: null, error: '' });
});

test('a refused regeneration keeps the current cover, and a cover that finished before its cancel is shown', async () => {
  prepareCover('one_step');
  // The date is set along with the address, so that the old result does not count as expired.
  cover().actions.updateForm({ resultAudioUrl: '/old.wav', resultCreatedAt: Date.now() });
  await world.addFault({ method: 'POST', path: JOBS, status: 402, times: 1 });
  await orderCover();
  expect(cover().form.resultAudioUrl).toBe('/old.wav');

  // The answer to the cancel carries a job that has already succeeded. Its audio has to be taken
  // over, and the run ends without turning the clocks.
  const ended = { id: 'ended', status: 'succeeded', audio_url: '/new.wav' };
  await world.addFault({ path: `${JOBS}/*/cancel`, status: 200, body: { ok: true, job: ended } });
  const generation = orderCover();
  await expect.poll(listActiveMusicJobs).toHaveLength(1);
  cover().actions.cancelCoverJob('generating');
  await generation;
  expect(cover().form.resultAudioUrl).toBe('/new.wav');
});

test('an analysis that ends after a reload changes neither a newly chosen song nor lyrics typed by the user', async () => {
  prepareCover('two_step');
  void cover().actions.runAutomaticStep(HEALTHY);
  await expect.poll(listActiveMusicJobs).toHaveLength(1);
  cover().actions.updateForm({ lyrics: '我改写的' });
  disposeUserStores();
  cover().actions.beginVisit();
  await turnClocksUntil(() => cover().form.coverFeatureId);
  // The recognized text is still stored as originalLyrics, while the typed lyrics keep their
  // place.
  expect(cover().form).toMatchObject({ lyrics: '我改写的', originalLyrics: expect.stringContaining('\n') });

  prepareCover('two_step');
  void cover().actions.runAutomaticStep(HEALTHY);
  await expect.poll(listActiveMusicJobs).toHaveLength(1);
  // Sets the address directly, because chooseCoverSource would cancel the job. This leaves the
  // comparison of songs on resuming as what must drop it.
  cover().actions.updateForm({ audioUrl: '/third.wav' });
  disposeUserStores();
  cover().actions.beginVisit();
  expect(cover().preprocessing).toBeNull();
});
