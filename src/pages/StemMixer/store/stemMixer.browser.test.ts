import { allHealthy } from '@testing/capabilities';
import { fillStorage } from '@testing/fullStorage';
import { signInAsNewAccount, signOutOfPage, untilCalled, world } from '@testing/world';
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { separationsOf } from '@/features/audioTools/separations';
import { disposeUserStores } from '@/lib/state/userStore';
import { lineWaits } from '@/services/api/lineWaits';
import { i18next } from '@/texts/setup';
import { mixerText } from './session';
import { openStemMixer, type StemMixer } from './stemMixer';

const API = '/api/audio-lab';
const VAULT_FULL = { status: 402, body: { detail: { code: 'MEMBERSHIP_GRID_INSUFFICIENT' } } };
const tune = (seed: string) => `${world.origin}/media/tunes/${seed}/2.wav`;

let userId: string;
let mixer: StemMixer;
const state = () => mixer.get();
const storedKeys = () =>
  Object.keys(localStorage).filter((key) => key.startsWith('sm_') && key.endsWith(userId));
const callsTo = async (path: string) => (await world.calls()).filter((call) => call.path === API + path);
const untilLoaded = () => expect.poll(() => state().tracks.some(({ loading }) => loading)).toBe(false);
const separations = () => localStorage.getItem(`vesaro_separations_${userId}`) ?? '';
const returnToApp = () => window.dispatchEvent(new Event('focus'));

function revisit(stored: Record<string, unknown> = {}): void {
  mixer?.dispose();
  for (const [key, value] of Object.entries(stored))
    localStorage.setItem(`${key}__${userId}`, JSON.stringify(value));
  mixer = openStemMixer({ userId, capabilities: allHealthy });
}

/** Runs until the group's import has been sent; its answer is held back. */
async function separateUntilImport(): Promise<void> {
  await world.addFault({ path: `${API}/mvsep/import-group`, held: true });
  mixer.sources.chooseSongForSeparation({ id: '', title: 'Demo', audio_url: tune('demo') });
  mixer.separation.executeSeparation();
  await expect.poll(separations).toMatch(/"hash":"[^"]/);
  await world.advanceClock(10_000);
  returnToApp();
  await untilCalled(`${API}/mvsep/import-group`);
}

beforeEach(async () => {
  userId = (await signInAsNewAccount()).session.user.id;
  await world.forgetCalls();
  revisit({ sm_tracks: [{ id: 'a', sourceUrl: tune('a') }] });
});
afterEach(async () => {
  mixer.dispose();
  await world.letGo();
  await world.clearFaults();
});

it('marks a stem that fails to load, and loads the others', async () => {
  revisit({ sm_tracks: [{ sourceUrl: 'https://example.com/a.wav' }, { sourceUrl: tune('b') }] });
  await untilLoaded();
  expect(state().tracks).toMatchObject([
    { error: true, buffer: null },
    { error: false, buffer: { duration: expect.closeTo(2) } },
  ]);
});

it('distinguishes a vault that could not be loaded from an empty one', async () => {
  await world.addFault({ path: '/api/role/music/list', cut: true, times: 1 });
  mixer.sources.openPicker();
  await expect.poll(() => state().listsFailed).toBe(true);
  mixer.sources.openPicker();
  await expect.poll(() => state().loadingLists).toBe(false);
  expect(state().listsFailed).toBe(false);
});

it('undoes five of six changes, and stores nothing but the mastering choice after a reset', async () => {
  for (const gainDb of [1, 2, 3, 4, 5, 6]) mixer.edits.updateTrack('a', { gainDb });
  for (let step = 0; step < 6; step += 1) mixer.edits.handleUndo();
  expect(state().tracks[0]!.gainDb).toBe(1);
  mixer.handleReset();
  state().question?.proceed();
  await expect.poll(storedKeys).toEqual([`sm_mastering__${userId}`]);
});

it('imports a group once however often the app is returned to, and silences the tracks that it replaces', async () => {
  await untilLoaded();
  await separateUntilImport();
  mixer.transport.togglePlay();
  expect(state().playing).toBe(true);
  returnToApp();
  await world.letGo();
  await expect.poll(() => state().sepStatus).toBe(mixerText('sep_done'));
  expect(state()).toMatchObject({
    playing: false,
    pendingSource: null,
    tracks: [{ stem: 'vocals', error: false }, {}],
  });
  expect(await callsTo('/mvsep/import-group')).toHaveLength(1);
});

it("plays while an iPhone's switch is on silent, and afterwards allows recordings again", async () => {
  const audioSession = { type: 'auto' };
  Object.defineProperty(navigator, 'audioSession', { value: audioSession, configurable: true });
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'audioSession'));
  await untilLoaded();
  mixer.transport.togglePlay();
  expect(audioSession.type).toBe('playback');
  mixer.transport.togglePlay();
  expect(audioSession.type).toBe('auto');
});

it('shows that a phone call interrupts it, and goes on with the system or by one tap', async () => {
  const resume = vi.spyOn(AudioContext.prototype, 'resume');
  await untilLoaded();
  mixer.transport.togglePlay();
  await resume.mock.results[0]!.value;
  await expect.poll(() => mixer.transport.playhead()).toBeGreaterThan(0);
  const context = resume.mock.contexts[0] as AudioContext;
  await context.suspend();
  await expect.poll(() => state().playing).toBe(false);
  await context.resume();
  await expect.poll(() => state().playing).toBe(true);
  await context.suspend();
  await expect.poll(() => state().playing).toBe(false);
  const interruptedAt = mixer.transport.playhead();
  mixer.transport.togglePlay();
  expect(state()).toMatchObject({ playing: true, playhead: interruptedAt });
  await expect.poll(() => context.state).toBe('running');
});

it('repeats an import that the server has postponed, and still saves one group', async () => {
  await world.addFault({ path: `${API}/mvsep/import-group`, status: 409, times: 1 });
  mixer.sources.chooseSongForSeparation({ id: '', title: 'Demo', audio_url: tune('demo') });
  mixer.separation.executeSeparation();
  await expect.poll(separations).toMatch(/"hash":"[^"]/);
  await world.advanceClock(10_000);
  await expect
    .poll(() => {
      returnToApp();
      return state().sepStatus;
    })
    .toBe(mixerText('sep_done'));
  expect(await callsTo('/mvsep/import-group')).toHaveLength(2);
  await expect.poll(() => state().groups).toHaveLength(1);
});

it('keeps an import that is answered after leaving, and the edits made while its stems loaded', async () => {
  await separateUntilImport();
  mixer.dispose();
  await world.letGo();
  await expect.poll(separations).toContain('group_id');

  await world.addFault({ path: `${API}/source-proxy`, held: true });
  revisit();
  await expect.poll(() => state().tracks).toHaveLength(2);
  mixer.edits.updateTrack(state().tracks[0]!.id, { gainDb: 5 });
  await world.clearFaults();
  revisit();
  await untilLoaded();
  expect(state().tracks[0]).toMatchObject({ gainDb: 5, loading: false });
  expect(await callsTo('/mvsep/import-group')).toHaveLength(1);
});

it('takes over what the audio lab has separated, and pays again only if that is gone', async () => {
  const song = { id: '', title: 'Demo', audio_url: tune('demo') };
  const order = {
    sourceUrl: song.audio_url,
    sourceTitle: 'Demo',
    sourceItemId: '',
    modelKey: 'bs_roformer_sw',
  };
  const lab = separationsOf(userId).getState();
  lab.start({ ...order, tool: 'lab' });
  await expect.poll(separations).toMatch(/"hash":"[^"]/);
  await world.advanceClock(60_000);
  returnToApp();
  expect(mixer.separation.isSeparated(song)).toBe(true);

  mixer.separation.chooseSong(song);
  await expect.poll(() => state().sepStatus).toBe(mixerText('sep_done'));
  expect(state().tracks).toHaveLength(6);
  expect(await callsTo('/mvsep/jobs')).toHaveLength(1);

  // Now another type of stems can be chosen.
  mixer.separation.chooseSong(song);
  expect(state()).toMatchObject({ separating: false, pendingSource: { title: 'Demo' } });

  for (const status of [403, 404]) {
    await world.addFault({ path: `${API}/mvsep/import-group`, status, times: 1 });
    mixer.separation.executeSeparation();
    await expect.poll(() => state().sepStatus).toBe(mixerText('err_sep'));
    expect(mixer.separation.isSeparated(song)).toBe(status === 403);
  }
});

it('separates a song only once for itself and the audio lab, also after a restart', async () => {
  const song = { id: '', title: 'Demo', audio_url: tune('demo') };
  await separateUntilImport();
  await world.letGo();
  await expect.poll(() => state().sepStatus).toBe(mixerText('sep_done'));
  disposeUserStores();
  revisit();
  mixer.sources.chooseSongForSeparation(song);
  expect(mixer.separation.isPaid()).toBe(true);
  mixer.separation.executeSeparation();
  await expect.poll(() => state().pendingSource).toBeNull();

  const order = { sourceUrl: song.audio_url, sourceTitle: 'Demo', sourceItemId: '', modelKey: 'bs_roformer' };
  separationsOf(userId)
    .getState()
    .start({ ...order, tool: 'lab' });
  await expect.poll(() => callsTo('/mvsep/import')).toHaveLength(2);
  expect(await callsTo('/mvsep/jobs')).toHaveLength(1);
});

it('goes on with a separation whose answer a reload has cut off', async () => {
  const jobs = { method: 'POST', path: `${API}/mvsep/jobs` };
  await world.addFault({ ...jobs, cut: 'answer' });
  mixer.sources.chooseSongForSeparation({ id: '', title: 'Demo', audio_url: tune('demo') });
  mixer.separation.executeSeparation();
  await untilCalled(jobs.path);
  mixer.dispose();
  disposeUserStores();
  await world.clearFaults();
  revisit();
  await expect.poll(separations).toMatch(/"hash":"[^"]/);
});

it('never sends a separation that is reset while it waits for the connection', async () => {
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await world.addFault({ path: `${API}/mvsep/jobs`, cut: true });
  mixer.sources.chooseSongForSeparation({ id: '', title: 'Demo', audio_url: tune('demo') });
  mixer.separation.executeSeparation();
  await expect.poll(() => [...lineWaits.getState().values()]).toEqual(['notSent']);
  mixer.handleReset();
  await expect.poll(separations).toBe('');
  onLine.mockRestore();
  expect(lineWaits.getState().size).toBe(0);
});

it('ends a separation that the service no longer knows', async () => {
  disposeUserStores();
  revisit({ sm_mvsep: { hash: 'gone', sourceUrl: tune('other') } });
  await expect.poll(state).toMatchObject({ separating: false, sepStatus: mixerText('err_sep') });
  expect(separations()).toBe('');
});

it('saves the stems of a separation that ran during a reset, once the full vault has room', async () => {
  await world.addFault({ path: `${API}/mvsep/import-group`, ...VAULT_FULL });
  await separateUntilImport();
  await expect.poll(() => state().sepStatus).toContain('创作仓库已满');
  mixer.handleReset();
  expect(state()).toMatchObject({ separating: false, sepStatus: '' });
  await world.letGo();
  await world.clearFaults();
  returnToApp();
  await expect.poll(separations).toContain('group_id');
  mixer.sources.openPicker();
  await expect.poll(() => state().groups).toHaveLength(1);
  expect(state().tracks).toEqual([]);
});

it('keeps the type that is chosen for the next song while the last stems wait for room', async () => {
  await world.addFault({ path: `${API}/mvsep/import-group`, ...VAULT_FULL });
  await separateUntilImport();
  await expect.poll(() => state().separating).toBe(false);
  mixer.set({ modelKey: 'drums' });
  await world.letGo();
  await world.clearFaults();
  returnToApp();
  await expect.poll(() => state().group?.title).toBe('Demo');
  expect(state().modelKey).toBe('drums');
});

it('does not bring back a separation that another tab has finished', async () => {
  await separateUntilImport();
  localStorage.removeItem(`vesaro_separations_${userId}`);
  mixer.dispose();
  await world.letGo();
  const followed = () => Object.values(separationsOf(userId).getState().separations);
  await expect.poll(followed).toMatchObject([{ group: { ok: true } }]);
  expect(separations()).toBe('');
});

it('separates nothing while a file is uploaded', async () => {
  mixer.sources.chooseSongForSeparation({ id: '', title: 'Demo', audio_url: tune('demo') });
  await world.addFault({ path: `${API}/upload`, held: true });
  const uploaded = mixer.sources.handleUpload(new File(['x'], 'new.wav'));
  mixer.separation.executeSeparation();
  expect(separations()).toBe('');
  await world.letGo();
  await uploaded;
  expect(state().uploading).toBe(false);
});

it('names an unreadable file as the reason, and separates nothing', async () => {
  await mixer.sources.handleUpload(new File(['no sound'], 'broken.mp3', { type: 'audio/mpeg' }));
  expect(state()).toMatchObject({
    pendingSource: null,
    sepStatus: i18next.t('error.file_unreadable', { ns: 'common' }),
  });
});

it('loads a stem that has failed behind those that still load', async () => {
  await untilLoaded();
  const stems = ['a', 'b', 'c'].map((id) => ({ id, sourceUrl: tune(id) }));
  await world.addFault({ path: `${API}/source-proxy`, status: 500, times: 1 });
  await world.addFault({ path: `${API}/source-proxy`, held: true });
  revisit({ sm_tracks: stems });
  await expect.poll(() => state().tracks[0]?.error).toBe(true);
  mixer.retryStems();
  await world.letGo();
  await untilLoaded();
  expect(state().tracks.map(({ buffer }) => buffer !== null)).toEqual([true, true, true]);
});

it('drops masters that arrive after a reset', async () => {
  const mix = { item_id: 'mix', audio_url: tune('mix'), kind: 'original' };
  revisit({ sm_result: { variants: [mix] }, sm_mastering: { presetKeys: ['loud'] } });
  await world.addFault({ path: `${API}/master`, status: 200, body: { variants: [mix] }, held: true });
  const mastered = mixer.mixExport.handleMasterExisting();
  await untilCalled(`${API}/master`);
  mixer.handleReset();
  mixer.set({ exporting: true });
  await world.letGo();
  await mastered;
  expect(state()).toMatchObject({ exporting: true, resultVariants: [] });
});

it('finds a mix whose connection dropped, and then renders only the missing masters', async () => {
  await world.addFault({ method: 'POST', path: `${API}/mix`, cut: 'answer' });
  mixer.set({ masteringEnabled: true, selectedMasteringKeys: ['loud'] });
  void mixer.mixExport.handleExport();
  await untilCalled(`${API}/mix`);
  revisit();
  expect(state()).toMatchObject({ exporting: true, exportStatus: mixerText('export_resuming') });
  await world.clearFaults();
  await expect.poll(() => state().exportStatus).toBe(mixerText('export_done_mastering'));

  mixer.set({ selectedMasteringKeys: ['loud', 'warm'] });
  await mixer.mixExport.handleMasterExisting();
  expect(await callsTo('/master')).toMatchObject([{ json: { preset_keys: ['warm'], source_url: '' } }]);
  expect(state().resultVariants.map(({ preset_key }) => preset_key)).toEqual(['original', 'loud', 'warm']);
});

it('shows a mix that was exported on a full device', async () => {
  fillStorage();
  await mixer.mixExport.handleExport();
  expect(state()).toMatchObject({ exporting: false, exportStatus: mixerText('export_done') });
});

it('shows why a mix was refused after the page had been left', async () => {
  await world.addFault({ path: `${API}/mix`, status: 402, body: { detail: '余额不足' }, held: true });
  const exported = mixer.mixExport.handleExport();
  await untilCalled(`${API}/mix`);
  revisit();
  await world.letGo();
  await exported;
  await expect.poll(state).toMatchObject({ exporting: false, exportStatus: '余额不足' });
});

it.each([{ gainDb: 5 }, { included: false }])(
  'offers new stems in place of a mix edited by %o, which keeps its name',
  async (edit) => {
    await untilLoaded();
    mixer.edits.updateTrack('a', edit);
    await separateUntilImport();
    await world.letGo();
    await expect.poll(() => state().sepStatus).toBe(mixerText('sep_offer'));
    expect(state().tracks).toMatchObject([{ id: 'a', ...edit }]);
    revisit();
    mixer.sources.openOffer();
    state().question?.proceed();
    await expect.poll(() => state().tracks).toHaveLength(2);
    await untilLoaded();
    revisit();
    expect(state()).toMatchObject({ tracks: [{ stem: 'vocals' }, {}], group: { title: expect.any(String) } });
  },
);

it('keeps what another tab has changed in the same tracks, without storing it once more', async () => {
  const key = `sm_tracks__${userId}`;
  await untilLoaded();
  localStorage.setItem(key, localStorage.getItem(key)!.replace('"gainDb":0', '"gainDb":7'));
  const write = vi.spyOn(Storage.prototype, 'setItem');
  window.dispatchEvent(new StorageEvent('storage', { key }));
  expect(write).not.toHaveBeenCalled();
  write.mockRestore();
  mixer.edits.updateTrack('a', { pan: 1 });
  expect(state().tracks).toMatchObject([{ gainDb: 7, pan: 1 }]);
});

it('undoes all changes by one press of a slider, and ignores presses that changed nothing', () => {
  const { beginStroke, slide, handleUndo } = mixer.edits;
  const [track] = state().tracks;
  beginStroke();
  slide(track!, { gainDb: 0 });
  expect(state().undoStack).toHaveLength(0);
  for (const gainDb of [1, 2, 6]) slide(track!, { gainDb });
  beginStroke();
  slide(state().tracks[0]!, { pan: 1 });
  handleUndo();
  expect(state().tracks[0]).toMatchObject({ gainDb: 6, pan: 0 });
  handleUndo();
  expect(state().tracks[0]).toMatchObject({ gainDb: 0 });
});

it.each([
  ['never arrived', 11, undefined, 'export_resume_expired'],
  ['can’t be asked for since six hours', 361, { status: 503 }, 'export_resume_expired'],
  [
    'was finished while the phone slept for a day',
    24 * 60,
    { status: 200, body: { found: true, audio_url: '/mix.wav' } },
    'export_done',
  ],
] as const)('ends the search for an export that %s', async (_name, minutes, answer, status) => {
  if (answer) await world.addFault({ path: `${API}/mix/results/old`, ...answer });
  revisit({ sm_export: { clientRequestId: 'old', startedAt: Date.now() - minutes * 60_000 } });
  expect(state()).toMatchObject({ exporting: true });
  await expect.poll(state).toMatchObject({ exporting: false, exportStatus: mixerText(status) });
  expect(storedKeys()).not.toContain(`sm_export__${userId}`);
});

it.each<[string, () => unknown, string]>([
  [
    'a refusal',
    () => world.addFault({ path: `${API}/mix`, status: 402, body: { detail: { message: '余额不足' } } }),
    '余额不足',
  ],
  [
    'a lack of points',
    () =>
      world.addFault({
        path: `${API}/mix`,
        status: 402,
        body: { detail: { code: 'MEMBERSHIP_POINTS_INSUFFICIENT', message: 'points: 1' } },
      }),
    '积分不足',
  ],
  ['a missing sign-in', signOutOfPage, '合成失败，请稍后重试'],
  ['silence', () => mixer.edits.updateTrack('a', { muted: true }), '至少保留一条已勾选且未静音的分轨'],
])('reports %s and keeps the tracks', async (_name, arrange, exportStatus) => {
  await arrange();
  await mixer.mixExport.handleExport();
  expect(state()).toMatchObject({ exporting: false, exportStatus, tracks: [{ id: 'a' }] });
  expect(storedKeys()).not.toContain(`sm_export__${userId}`);
});
