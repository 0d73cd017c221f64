import { storedFullDraft, storedScript, storedShot } from '@testing/mvRecords';
import { expect, test } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import { buildMvProjectPatch } from './patch';
import { isServerProjectNewer } from './progress';
import { normalizeMvProject, normalizeMvProjects } from './project';

const project = (fields: JsonRecord = {}) =>
  normalizeMvProject({ id: 'p', name: 'Night', updated_at: '2026-01-02T00:00:00Z', ...fields })!;

test('a project needs only a name', () => {
  const bare = normalizeMvProject({
    name: ' Night ',
    metadata: [],
    currentStep: '3',
    songTitle: '',
    song_title: 'x',
  })!;
  expect(bare).toEqual({
    id: expect.stringMatching(/^[\da-f-]{36}$/),
    name: 'Night',
    description: '',
    createdAt: expect.stringMatching(/^\d{4}-/),
    updatedAt: bare.createdAt,
    currentStep: 1,
    status: 'draft',
    branches: [],
    metadata: {},
  });
  expect(normalizeMvProjects([{ name: '  ' }, null, ...Array(45).fill({ name: 'a' })])).toHaveLength(45);
});

test("the values of branches are limited to their ranges, and default to the project's", () => {
  const { branches } = project({
    branches: [
      { id: 'no-script' },
      { id: 'a', script_id: 's', ordinal: 7, current_step: '3', revision: 0, storyboard_count: 5 },
      {
        id: 'b',
        scriptId: 's',
        ordinal: -2,
        currentStep: 1,
        status: 'Published',
        script_snapshot: { id: 's' },
      },
    ],
  });
  expect(branches).toMatchObject([
    {
      projectId: 'p',
      updatedAt: '2026-01-02T00:00:00Z',
      ordinal: 4,
      currentStep: 3,
      revision: 1,
      storyboardCount: 5,
    },
    { ordinal: 1, currentStep: 2, status: 'draft', script: { id: 's' } },
  ]);
});

test("a patch clears fields that are set to empty values, and contains none of the server's own fields", () => {
  expect(
    buildMvProjectPatch({ songTitle: '', scriptId: 's', ratio: undefined, description: '', currentStep: 2 }),
  ).toEqual({ song_title: null, script_id: 's', ratio: null, description: '', current_step: 2 });
  expect(buildMvProjectPatch({ id: 'p', activeBranchId: 'b', branches: [] })).toEqual({});
});

const olderWith = (workflowDraft: JsonRecord) => ({
  updated_at: '2026-01-01T00:00:00Z',
  metadata: { workflowDraft },
});
const { characterImages, scenePlan, storyboards } = storedFullDraft();

test.each<[string, JsonRecord, boolean]>([
  ['the same', {}, false],
  ['a later time', { updated_at: '2026-01-03T00:00:00Z' }, true],
  ['an unreadable time', { updated_at: 'soon' }, false],
  ['another project', { id: 'q', script_id: 's' }, false],
  ['another script', { script_id: 's' }, true],
  ['more scripts', olderWith({ generatedScripts: [storedScript('a')] }), true],
  ['more character images', olderWith({ characterImages }), true],
  ['more scenes', olderWith({ scenePlan }), true],
  ['more storyboard images', olderWith({ storyboards }), true],
  ['only more pending storyboards', olderWith({ storyboards: [storedShot('a')] }), false],
])('whether the server copy is newer: %s', (_name, fields, isNewer) => {
  expect(isServerProjectNewer(project(), project(fields))).toBe(isNewer);
});
