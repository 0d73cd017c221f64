import { PROJECTS, pass, setUpMvWorkspace, storedProject } from '@testing/mvWorkspace';
import { expect, test } from 'vitest';
import { getAuthUid } from '@/platform/storedSession';
import { mvProjectListKey, readCachedMvProjects } from '@/services/mv/projectCache';
import { changeCreativeBrief } from '../song/actions/creativeDirection';
import { startWorkspace } from '../startWorkspace';
import { leaveProject } from '../store/hydrate';
import { mvText } from '../store/texts';
import { createWorkspace } from '../store/workspace';
import { createProject, deleteProject, publishProject } from './projectList';

const visit = setUpMvWorkspace();

test('the next visit starts from the device’s list, which a reply that is no JSON leaves alone', async () => {
  const { server, leavePage } = await visit(storedProject('a'));
  leavePage();
  server.answer(`GET ${PROJECTS}?`, null);
  const next = createWorkspace();
  const leave = startWorkspace(next);
  expect(next.get()).toMatchObject({ projectsLoading: false, projects: [{ id: 'a' }] });
  await pass();
  expect(next.get()).toMatchObject({ pageError: mvText('project_load_error'), projects: [{ id: 'a' }] });
  leave();
});

test('a list that arrives after the open project leaves its draft for the next first paint', async () => {
  const { workspace, open, leavePage } = await visit(storedProject('a', { creativeBrief: 'rain' }));
  await open('a');
  workspace.set({ language: 'en' });
  await pass();
  leavePage();
  const next = createWorkspace({ linkedProjectId: 'a' });
  const leave = startWorkspace(next);
  expect(next.get()).toMatchObject({ creativeBrief: 'rain', draftStatus: 'loading' });
  leave();
});

test.each([
  [' ', {}, 500, 'project_form_required'],
  [' song a ', {}, 500, 'project_name_duplicate'],
  ['B', { detail: { code: 'PROJECT_NAME_DUPLICATE' } }, 409, 'project_name_duplicate'],
  ['B', { detail: 'a stack trace' }, 500, 'project_create_error'],
  ['B', { ok: true }, 200, 'project_create_error'],
] as const)('creating "%s", answered %j', async (name, body, status, key) => {
  const { server, workspace, get } = await visit(storedProject('a', {}, { name: 'Song A' }));
  server.answer('POST', body, status);
  expect(await createProject(workspace, { name, description: 'Brief' })).toBe(mvText(key));
  expect(get().project).toBeNull();
});

test('a project whose creation got no answer is opened, and one that was deleted doesn’t come back', async () => {
  const { server, workspace, open, get } = await visit(storedProject('a', {}, { name: 'Song A' }));
  server.cut('POST');
  server.projects.set('b', storedProject('b', { creativeBrief: 'rain' }, { name: 'Song B' }));
  expect(await createProject(workspace, { name: 'Song B', description: 'Brief' })).toBe('');
  await pass();
  expect(get()).toMatchObject({ project: { id: 'b' }, creativeBrief: 'rain' });

  const answer = server.hold(`GET ${PROJECTS}/a`);
  await open('a');
  leaveProject(workspace);
  server.answer('DELETE', { ok: true });
  await deleteProject(workspace, get().projects.find(({ id }) => id === 'a')!);
  await answer();
  expect(get().projects.map(({ id }) => id)).toEqual(['b']);
});

test('a refused publish takes the badge back, on the device too', async () => {
  const { server, workspace, get } = await visit(storedProject('a'));
  const answer = server.hold('PATCH');
  void publishProject(workspace, get().projects[0]!);
  await pass();
  expect(get().projects[0]?.status).toBe('published');
  await answer({ ok: false });
  expect(get()).toMatchObject({
    pageError: mvText('project_publish_error'),
    projects: [{ status: 'draft' }],
  });
  await pass(100);
  expect(readCachedMvProjects(mvProjectListKey(getAuthUid()))).toMatchObject([{ status: 'draft' }]);
});

test('a project that was deleted elsewhere leaves the list when it is opened, and is named when it is saved', async () => {
  const { server, workspace, open, get } = await visit(storedProject('a'), storedProject('b'));
  server.projects.delete('a');
  await open('a');
  const pageError = mvText('project_gone');
  expect(get()).toMatchObject({ project: null, projects: [{ id: 'b' }], pageError });

  await open('b');
  expect(get().pageError).toBe('');
  server.projects.delete('b');
  changeCreativeBrief(workspace, 'rain');
  await pass(700);
  expect(get()).toMatchObject({ creativeBrief: 'rain', pageError });
});
