import { CLIPS, clipTask, readyShot, setUpClipSteps } from '@testing/mvClipSteps';
import { storedClip } from '@testing/mvRecords';
import { pass } from '@testing/mvWorkspace';
import { expect, it } from 'vitest';
import type { MvStoryboard } from '@/services/mv/model/generation/storyboard';
import { removeStoryboardMaterial } from '../materials/materialRequests';
import { currentWorkflowDraft } from '../store/draft';
import { leaveProject } from '../store/hydrate';
import { mvText } from '../store/texts';
import type { Workspace } from '../store/workspace';
import {
  changeEditDraft,
  closeStoryboard,
  openStoryboard,
  toggleEditing,
} from '../storyboards/actions/detailDialog';
import { cardViewOf } from '../storyboards/card/cardView';
import { askToDeleteVersion, deleteStoryboardVersion, selectStoryboardVersion } from './versionChoice';
import {
  changeVersionSetting,
  closeVersionEditor,
  dropVersionDraft,
  openVersionEditor,
  requestVersionSave,
  saveVersionDraft,
  submitVersionDraft,
} from './versionEditor';

const openStep = setUpClipSteps();

async function openTwoVersions() {
  const second = clipTask('a', {
    id: 'second',
    storyboard_version_id: 'v2',
    storyboard_version_number: 2,
    storyboard_version_snapshot: { title: 'Second' },
    model: 'viduq3-pro',
    resolution: '1080p',
    duration_seconds: 7,
  });
  const videoGeneration = {
    timeline: [storedClip('c', 0, 5)],
    subtitles: [{ start: 1, end: 2, text: 'la' }],
  };
  const page = await openStep({ videoGeneration }, [second, clipTask('a')]);
  const { workspace, get } = page;
  const shot = () => get().storyboards[0]!;
  const card = (index: number) => cardViewOf(get(), shot(), index);
  return {
    ...page,
    shot,
    card,
    lists: () => currentWorkflowDraft(get()).videoGeneration,
    edit: (index: number, operation: 'create' | 'replace') =>
      openVersionEditor(workspace, shot(), card(index).version!, operation),
    remove(index: number) {
      askToDeleteVersion(workspace, shot(), card(index).version!);
      return deleteStoryboardVersion(workspace);
    },
  };
}

it("edits a version from its own texts and setting, with the storyboard's current materials", async () => {
  const { workspace, server, card, edit } = await openTwoVersions();
  edit(1, 'replace');
  expect(card(1)).toMatchObject({
    shown: { title: 'Second' },
    setting: { model: 'viduq3-pro', resolution: '1080p', duration_seconds: 7 },
  });
  await saveVersionDraft(workspace);
  expect(card(1).edit).toMatchObject({ isSaved: true, canRender: true });

  server.answer(`POST ${CLIPS}/storyboards/assets`, {
    storyboard: readyShot('a', { reference_image_urls: ['kept'] }),
  });
  await removeStoryboardMaterial(workspace, { storyboardId: 'a', target: 'reference_image' }, 'gone');
  await pass();
  expect(card(1).edit).toMatchObject({
    isSaved: false,
    storyboard: { title: 'Second', reference_image_urls: ['kept'] },
  });
});

it('keeps the typed texts of a version when the project is left', async () => {
  const { workspace, server, open, edit, get } = await openTwoVersions();
  await pass(1000);
  const saves = server.sent('PATCH').length;
  edit(1, 'replace');
  await pass(1000);
  expect(server.sent('PATCH')).toHaveLength(saves);
  changeEditDraft(workspace, { title: 'Typed' });
  leaveProject(workspace);
  await pass();
  await open('p');
  expect(get().versionDrafts.a).toMatchObject({ storyboard: { title: 'Typed' }, baseVersionId: 'v2' });

  // A new version continues from that draft, and replaces it.
  edit(1, 'create');
  changeEditDraft(workspace, { title: 'Typed on' });
  leaveProject(workspace);
  await pass();
  await open('p');
  expect(get().versionDrafts.a).toMatchObject({ storyboard: { title: 'Typed on' }, operation: 'create' });
});

it.each<[string, (workspace: Workspace, other: MvStoryboard) => void]>([
  ['is edited', toggleEditing],
  [
    'gets another version',
    (workspace, other) =>
      openVersionEditor(workspace, other, { id: 'b1', number: 1, tasks: [], snapshot: {} }, 'create'),
  ],
  [
    'is read',
    (workspace, other) => {
      openStoryboard(workspace, other);
      closeStoryboard(workspace);
    },
  ],
])('keeps the typed texts of a version when another storyboard %s', async (_name, turnTo) => {
  const { workspace, edit, get } = await openTwoVersions();
  edit(1, 'replace');
  changeEditDraft(workspace, { title: 'Typed' });
  turnTo(workspace, get().storyboards[1]!);
  edit(1, 'replace');
  expect(get().editDraft).toMatchObject({ id: 'a', title: 'Typed' });
});

it('keeps a saved new version when the edit of another one makes way or the project is left', async () => {
  const { workspace, open, edit, get } = await openTwoVersions();
  edit(0, 'create');
  changeEditDraft(workspace, { title: 'Third' });
  await saveVersionDraft(workspace);
  closeVersionEditor(workspace);
  edit(1, 'replace');
  changeEditDraft(workspace, { title: 'Typed' });
  toggleEditing(workspace, get().storyboards[1]!);
  expect(get().versionDrafts.a).toMatchObject({ storyboard: { title: 'Third' } });

  edit(1, 'replace');
  changeEditDraft(workspace, { title: 'Typed' });
  openStoryboard(workspace, get().storyboards[1]!);
  closeStoryboard(workspace);
  expect(get().editDraft).toMatchObject({ id: 'a', title: 'Typed' });
  requestVersionSave(workspace);
  expect(get().question?.title).toBe(mvText('discard_version_draft_title', { number: 3 }));
  leaveProject(workspace);
  await pass();
  await open('p');
  await pass();
  expect(get().versionDrafts.a).toMatchObject({ storyboard: { title: 'Third' } });

  // The draft can't hold a second edit of the storyboard, but the edit continues from the device until it is
  // saved.
  edit(1, 'replace');
  expect(get().editDraft).toMatchObject({ id: 'a', title: 'Typed' });
  toggleEditing(workspace, get().storyboards[1]!);
  edit(1, 'replace');
  expect(get().editDraft).toMatchObject({ id: 'a', title: 'Typed' });
  await saveVersionDraft(workspace);
  closeVersionEditor(workspace);
  await dropVersionDraft(workspace, 'a');
  edit(1, 'replace');
  expect(get().editDraft).toMatchObject({ id: 'a', title: 'Second' });
});

it('removes the message about an unsaved draft when the repeated save has arrived', async () => {
  const { workspace, server, card, edit } = await openTwoVersions();
  edit(1, 'replace');
  const recover = server.cut('PATCH');
  await saveVersionDraft(workspace);
  expect(card(1).edit?.error).toBe(mvText('storyboard_version_draft_save_failed'));
  recover();
  await pass(10_000);
  expect(card(1).edit).toMatchObject({ error: '', isSaved: true });
});

it('keeps one drafted new version, which a failed submission leaves and a deletion drops without a request', async () => {
  const { workspace, get, server, card, edit, remove } = await openTwoVersions();
  edit(0, 'create');
  changeEditDraft(workspace, { title: 'Third' });
  const { context } = get().versionEditor!;
  expect(context).toMatchObject({ versionNumber: 3, baseVersionId: 'a:version:1' });
  await saveVersionDraft(workspace);
  for (const [index, operation] of [
    [0, 'create'],
    [2, 'replace'],
  ] as const) {
    closeVersionEditor(workspace);
    edit(index, operation);
    expect(get()).toMatchObject({ versionEditor: { context }, editDraft: { title: 'Third' } });
  }

  server.answer(`POST ${CLIPS}/generate`, { tasks: [] });
  await submitVersionDraft(workspace);
  expect(card(2)).toMatchObject({ unsavedIndex: 2, edit: { error: mvText('video_version_submit_failed') } });
  await remove(2);
  expect(get().versionDrafts).toEqual({});
  expect(server.sent('DELETE')).toEqual([]);
});

it('deletes a version whose draft was left behind as it was submitted', async () => {
  const { workspace, get, server, edit, remove } = await openTwoVersions();
  edit(0, 'create');
  await saveVersionDraft(workspace);
  closeVersionEditor(workspace);
  workspace.set({ versionDrafts: { a: { ...get().versionDrafts.a!, versionId: 'v2' } } });
  server.answer(`DELETE ${CLIPS}`, { selected_version_ids: {} });
  await remove(1);
  expect(server.sent('DELETE')).toHaveLength(1);
  expect(get().versionDrafts).toEqual({});
});

it.each([
  ['drops the draft', {}, undefined],
  [
    'keeps the newer text',
    { title: 'Typed on' },
    { storyboard: { title: 'Typed on' }, operation: 'replace', baseVersionId: 'v2' },
  ],
])('%s of a version that was submitted as the page was left', async (_name, change, kept) => {
  const { workspace, get, open, edit } = await openTwoVersions();
  edit(1, 'create');
  changeEditDraft(workspace, change);
  await saveVersionDraft(workspace);
  closeVersionEditor(workspace);
  workspace.set({ versionDrafts: { a: { ...get().versionDrafts.a!, versionId: 'v2' } } });
  leaveProject(workspace);
  await pass();
  await open('p');
  await pass();
  if (kept) expect(get().versionDrafts.a).toMatchObject(kept);
  else expect(get().versionDrafts).toEqual({});
});

it("takes the editor's lists from a selection and a deletion, which also ends the version's draft", async () => {
  const { workspace, get, server, shot, edit, remove, lists } = await openTwoVersions();
  server.answer(`PUT ${CLIPS}`, { timeline: [], reset: true });
  await selectStoryboardVersion(workspace, shot(), 'v2');
  expect(lists()).toMatchObject({
    timeline: [],
    subtitles: [{ text: 'la' }],
    selectedVersionIds: { a: 'v2' },
  });
  expect(get().versionUpdatedSequence).toBe(1);

  edit(1, 'replace');
  await saveVersionDraft(workspace);
  server.answer(`DELETE ${CLIPS}`, { selected_version_ids: {} });
  await remove(1);
  expect([lists()?.subtitles, lists()?.versionDrafts]).toEqual([[], {}]);
});

it('saves the timeline of a selection, also while the tasks are slow to reload', async () => {
  const { workspace, server, shot } = await openTwoVersions();
  server.answer(`PUT ${CLIPS}`, { timeline: [], reset: true });
  const answerTasks = server.hold(`GET ${CLIPS}/tasks`);
  void selectStoryboardVersion(workspace, shot(), 'v2');
  await pass();
  await pass(1000);
  await answerTasks({ tasks: [] });
  expect(server.draftOf('p')).toMatchObject({
    videoGeneration: { timeline: [], selectedVersionIds: { a: 'v2' } },
  });
});

it.each([null, { ok: true }])('never empties the timeline for the answer %j', async (body) => {
  const { workspace, get, server, shot, remove, lists } = await openTwoVersions();
  for (const method of ['PUT', 'DELETE']) server.answer(`${method} ${CLIPS}`, body);
  await selectStoryboardVersion(workspace, shot(), 'v2');
  expect(get().clipError).toBe(mvText('video_version_select_failed'));
  await remove(1);
  expect(get().storyboardError).toBe(mvText('storyboard_version_delete_failed'));
  expect(lists()?.timeline).toHaveLength(1);
  expect(get().selectedVersionIds).toEqual({});
});

it('keeps an edit of the settings alone when another editor opens or the project is left', async () => {
  const { workspace, get, edit, card, open } = await openTwoVersions();
  edit(0, 'replace');
  changeVersionSetting(workspace, { resolution: '1080p' });
  toggleEditing(workspace, get().storyboards[1]!);
  expect(card(0).setting.resolution).toBe('1080p');
  closeVersionEditor(workspace);
  edit(0, 'replace');
  changeVersionSetting(workspace, { resolution: '4K' });
  leaveProject(workspace);
  await open('p');
  expect(card(0).setting.resolution).toBe('4K');
});
