import { allHealthy } from '@testing/capabilities';
import { signInAsNewAccount, untilCalled, world } from '@testing/world';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type WaveSurfer from 'wavesurfer.js';
import { disposeUserStores } from '@/lib/state/userStore';
import { asRecord } from '@/lib/values';
import { type AudioLab, openAudioLab } from './audioLab';

const API = '/api/audio-lab';
const song = (title: string) => ({
  url: `${world.origin}/media/tunes/${title}/4.wav`,
  title,
  vaultItemId: '',
  murekaSongId: '',
});

let userId: string;
let lab: AudioLab;
const state = () => lab.store.getState();
const storageKey = () => `vesaro_audio_lab_state_${userId}`;
const stored = () => JSON.parse(localStorage.getItem(storageKey()) ?? 'null');
const callsTo = async (path: string) =>
  (await world.calls()).filter((call) => call.path.startsWith(API + path));
const stemImports = async () => (await callsTo('/mvsep/import')).filter(({ method }) => method === 'POST');

function revisit(): void {
  lab?.dispose();
  lab = openAudioLab({ userId, capabilities: allHealthy });
}

beforeEach(async () => {
  userId = (await signInAsNewAccount()).session.user.id;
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
  localStorage.setItem(
    storageKey(),
    JSON.stringify({ tempo: 3, pitch: 1.26, gain: 'x', mvsepStatus: 'creating' }),
  );
  revisit();
  expect(state()).toMatchObject({ tempo: 2, pitch: 1.5, gain: -24, fadeIn: 0, mvsepStatus: '' });
  lab.resetProcessing();
  expect(stored()).toBeNull();
});

it('can separate once the device is online, if it was offline when the lab was opened', async () => {
  await world.addFault({ path: API, status: 503 });
  revisit();
  await expect.poll(() => state().error).toBe('音频处理状态检查失败');
  expect(state()).toMatchObject({ mvsepConfigured: null, models: null });
  await world.clearFaults();
  window.dispatchEvent(new Event('online'));
  await expect.poll(() => state().models).toContainEqual({ key: 'bs_roformer', sep_type: 40 });
  await expect.poll(state).toMatchObject({ mvsepConfigured: true, error: '' });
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

it('shows a refused export and a finished separation that an earlier visit has requested', async () => {
  await world.addFault({ path: `${API}/process`, status: 402, body: { detail: '积分不足' }, held: true });
  await world.addFault({ method: 'POST', path: `${API}/mvsep/jobs`, held: true });
  const exported = lab.exportProcessedAudio();
  const separated = lab.createSeparationJob();
  await untilCalled(`${API}/process`);
  await untilCalled(`${API}/mvsep/jobs`);
  revisit();
  await world.letGo();
  await Promise.all([exported, separated]);
  expect(state()).toMatchObject({ pendingExport: null, error: '积分不足' });
  await world.advanceClock(60_000);
  await expect.poll(() => state().mvsepFiles.length).toBeGreaterThan(0);
});

it('continues a separation that a reload has left unanswered', async () => {
  await world.addFault({ method: 'POST', path: `${API}/mvsep/jobs`, held: true, times: 1 });
  void lab.createSeparationJob();
  await untilCalled(`${API}/mvsep/jobs`);
  lab.set({ modelKey: 'mvsep_bass' });
  revisit();
  await expect.poll(() => state().mvsepHash).not.toBe('');
  const ids = (await callsTo('/mvsep/jobs')).flatMap(({ json }) => asRecord(json).client_request_id ?? []);
  expect(new Set(ids).size).toBe(1);
});

it.each([
  ['its separation was answered', '/mvsep/jobs'],
  ['they were ready', '/mvsep/jobs/'],
])('saves the stems of a song that was replaced before %s, also after a reload', async (_, awaited) => {
  await world.addFault({ method: 'POST', path: API + awaited, held: true, times: 1 });
  void lab.createSeparationJob();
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
  expect(state()).toMatchObject({ sourceTitle: 'other', mvsepHash: '' });
});

it('saves only the missing stem of a song that was replaced by another', async () => {
  await world.addFault({ method: 'POST', path: `${API}/mvsep/import`, status: 500, times: 1 });
  await lab.createSeparationJob();
  await world.advanceClock(60_000);
  revisit();
  await expect.poll(() => Object.keys(state().importedItems)).toHaveLength(1);
  const saved = state().importedItems;
  await world.forgetCalls();
  lab.applyAudioSource(song('other'));
  await expect.poll(() => localStorage.getItem(`vesaro_audio_lab_left_separations_${userId}`)).toBeNull();
  const [missing, ...others] = await stemImports();
  expect(saved).not.toHaveProperty([asRecord(missing?.json).source_url as string]);
  expect(others).toEqual([]);
});

it.each([
  ['answered', 0],
  ['not answered yet', 1],
])('takes over the running separation of a song that is chosen again (%s)', async (_, unanswered) => {
  if (unanswered) await world.addFault({ method: 'POST', path: `${API}/mvsep/jobs`, held: true, times: 1 });
  const ordered = lab.createSeparationJob();
  await untilCalled(`${API}/mvsep/jobs`);
  if (!unanswered) await ordered;
  lab.applyAudioSource(song('other'));
  lab.applyAudioSource(song('demo'));
  await lab.createSeparationJob();
  await world.letGo();
  await ordered;
  await world.advanceClock(60_000);
  revisit();
  await expect.poll(() => Object.keys(state().importedItems)).toHaveLength(2);
  const orders = (await callsTo('/mvsep/jobs')).filter(({ method }) => method === 'POST');
  expect(new Set(orders.map(({ json }) => asRecord(json).client_request_id)).size).toBe(1);
  expect(localStorage.getItem(`vesaro_audio_lab_left_separations_${userId}`)).toBeNull();
  expect(await stemImports()).toHaveLength(2);
});

it('follows the separation that is ordered after a failed one', async () => {
  const failed = { status: 200, body: { status: 'failed', data: {} } };
  await world.addFault({ path: `${API}/mvsep/jobs/`, ...failed, times: 1 });
  await lab.createSeparationJob();
  await expect.poll(() => state().mvsepStatus).toBe('failed');
  await world.advanceClock(60_000);
  await lab.createSeparationJob();
  await world.advanceClock(60_000);
  await expect.poll(() => state().mvsepFiles.length).toBeGreaterThan(0);
});

it('gives up an export after a day without asking', async () => {
  const pendingExport = { clientRequestId: 'old', startedAt: Date.now() - 25 * 3600_000 };
  localStorage.setItem(storageKey(), JSON.stringify({ pendingExport }));
  revisit();
  expect(state().pendingExport).toBeNull();
  expect(await callsTo('/process')).toEqual([]);
});

it.each([
  ['exportProcessedAudio', '/process', 402, { code: 'MEMBERSHIP_GRID_INSUFFICIENT' }, '积分不足'],
  ['exportProcessedAudio', '/process', 400, 'upload failed', '音频处理失败'],
  ['createSeparationJob', '/mvsep/jobs', 409, 'full', '目前队列拥挤，请稍后重试'],
  ['createSeparationJob', '/mvsep/jobs', 400, 'trace', '音轨分离任务创建失败'],
] as const)('shows an error for a refused %s (%s, %i)', async (action, path, status, detail, error) => {
  await world.addFault({ path: API + path, status, body: { detail } });
  await lab[action]();
  expect(state()).toMatchObject({
    error,
    message: '',
    pendingExport: null,
    mvsepStatus: '',
    exporting: false,
  });
});

it.each([
  ['exportProcessedAudio', '/process'],
  ['createSeparationJob', '/mvsep/jobs'],
] as const)('drops the answer of %s for an earlier source', async (action, path) => {
  await world.addFault({ path: API + path, held: true });
  const running = lab[action]();
  await untilCalled(API + path);
  lab.applyAudioSource(song('other'));
  await world.letGo();
  await running;
  expect(stored()).toMatchObject({ sourceTitle: 'other', processedUrl: '', mvsepHash: '', mvsepStatus: '' });
});

it('follows a remote job to its real hash with its own model, and retries a stem that was not saved', async () => {
  await world.addFault({ method: 'POST', path: `${API}/mvsep/import`, status: 500, times: 1 });
  await world.addFault({ method: 'POST', path: `${API}/mvsep/import`, cut: 'answer', times: 1 });
  lab.set({ modelKey: 'mvsep_karaoke' });
  await lab.createSeparationJob();
  const provisional = state().mvsepHash;
  lab.set({ modelKey: 'mvsep_bass' });
  await world.advanceClock(10_000);
  revisit();

  await expect.poll(() => Object.keys(state().importedItems)).toHaveLength(1);
  expect((await callsTo('/mvsep/jobs/')).slice(-2).map(({ path }) => path.split('/').at(-1))).toEqual([
    `${provisional}?remote=true&model_key=mvsep_karaoke&source_title=demo`,
    `${state().mvsepHash}?model_key=mvsep_karaoke&source_title=demo`,
  ]);
  const failed = state().mvsepFiles[0]!;
  expect(state().stemStates[failed.url]).toBe('failed');
  await lab.retryStemImport(failed);
  expect(Object.keys(stored().importedItems)).toHaveLength(2);
});

it('renders one key-shift preview for a quick series of changes, and none at a key shift of 0', async () => {
  const media = new Audio();
  const waveform = {
    getMediaElement: () => media,
    getCurrentTime: () => 1,
    isPlaying: () => false,
    setPlaybackRate() {},
    setTime() {},
    pause() {},
  };
  lab.playback.attach(waveform as unknown as WaveSurfer, 4);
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
