import { expect, test } from 'vitest';
import { deleteLocalDatabase } from '@/lib/storage/indexedDb';
import { clearSimpleMvDraft, loadSimpleMvDraft, saveSimpleMvDraft } from './draftStore';
import { EMPTY_FORM, withAudio } from './form';

const withSong = withAudio(
  EMPTY_FORM,
  new File(['la'], 'take.2.wav', { type: 'audio/wav', lastModified: 7 }),
  '',
);

test('keeps a draft with its file for one user, until it is cleared', async () => {
  await saveSimpleMvDraft('ada', withSong);
  const draft = await loadSimpleMvDraft('ada');
  expect(draft).toMatchObject({ title: 'take.2', localBackgroundFile: null });
  const file = draft!.localAudioFile!;
  expect([file.name, file.type, file.lastModified, await file.text()]).toEqual([
    'take.2.wav',
    'audio/wav',
    7,
    'la',
  ]);
  expect(await loadSimpleMvDraft('ben')).toBeNull();

  await saveSimpleMvDraft('ada', EMPTY_FORM);
  expect((await loadSimpleMvDraft('ada'))?.localAudioFile).toBeNull();
  await clearSimpleMvDraft('ada');
  expect(await loadSimpleMvDraft('ada')).toBeNull();
});

test('lets its database be deleted, and still has the settings', async () => {
  await saveSimpleMvDraft('cy', withSong);
  expect(await deleteLocalDatabase('vesaro-simple-mv-drafts', 30_000)).toBe(true);
  expect(await loadSimpleMvDraft('cy')).toMatchObject({ title: 'take.2', localAudioFile: null });
});

test.each([
  ['{"version":2,"title":"x"}', null],
  ['{"version":', null],
  ['{"version":1,"ratio":"1:1","layout":"layout_9","clipMode":"x","result":{}}', EMPTY_FORM],
])('reads %s', async (json, expected) => {
  localStorage.setItem('simple_mv_draft_v1__dee', json);
  expect(await loadSimpleMvDraft('dee')).toEqual(expected);
});
