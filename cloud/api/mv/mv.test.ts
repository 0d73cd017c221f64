import { afterAll, beforeEach, describe, expect, it } from 'vitest';
import { normalizeWorkflowDraft } from '../../../src/services/mv/model/draft/workflowDraft';
import type { TestAccount } from '../../controls/client';
import { openCloud } from '../../fixture';
import { synthesizeTune } from '../../media/tunes/tunes';
import { tuneUrl } from '../../media/urls';
import { readDraft, updateDraft } from '../../records/mv/drafts';
import { replaceBranches } from '../../records/mv/projects';
import { unitPoints } from '../../records/prices';
import { analyzeStructure } from './songAnalysis/structure';

// biome-ignore lint/suspicious/noExplicitAny: replies are read field by field.
type Reply = any;

const PROJECTS = '/api/mv-video/projects';
const TASKS = '/api/mv-video/audio-analysis/tasks';
const song = { id: 'song-1', title: '海风', audioUrl: tuneUrl('mv-test', 30) };

const cloud = await openCloud();
let me: TestAccount;
let id: string;
let path: string;

async function call(method: string, url: string, body?: object, as = me): Promise<Reply> {
  const reply = await cloud.request(url, { method, body: body && JSON.stringify(body) }, as);
  return { httpStatus: reply.status, ...((await reply.json()) as object) };
}
const shownDraft = async () => (await call('GET', path)).project.metadata.workflowDraft;
const saveDraft = async (workflowDraft: object, seen?: Reply) => {
  const replaced_draft_at = (seen ?? (await shownDraft()))?.updatedAt;
  return call('PATCH', path, { metadata: { workflowDraft }, replaced_draft_at });
};
const startAnalysis = () => call('POST', TASKS, { project_id: id, song_id: song.id });

beforeEach(async () => {
  me = await cloud.world.createAccount();
  id = (await call('POST', PROJECTS, { name: 'Song A', description: '简介' })).project.id;
  path = `${PROJECTS}/${id}`;
});
afterAll(() => cloud.close());

const finishJobs = () => cloud.world.advanceClock(10_000);

describe('projects', () => {
  it('changes only the given fields, and lists summaries without drafts, last changed first', async () => {
    await call('PATCH', path, {
      song_title: '海风',
      ratio: '9:16',
      metadata: { note: 1, workflowDraft: { song } },
    });
    const { project } = await call('PATCH', path, { ratio: null, status: 'published' });
    expect(project).toMatchObject({ song_title: '海风', ratio: null, status: 'published' });
    expect(project.metadata).toMatchObject({ note: 1, workflowDraft: { song: { id: song.id } } });

    const { projects } = await call('GET', `${PROJECTS}?summary=true`);
    expect(projects.map((entry: Reply) => [entry.name, entry.metadata])).toEqual([
      ['Song A', { note: 1 }],
      ['雨夜末班车', {}],
    ]);
  });

  it('refuses a name that the account already has, until that project is deleted', async () => {
    const twin = { name: ' song a ', description: '简介' };
    expect(await call('POST', PROJECTS, twin)).toMatchObject({
      httpStatus: 409,
      detail: { code: 'PROJECT_NAME_DUPLICATE' },
    });
    expect((await call('PATCH', path, { name: 'SONG A' })).ok).toBe(true);
    await call('DELETE', path);
    expect((await call('POST', PROJECTS, twin)).ok).toBe(true);
  });

  it('hides a project, its branches and its tasks from other accounts', async () => {
    await replaceBranches(cloud.db, id, [{ id: 'script_1' }]);
    const branch = `${path}/branches/${(await saveDraft({ song })).project.branches[0].id}`;
    const { task_id } = await startAnalysis();
    const other = await cloud.world.createAccount();
    const attempts = await Promise.all([
      call('GET', path, undefined, other),
      call('PATCH', path, { name: 'Mine' }, other),
      call('DELETE', path, undefined, other),
      call('GET', branch, undefined, other),
      call('POST', `${branch}/activate`, undefined, other),
      call('POST', TASKS, { project_id: id, song_id: song.id }, other),
      call('GET', `${TASKS}/${task_id}`, undefined, other),
    ]);
    expect(attempts.map((reply) => reply.httpStatus)).toEqual(Array(7).fill(404));
  });

  it('keeps the work of each branch separate, even if a save arrives after the switch', async () => {
    await replaceBranches(cloud.db, id, [{ id: 'script_1' }, { id: 'script_2' }]);
    const [first, second] = (await call('GET', path)).project.branches;
    const activate = (branch: Reply) => call('POST', `${path}/branches/${branch.id}/activate`);
    const work = { creativeBrief: '雨夜', selectedScript: 'script_1', storyboards: [{ id: 'shot_01' }] };

    await activate(first);
    await call('PATCH', path, { current_step: 3, metadata: { workflowDraft: work } });
    expect((await activate(second)).project).toMatchObject({ script_id: 'script_2', current_step: 2 });
    await saveDraft({ ...work, storyboards: [{ id: 'shot_01' }, { id: 'shot_02' }] });
    await updateDraft(cloud.db, { projectId: id, branchId: first.id }, { characterMode: 'vault' });

    expect(await shownDraft()).toEqual({
      creativeBrief: '雨夜',
      discardedGenerations: [],
      selectedScript: 'script_2',
      updatedAt: expect.any(String),
    });
    expect((await call('GET', `${path}/branches/${first.id}`)).branch).toMatchObject({
      storyboard_count: 2,
      workflowDraft: { creativeBrief: '雨夜', characterMode: 'vault' },
    });
    expect((await activate(first)).project.current_step).toBe(3);

    await replaceBranches(cloud.db, id, []);
    expect(await readDraft(cloud.db, { projectId: id })).toMatchObject({
      creativeBrief: '雨夜',
      characterMode: 'ai',
    });
  });
});

describe('the structure analysis', () => {
  it('is noted in the draft while it runs, and then adds plans that the app accepts', async () => {
    await saveDraft({ song, songLyrics: '[00:01.50]浪把名字写在沙上', creativeBrief: '海边' });
    const { task_id } = await startAnalysis();
    const before = await shownDraft();
    expect(before.audioAnalysisTask).toMatchObject({ task_id, status: 'queued' });

    await finishJobs();
    expect(await call('GET', `${TASKS}/${task_id}`)).toMatchObject({
      status: 'succeeded',
      audio_analysis: { duration_ms: 30_000 },
    });
    const draft = normalizeWorkflowDraft(await shownDraft())!;
    expect(draft).toMatchObject({ audioAnalysisTask: null, creativeBrief: '海边' });
    expect(draft.musicReferencePlan?.generation_units).toHaveLength(3);
    expect(draft.musicDirectionPlan?.units[0]?.lyric_function).toContain('浪把名字写在沙上');

    // A page that hasn't noticed the end of the analysis would replace it.
    expect((await saveDraft({ ...before, creativeBrief: '山里' }, before)).httpStatus).toBe(409);
    expect(normalizeWorkflowDraft(await shownDraft())).toEqual(draft);
  });

  it('fails and writes nothing when the song was changed meanwhile', async () => {
    await saveDraft({ song });
    const { task_id } = await startAnalysis();
    await saveDraft({ song: { ...song, id: 'song-2' } });
    await finishJobs();
    expect((await call('GET', `${TASKS}/${task_id}`)).status).toBe('failed');
    expect((await shownDraft()).audioAnalysis).toBeUndefined();
  });

  it('cuts every usual song into sections that can become clips', () => {
    const audio = { hash: 'a', codec: 'pcm', sampleRate: 1, channels: 1, bitrate: 1 };
    for (let durationMs = 5000; durationMs <= 300_000; durationMs += 1700) {
      for (const bpm of [70, 95, 140]) {
        const { sections } = analyzeStructure({ ...audio, durationMs }, bpm);
        const lengths = sections.map((section) => section.end_ms - section.start_ms);
        expect(
          lengths.filter((ms) => ms < 5000 || ms > 15_000),
          `${durationMs} ms at ${bpm}`,
        ).toEqual([]);
        expect(lengths.reduce((sum, ms) => sum + ms)).toBe(durationMs);
      }
    }
  });
});

describe('songs', () => {
  it('recognizes timed lyrics of an upload whose length the app does not know yet', async () => {
    const wav = synthesizeTune('upload', 12);
    const body = new FormData();
    body.set('file', new File([wav], 'song.wav'));
    const reply = await cloud.request('/api/role/music/upload-audio', { method: 'POST', body }, me);
    const upload: Reply = await reply.json();
    expect(upload.size_bytes).toBe(wav.length);

    const found = await call('POST', '/api/mureka/analyze/recognize', {
      url: upload.audio_url,
      duration_ms: 0,
    });
    expect(found).toMatchObject({ duration_ms: 12_000, vault_updated: false });
    expect(found.lyrics).toMatch(/^\[00:00\.96\].+\n\[00:06\.00\].+$/);
  });

  it('times the lyrics of a vault song and stores them with it', async () => {
    const item = await cloud.db.one<{ id: string }>(
      "insert into music_vault_items (user_id, title, metadata) values ($1, '海风', $2) returning id",
      [me.profileId, JSON.stringify({ lyrics: '[Verse]\n风说收到' })],
    );
    await call('POST', '/api/mureka/analyze/recognize', {
      url: song.audioUrl,
      source_vault_item_id: item!.id,
    });
    const { items } = await call('GET', '/api/role/music/list');
    const stored = items.find((entry: Reply) => entry.id === item!.id);
    expect(stored.metadata.lyrics_recognized_lrc).toBe('[00:02.40]风说收到');
  });

  it('describes a song in the requested language, and charges only for a delivered description', async () => {
    const describeSong = (url: string) =>
      call('POST', '/api/mureka/analyze/describe', { url, language: 'en' });
    await call('GET', '/api/membership/me');
    await cloud.db.query('update membership_accounts set points_balance = $2 where profile_id = $1', [
      me.profileId,
      unitPoints['mv.audio.analyze'],
    ]);
    expect((await describeSong('https://elsewhere.example/song.mp3')).httpStatus).toBe(404);
    const described = await describeSong(song.audioUrl);
    expect(described).toMatchObject({ description: described.description_en, facts: { duration: '0:30' } });
    expect((await describeSong(song.audioUrl)).detail.code).toBe('MEMBERSHIP_POINTS_INSUFFICIENT');
  });
});

it('serves every image of the style catalog through the proxy, and nothing from elsewhere', async () => {
  const proxied = (url: string) =>
    cloud.request(`/api/mv-video/assets/image-proxy?url=${encodeURIComponent(url)}`, {}, me);
  const { data } = await call('GET', '/api/mv-visual-styles/catalog');
  const urls: string[] = data.styles.flatMap((style: Reply) => [style.thumbnail, style.original]);
  const replies = await Promise.all(urls.map(proxied));
  expect(replies.map((reply) => reply.headers.get('content-type'))).toEqual(Array(80).fill('image/webp'));
  expect((await proxied('http://169.254.169.254/media/covers/a.png')).status).toBe(404);
  expect((await proxied(song.audioUrl)).status).toBe(404);
});
