import { allHealthy } from '@testing/capabilities';
import { imitateIPhoneMedia } from '@testing/iPhoneMedia';
import { signInAsNewAccount, untilCalled, world } from '@testing/world';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type WaveSurfer from 'wavesurfer.js';
import { disposeUserStores } from '@/lib/state/userStore';
import { asRecord } from '@/lib/values';
import type { TestAccount } from '../../../../cloud/controls/client';
import { type AudioLab, openAudioLab } from './audioLab';

const API = '/api/audio-lab';
const song = (title: string) => ({
  url: `${world.origin}/media/tunes/${title}/4.wav`,
  title,
  vaultItemId: '',
  murekaSongId: '',
});

let account: TestAccount;
let userId: string;
let lab: AudioLab;
const state = () => lab.store.getState();
const savedStems = () =>
  Object.values(state().separation?.saves ?? {}).filter((stem) => stem.state === 'saved');
const separationsKey = () => `vesaro_separations_${userId}`;
const storageKey = () => `vesaro_audio_lab_state_${userId}`;
const stored = () => JSON.parse(localStorage.getItem(storageKey()) ?? 'null');
const callsTo = async (path: string) =>
  (await world.calls()).filter((call) => call.path.startsWith(API + path));
const stemImports = async () => (await callsTo('/mvsep/import')).filter(({ method }) => method === 'POST');

const returnToApp = () => window.dispatchEvent(new Event('focus'));

/** Separates the song; its stems aren't saved yet. */
async function separate(): Promise<void> {
  lab.separation.create();
  await expect.poll(() => state().separation?.hash).toBeTruthy();
  await world.advanceClock(60_000);
  returnToApp();
  await expect.poll(() => state().separation?.files).toHaveLength(2);
}

function revisit(): void {
  lab?.dispose();
  lab = openAudioLab({ userId, capabilities: allHealthy });
}

beforeEach(async () => {
  account = await signInAsNewAccount();
  userId = account.session.user.id;
  await world.forgetCalls();
  revisit();
  lab.applyAudioSource(song('demo'));
});
afterEach(async () => {
  vi.useRealTimers();
  lab.dispose();
  await world.letGo();
  await world.clearFaults();
});

it('restores stored values into their ranges, and stores nothing of an empty lab', () => {
  localStorage.setItem(storageKey(), JSON.stringify({ tempo: 3, pitch: 1.26, gain: 'x' }));
  revisit();
  expect(state()).toMatchObject({ tempo: 2, pitch: 1.5, gain: -24, fadeIn: 0, separation: null });
  lab.resetProcessing();
  expect(stored()).toBeNull();
});

it('can separate once the device is online, if it was offline when the lab was opened', async () => {
  await world.addFault({ path: API, status: 503 });
  revisit();
  await expect.poll(() => state().healthError).toBe('音频处理状态检查失败');
  expect(state()).toMatchObject({ mvsepConfigured: null, models: null });
  await world.clearFaults();
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => state().models).toContainEqual({ key: 'bs_roformer', sep_type: 40 });
  await expect.poll(state).toMatchObject({ mvsepConfigured: true, healthError: '' });
});

it('reads the vault again once the device is online, and keeps saying why an export has failed', async () => {
  const list = { path: '/api/role/music/list', status: 500 };
  await world.addFault(list);
  revisit();
  await expect.poll(() => state().error).toBe('音乐仓库读取失败');
  await world.clearFaults();
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => state().error).toBe('');

  await world.addFault(list);
  revisit();
  await expect.poll(() => state().listError).not.toBe('');
  lab.set({ error: '积分不足' });
  await world.clearFaults();
  await world.addFault({ ...list, status: undefined, cut: true });
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => state().listError).toContain('网络');
  await world.clearFaults();
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => state().listError).toBe('');
  expect(state().error).toBe('积分不足');
});

it('finds a second export whose connection dropped', async () => {
  await lab.exportProcessedAudio();
  const first = state().processedUrl;
  await world.addFault({ method: 'POST', path: `${API}/process`, cut: 'answer' });
  await world.addFault({ path: `${API}/process/results`, held: true });
  void lab.exportProcessedAudio();
  await untilCalled(`${API}/process`);
  expect(stored()).toMatchObject({ processedUrl: '', pendingExport: { sourceTitle: 'demo' } });

  revisit();
  await world.letGo();
  await expect.poll(() => state().processedUrl).not.toBe('');
  expect(state().processedUrl).not.toBe(first);
  expect(stored().pendingExport).toBeNull();
});

it('exports the passage that was set before a reload, even if the song has not loaded yet', async () => {
  lab.set({ trimStart: 1, trimEnd: 3, duration: 4 });
  revisit();
  await lab.exportProcessedAudio();
  const [order] = await callsTo('/process');
  expect(order?.json).toMatchObject({ trim_start_seconds: 1, trim_end_seconds: 3 });
});

it('shows a refused export and a finished separation that an earlier visit has requested', async () => {
  await world.addFault({ path: `${API}/process`, status: 402, body: { detail: '积分不足' }, held: true });
  await world.addFault({ method: 'POST', path: `${API}/mvsep/jobs`, held: true });
  const exported = lab.exportProcessedAudio();
  lab.separation.create();
  await untilCalled(`${API}/process`);
  await untilCalled(`${API}/mvsep/jobs`);
  revisit();
  await world.letGo();
  await exported;
  expect(state()).toMatchObject({ pendingExport: null, error: '积分不足' });
  await world.advanceClock(60_000);
  await expect.poll(() => state().separation?.files.length).toBeGreaterThan(0);
});

it('continues a separation that a reload has left unanswered', async () => {
  await world.addFault({ method: 'POST', path: `${API}/mvsep/jobs`, held: true, times: 1 });
  lab.separation.create();
  await untilCalled(`${API}/mvsep/jobs`);
  lab.set({ modelKey: 'mvsep_bass' });
  disposeUserStores();
  revisit();
  await expect.poll(() => state().separation?.hash).toBeTruthy();
  const ids = (await callsTo('/mvsep/jobs')).flatMap(({ json }) => asRecord(json).client_request_id ?? []);
  expect(new Set(ids).size).toBe(1);
});

it.each([
  ['its separation was answered', '/mvsep/jobs'],
  ['they were ready', '/mvsep/jobs/'],
])('saves the stems of a song that was replaced before %s, also after a reload', async (_, awaited) => {
  await world.addFault({ method: 'POST', path: API + awaited, held: true, times: 1 });
  lab.separation.create();
  await untilCalled(API + awaited);
  lab.applyAudioSource(song('other'));
  // As after a reload, first with a sign-in that can't be renewed.
  await world.addFault({ path: '/', status: 401 });
  await world.forgetCalls();
  disposeUserStores();
  revisit();
  await untilCalled(`${API}/mvsep`);
  await world.clearFaults();
  await world.advanceClock(60_000);
  disposeUserStores();
  revisit();
  await expect.poll(stemImports).toHaveLength(2);
  expect(state()).toMatchObject({ sourceTitle: 'other', separation: null });
});

it('saves only the missing stem of a song that was replaced by another', async () => {
  await world.addFault({ method: 'POST', path: `${API}/mvsep/import`, status: 500, times: 1 });
  await separate();
  await expect.poll(savedStems).toHaveLength(1);
  const saved = state().separation?.saves;
  await world.forgetCalls();
  lab.applyAudioSource(song('other'));
  await expect.poll(stemImports).toMatchObject([{ status: 200 }]);
  const [missing, ...others] = await stemImports();
  expect(saved).toMatchObject({ [asRecord(missing?.json).source_url as string]: { state: 'failed' } });
  expect(others).toEqual([]);
});

it.each([
  ['answered', 0],
  ['not answered yet', 1],
])('takes over the running separation of a song that is chosen again (%s)', async (_, unanswered) => {
  if (unanswered) await world.addFault({ method: 'POST', path: `${API}/mvsep/jobs`, held: true, times: 1 });
  lab.separation.create();
  await untilCalled(`${API}/mvsep/jobs`);
  if (!unanswered) await expect.poll(() => state().separation?.hash).toBeTruthy();
  lab.applyAudioSource(song('other'));
  expect(state().separation).toBeNull();
  lab.applyAudioSource(song('demo'));
  expect(state().separation).toMatchObject({ sourceTitle: 'demo' });
  lab.separation.create();
  await world.letGo();
  await expect.poll(() => state().separation?.hash).toBeTruthy();
  await world.advanceClock(60_000);
  returnToApp();
  await expect.poll(savedStems).toHaveLength(2);
  const orders = (await callsTo('/mvsep/jobs')).filter(({ method }) => method === 'POST');
  expect(orders).toHaveLength(1);
  expect(await stemImports()).toHaveLength(2);
});

it('follows the separation that is ordered after a failed one', async () => {
  const failed = { status: 200, body: { status: 'failed', data: {} } };
  await world.addFault({ path: `${API}/mvsep/jobs/`, ...failed, times: 1 });
  lab.separation.create();
  await expect.poll(state).toMatchObject({ error: '音轨分离任务失败', separation: null });
  await world.advanceClock(60_000);
  await separate();
  await expect.poll(savedStems).toHaveLength(2);
});

it('keeps the stems that a full vault has refused, and saves them once there is room', async () => {
  const full = { status: 402, body: { detail: { code: 'MEMBERSHIP_GRID_INSUFFICIENT' } } };
  await world.addFault({ method: 'POST', path: `${API}/mvsep/import`, ...full });
  await separate();
  await expect.poll(() => state().separation?.problem).toBe('vaultFull');
  lab.applyAudioSource(song('other'));
  await world.clearFaults();
  disposeUserStores();
  revisit();
  const songs = () => world.callAs<{ items: object[] }>(account, 'GET', '/api/role/music/list');
  await expect.poll(async () => (await songs()).items).toHaveLength(2);
});

it('shows the stems of a song that is chosen again, and after a reset only when it is separated again', async () => {
  lab.separation.create();
  await expect.poll(() => state().separation?.hash).toBeTruthy();
  lab.applyAudioSource(song('other'));
  await world.advanceClock(60_000);
  returnToApp();
  await expect.poll(stemImports).toMatchObject([{ status: 200 }, { status: 200 }]);
  lab.applyAudioSource(song('demo'));
  await expect.poll(savedStems).toHaveLength(2);

  disposeUserStores();
  revisit();
  for (const title of ['demo', 'other', 'demo']) lab.applyAudioSource(song(title));
  expect(savedStems()).toHaveLength(2);
  lab.resetSeparation();
  lab.applyAudioSource(song('demo'));
  expect(state().separation).toBeNull();

  // They are paid, so they return without another order.
  disposeUserStores();
  revisit();
  expect(lab.separation.isPaid()).toBe(true);
  lab.separation.create();
  await expect.poll(savedStems).toHaveLength(2);
  const orders = (await callsTo('/mvsep/jobs')).filter(({ method }) => method === 'POST');
  expect(orders).toHaveLength(1);
});

it("continues a former version's separations, each in its tool", async () => {
  await separate();
  const { hash, sourceUrl } = state().separation!;
  lab.dispose();
  disposeUserStores();
  localStorage.removeItem(separationsKey());
  const former = { mvsepHash: hash, mvsepStatus: 'waiting', mvsepModelKey: 'bs_roformer' };
  localStorage.setItem(storageKey(), JSON.stringify({ ...stored(), ...former }));
  localStorage.setItem(`sm_mvsep__${userId}`, JSON.stringify({ hash, sourceUrl, sourceTitle: 'demo' }));
  revisit();
  await expect.poll(savedStems).toHaveLength(2);
  await untilCalled(`${API}/mvsep/import-group`);
});

it('gives up an export after a day without asking', async () => {
  const startedAt = Date.now() - 25 * 3600_000;
  const pendingExport = { clientRequestId: 'old', startedAt, sourceUrl: '', sourceTitle: '' };
  lab.set({ pendingExport, error: '导出请求可能仍在处理' });
  await expect.poll(state).toMatchObject({ pendingExport: null, error: '' });
  expect(await callsTo('/process')).toEqual([]);
});

it.each([
  ['/process', 402, { code: 'MEMBERSHIP_GRID_INSUFFICIENT' }, '创作仓库容量不足，请先整理仓库'],
  ['/process', 400, 'upload failed', '音频处理失败'],
  ['/mvsep/jobs', 409, 'full', '目前队列拥挤，请稍后重试'],
  ['/mvsep/jobs', 400, 'trace', '音轨分离任务创建失败'],
] as const)('shows the reason of a refused %s (%i)', async (path, status, detail, error) => {
  await world.addFault({ path: API + path, status, body: { detail } });
  if (path === '/process') await lab.exportProcessedAudio();
  else lab.separation.create();
  const nothing = { message: '', pendingExport: null, separation: null, exporting: false };
  await expect.poll(state).toMatchObject({ error, ...nothing });
});

it('can export another song while the first one is exported, and tells of both', async () => {
  await world.addFault({ path: `${API}/process`, held: true, times: 1 });
  const first = lab.exportProcessedAudio();
  await untilCalled(`${API}/process`);
  lab.applyAudioSource(song('other'));
  expect(state().exporting).toBe(false);
  await lab.exportProcessedAudio();
  const { processedUrl } = state();
  await world.letGo();
  await first;
  expect(state()).toMatchObject({ sourceTitle: 'other', processedUrl });
  expect(document.querySelector('.simple-tip')?.textContent).toContain('demo');
});

it('follows a remote job to its real hash with its own model, and retries a stem that was not saved', async () => {
  await world.addFault({ method: 'POST', path: `${API}/mvsep/import`, status: 500, times: 1 });
  await world.addFault({ method: 'POST', path: `${API}/mvsep/import`, cut: 'answer', times: 1 });
  lab.set({ modelKey: 'mvsep_karaoke' });
  lab.separation.create();
  await expect.poll(() => state().separation?.hash).toBeTruthy();
  const provisional = state().separation?.hash;
  lab.set({ modelKey: 'mvsep_bass' });
  await world.advanceClock(10_000);
  returnToApp();

  await expect.poll(savedStems).toHaveLength(1);
  expect((await callsTo('/mvsep/jobs/')).slice(-2).map(({ path }) => path.split('/').at(-1))).toEqual([
    `${provisional}?remote=true&model_key=mvsep_karaoke&source_title=demo`,
    `${state().separation?.hash}?model_key=mvsep_karaoke&source_title=demo`,
  ]);
  lab.separation.retryStems();
  await expect.poll(savedStems).toHaveLength(2);
});

/** Returns the cursor's moves. */
function attachWaveform() {
  const media = new Audio();
  const setTime = vi.fn();
  const waveform = {
    getMediaElement: () => media,
    getCurrentTime: () => 1,
    isPlaying: () => false,
    setPlaybackRate() {},
    setTime,
    pause() {},
  };
  lab.playback.attach(waveform as unknown as WaveSurfer, 4);
  return setTime;
}

it('plays a key-shift preview on an iPhone that arrives long after the tap', async () => {
  const tap = imitateIPhoneMedia();
  const setTime = attachWaveform();
  await world.addFault({ path: `${API}/preview`, held: true });
  lab.setControl('keyShift', 1);
  await Promise.resolve();
  tap(() => lab.playback.togglePlayback());
  await untilCalled(`${API}/preview`);
  await world.letGo();
  await expect.poll(() => setTime.mock.lastCall![0]).toBeGreaterThan(1);
  expect(state().error).toBe('');
});

it('shows that a phone call pauses a key-shift preview, and when the system goes on with it', async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
  const setTime = attachWaveform();
  lab.setControl('keyShift', 1);
  await Promise.resolve();
  lab.playback.togglePlayback();
  await expect.poll(() => setTime.mock.lastCall?.[0]).toBeGreaterThan(1);
  const player = play.mock.contexts.at(-1) as HTMLMediaElement;
  player.pause();
  await expect.poll(state).toMatchObject({ keyShiftPhase: 'idle', error: '' });
  await player.play();
  await expect.poll(() => state().keyShiftPhase).toBe('playing');
});

it('renders one key-shift preview for a quick series of changes, and none at a key shift of 0', async () => {
  attachWaveform();
  await world.addFault({ path: `${API}/preview`, held: true });
  lab.setControl('keyShift', 1);
  await Promise.resolve();
  lab.playback.togglePlayback();
  await untilCalled(`${API}/preview`);

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  for (const keyShift of [2, 3]) {
    lab.setControl('keyShift', keyShift);
    await vi.advanceTimersByTimeAsync(400);
    expect(state().keyShiftPhase).toBe('pending');
  }
  await vi.advanceTimersByTimeAsync(20);
  vi.useRealTimers();
  await expect
    .poll(async () => (await callsTo('/preview')).map(({ json }) => json))
    .toMatchObject([{ key_shift_semitones: 1 }, { key_shift_semitones: 3, preview_start_seconds: 1 }]);

  lab.setControl('keyShift', 0);
  await expect.poll(state).toMatchObject({ keyShiftPhase: 'idle', error: '' });
});
