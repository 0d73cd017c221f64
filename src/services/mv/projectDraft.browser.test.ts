import { storedScript, storedShot } from '@testing/mvRecords';
import { expect, test } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { normalizeMvProject } from './model/project/project';
import { mvProjectListKey, readCachedMvProjects, writeCachedMvProjects } from './projectCache';
import { deriveProjectStep, resolveProjectWorkflowDraft } from './projectDraft';

const project = (workflowDraft?: JsonRecord, fields: JsonRecord = {}) =>
  normalizeMvProject({ id: 'p1', name: 'Night', metadata: { workflowDraft }, ...fields })!;
const withBranches = (...scripts: JsonRecord[]) => ({
  branches: scripts.map((script) => ({ id: `branch-${script.id}`, script_id: script.id, script })),
});
const request = (status: string) => ({ clientRequestId: 'r', status });
const pending = { script_generation_status: 'pending' };

test.each<[string, JsonRecord, number, number]>([
  ['storyboards', { storyboards: [storedShot('a')] }, 1, 3],
  ['storyboards, further on', { storyboards: [storedShot('a')] }, 4, 4],
  ['storyboards on their way', { storyboardGenerationInput: request('pending') }, 2, 3],
  ['scripts', { generatedScripts: [storedScript('a')] }, 1, 2],
  ['discarded storyboards', { generatedScripts: [storedScript('a')] }, 3, 2],
  [
    'storyboards that have failed',
    { generatedScripts: [storedScript('a')], storyboardGenerationInput: request('failed') },
    3,
    3,
  ],
  ['scripts on their way', { scriptGenerationInput: request('pending') }, 1, 2],
  [
    'placeholders of a failed request',
    { scriptGenerationInput: request('failed'), generatedScripts: [storedScript('a', pending)] },
    2,
    1,
  ],
  ['a failed request, further on', { scriptGenerationInput: request('failed') }, 3, 3],
  ['nothing', {}, 1, 1],
])('the step of a project with %s', (_name, draft, storedStep, step) => {
  expect(deriveProjectStep(project(draft, { current_step: storedStep }))).toBe(step);
});

test('finished branch scripts come first; pending ones are used only for an empty list', () => {
  const titles = (own: JsonRecord[], ...ofBranches: JsonRecord[]) =>
    resolveProjectWorkflowDraft(
      project({ generatedScripts: own }, withBranches(...ofBranches)),
    ).generatedScripts.map(({ title }) => title);
  const own = [storedScript('b', { title: 'Own' })];
  expect(titles(own, storedScript('a'), storedScript('b'))).toEqual(['Title of a', 'Title of b']);
  expect(titles(own, storedScript('a', pending))).toEqual(['Own']);
  expect(titles([], storedScript('a', pending))).toEqual(['Title of a']);
});

test('the cached list is capped, and reads as empty when damaged', () => {
  writeCachedMvProjects(mvProjectListKey(''), Array(45).fill(project()));
  expect(JSON.parse(localStorage.getItem('vesaro:mv-video:projects:anonymous')!)).toHaveLength(40);
  localStorage.setItem(mvProjectListKey('me'), '[{');
  expect(readCachedMvProjects(mvProjectListKey('me'))).toEqual([]);
});
