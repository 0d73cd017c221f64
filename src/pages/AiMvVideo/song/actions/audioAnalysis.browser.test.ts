import { PROJECTS, pass, setUpMvWorkspace, storedProject } from '@testing/mvWorkspace';
import { expect, test } from 'vitest';
import { normalizeMvSong } from '@/services/mv/model/song/song';
import { leaveProject } from '../../store/hydrate';
import { mvText } from '../../store/texts';
import { startAudioAnalysis } from './audioAnalysis';
import { chooseSong } from './chooseSong';
import { changeCreativeBrief } from './creativeDirection';

const visit = setUpMvWorkspace();
const START = 'POST /api/mv-video/audio-analysis/tasks';
const POLL = 'GET /api/mv-video/audio-analysis/tasks/t';
const READ_A = `GET ${PROJECTS}/a`;

const song = { id: 's', title: 'Night', audioUrl: 'https://a.test/song.mp3' };
const running = { task_id: 't', status: 'running' };
const succeeded = { task_id: 't', status: 'succeeded', audio_analysis: { schema_version: 'v1' } };
const musicReferencePlan = { schema_version: 'music-reference-v2', duration_ms: 60_000 };

test('starts once when typing pauses, however slow the server, and saves the result with its plans', async () => {
  const { server, workspace, open } = await visit(storedProject('a', { song }));
  const answerStart = server.hold(START);
  const answerSave = server.hold('PATCH');
  await open('a');
  for (const brief of ['r', 'ra', 'rain']) {
    await pass(500);
    changeCreativeBrief(workspace, brief);
  }
  await pass(899);
  expect(server.sent(START)).toHaveLength(0);
  await pass(1);
  changeCreativeBrief(workspace, 'rain at night');
  await answerSave();
  await pass(5000);
  expect(server.sent(START)).toHaveLength(1);

  server.answer(POLL, succeeded);
  server.writeDraft('a', { musicReferencePlan });
  const answerRead = server.hold(READ_A);
  await answerStart(running);
  await pass(5000);
  await answerRead();
  await pass(700);
  expect(server.sent(POLL)).toHaveLength(1);
  expect(server.draftOf('a')).toMatchObject({
    creativeBrief: 'rain at night',
    audioAnalysis: { schema_version: 'v1' },
    audioAnalysisTask: null,
    musicReferencePlan,
  });
});

test('starts without an error when its save finds what another device has changed', async () => {
  const { server, workspace, open, get } = await visit(storedProject('a'));
  await open('a');
  server.saveElsewhere('a', { creativeBrief: 'from elsewhere' });
  const answerSave = server.hold('PATCH');
  chooseSong(workspace, normalizeMvSong(song)!);
  await pass(2000);
  server.answer(START, running);
  server.answer(POLL, running);
  await answerSave();
  expect(get()).toMatchObject({ creativeBrief: 'from elsewhere', audioAnalysisError: '' });
  await pass(5000);
  expect(get()).toMatchObject({ audioAnalysisTask: running, audioAnalysisError: '' });
});

test('a start without an answer is sent again as the same request', async () => {
  const { server, open } = await visit(storedProject('a', { song }));
  server.cut(START);
  await open('a');
  await pass(900);
  const [first, second] = server.sent(START);
  expect(second).toEqual(first);
  expect(second).toBeDefined();
});

test('neither a lost answer nor a failed read ends a healthy analysis', async () => {
  const { server, workspace, open, get } = await visit(
    storedProject('a', { song, audioAnalysisTask: running }),
  );
  server.cut(POLL);
  await open('a');
  await pass(5000);
  server.writeDraft('a', { musicReferencePlan });
  const recover = server.answer(READ_A, {}, 503);
  server.answer(POLL, succeeded);
  changeCreativeBrief(workspace, 'mine');
  await pass(20_000);
  expect(get()).toMatchObject({ audioAnalysis: null, audioAnalysisError: '' });

  recover();
  await pass(5000);
  expect(server.draftOf('a')).toMatchObject({
    creativeBrief: 'mine',
    musicReferencePlan,
    audioAnalysisTask: null,
  });
});

test.each([
  ['fails', { ...running, status: 'failed', error_message: 'decoder crashed' }, 1, 'audio_analysis_failed'],
  ['has no usable result', { ...succeeded, audio_analysis: {} }, 1, 'audio_analysis_failed'],
  ['never ends', running, 190, 'audio_analysis_timeout'],
] as const)(
  'a restored task that %s offers the retry, also after reopening',
  async (_name, reply, polls, key) => {
    const { server, workspace, open, get } = await visit(
      storedProject('a', { song, audioAnalysisTask: running }),
    );
    server.answer(POLL, reply);
    await open('a');
    await pass(200_000);
    expect(server.sent(POLL)).toHaveLength(polls);
    expect(get()).toMatchObject({ audioAnalysis: null, audioAnalysisError: mvText(key) });

    leaveProject(workspace);
    await open('a');
    await pass(5000);
    expect(get().audioAnalysisError).toBe(mvText('audio_analysis_failed'));
    expect(server.sent(START)).toHaveLength(0);
    await startAudioAnalysis(workspace);
    expect(server.sent(START)).toHaveLength(1);
  },
);

test('a refused start is not repeated by itself, but by choosing the same song again', async () => {
  const { server, workspace, open, get } = await visit(storedProject('a', { song }));
  server.answer(START, {}, 500);
  await open('a');
  await pass(60_000);
  expect(server.sent(START)).toHaveLength(1);
  expect(get().audioAnalysisError).toBe(mvText('audio_analysis_failed'));

  chooseSong(workspace, get().song!);
  await pass(900);
  expect(server.sent(START)).toHaveLength(2);
});

test('a task never reaches another project, and is followed again when its own is reopened', async () => {
  const { server, workspace, open, get } = await visit(storedProject('a', { song }), storedProject('b'));
  const answerStart = server.hold(START);
  server.answer(POLL, running);
  await open('a');
  await pass(900);
  leaveProject(workspace);
  await open('b');
  await answerStart(running);
  await pass(5000);
  expect(get().audioAnalysisTask).toBeNull();
  expect(server.sent(POLL)).toHaveLength(0);

  server.writeDraft('a', { audioAnalysisTask: running });
  leaveProject(workspace);
  await open('a');
  expect(server.sent(POLL)).toHaveLength(1);
});
