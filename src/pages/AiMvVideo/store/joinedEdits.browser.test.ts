import { readyShot, setUpClipSteps } from '@testing/mvClipSteps';
import { storedCharacter } from '@testing/mvRecords';
import { IMAGE_URL, storedBeatPlan } from '@testing/mvScriptStep';
import { pass, setUpMvWorkspace, storedProject } from '@testing/mvWorkspace';
import { describe, expect, it } from 'vitest';
import { fingerprint } from '@/lib/crypto/fingerprint';
import { disposeUserStores } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { normalizeVersionDrafts } from '@/services/mv/model/clips/versionDrafts';
import { normalizeSongAnalysis } from '@/services/mv/model/song/songAnalysis';
import { editCharacterPrompt, selectCharacterImage } from '../characters/characterSelection';
import { changeBeatSegment } from '../production/planEdits';
import { changeScriptDraft, openScript, startEditingScript } from '../scripts/actions/scriptEditor';
import { changeCreativeBrief, changeVisualStyleIds } from '../song/actions/creativeDirection';
import { editSongLyrics } from '../song/actions/lyrics';
import { changeEditDraft } from '../storyboards/actions/detailDialog';
import { resetStoryboards } from '../storyboards/actions/generateStoryboards';
import { openVersionEditor } from '../versions/versionEditor';
import { pick } from './draftCells';
import { differencesBetween } from './editedParts';
import { reloadProject, resumeUnsentWork, takeOtherCopy } from './hydrate';
import type { Workspace } from './workspace';

type Page = Awaited<ReturnType<ReturnType<typeof setUpMvWorkspace>>>;

/** Edits the open project offline, while another device saves `theirs`. */
async function editOnBoth(
  { server, workspace, open }: Page,
  id: string,
  edit: (workspace: Workspace) => void,
  theirs: JsonRecord,
  isReloaded = false,
): Promise<void> {
  const reconnect = server.cut('PATCH');
  edit(workspace);
  await pass(3000);
  if (isReloaded) disposeUserStores();
  server.saveElsewhere(id, theirs);
  reconnect();
  if (isReloaded) await open(id);
  await pass(10_000);
}

describe('in the first step', () => {
  const visit = setUpMvWorkspace();
  const openStored = async () => {
    const page = await visit(
      storedProject('a', {
        song: { id: 'one', title: 'One', audioUrl: IMAGE_URL },
        audioAnalysisTask: { task_id: 't', status: 'failed' },
        songLyrics: 'old lyrics',
        creativeBrief: 'old brief',
        mvTypeId: 'narrative-story',
      }),
    );
    await page.open('a');
    return page;
  };
  const ownEdits = (workspace: Workspace) => {
    changeCreativeBrief(workspace, 'my brief');
    editSongLyrics(workspace, 'my lyrics');
  };

  it.each([false, true])(
    'keeps what only one device has edited, without a question (reloaded: %s)',
    async (isReloaded) => {
      const page = await openStored();
      const theirs = {
        protagonistCount: 2,
        mvTypeId: 'beat-sync',
        userSelectedStyleIds: ['vsm_bamboo_ink_wuxia'],
      };
      await editOnBoth(page, 'a', ownEdits, theirs, isReloaded);
      const joined = { ...theirs, creativeBrief: 'my brief', songLyrics: 'my lyrics' };
      expect(page.get()).toMatchObject({ ...joined, unsentWork: null });
      expect(page.server.draftOf('a')).toMatchObject(joined);
    },
  );

  it.each([
    { analysed: 'here', isReloaded: false },
    { analysed: 'here', isReloaded: true },
    { analysed: 'elsewhere', isReloaded: true },
  ])('keeps an analysis of the song that was paid for $analysed (reloaded: $isReloaded)', async (row) => {
    const page = await openStored();
    const analysis = normalizeSongAnalysis({ tags: ['calm'], summary: 'Calm' });
    const isOwn = row.analysed === 'here';
    const edit = (workspace: Workspace) => {
      changeCreativeBrief(workspace, 'my brief');
      if (isOwn) workspace.set({ analysis });
    };
    const theirs = { songLyrics: 'their lyrics', ...(!isOwn && { analysis }) };
    await editOnBoth(page, 'a', edit, theirs, row.isReloaded);
    const joined = { creativeBrief: 'my brief', songLyrics: 'their lyrics', analysis };
    expect(page.server.draftOf('a')).toMatchObject(joined);
  });

  it.each([
    ['lyrics', { songLyrics: 'their lyrics' }, ['changed_lyrics']],
    [
      'lyrics for what is now another song',
      { song: { id: 'two', title: 'Two', audioUrl: IMAGE_URL }, songLyrics: '' },
      ['project_song_label', 'changed_lyrics'],
    ],
  ])(
    'asks only about %s that both have edited, and either answer keeps the rest',
    async (_name, theirs, differences) => {
      for (const choice of ['content', 'other'] as const) {
        const { server, workspace, get, ...page } = await openStored();
        await editOnBoth({ server, workspace, get, ...page }, 'a', ownEdits, {
          ...theirs,
          aspectRatio: '9:16',
        });
        const { unsentWork } = get();
        expect(differencesBetween(unsentWork!.content, unsentWork!.other)).toEqual(differences);
        resumeUnsentWork(workspace, unsentWork![choice]);
        await pass(5000);
        const chosen = choice === 'content' ? { song: { id: 'one' }, songLyrics: 'my lyrics' } : theirs;
        expect(server.draftOf('a')).toMatchObject({
          ...chosen,
          creativeBrief: 'my brief',
          aspectRatio: '9:16',
        });
      }
    },
  );

  it.each([false, true])('joins the title of a song with its lyrics (reloaded: %s)', async (isReloaded) => {
    const page = await openStored();
    const song = { id: 'one', title: 'Their title', audioUrl: IMAGE_URL };
    await editOnBoth(page, 'a', ownEdits, { song }, isReloaded);
    expect(page.get().unsentWork).toBeNull();
    expect(page.server.draftOf('a')).toMatchObject({ song, songLyrics: 'my lyrics' });
  });

  it('leaves the space after which somebody goes on typing the title', async () => {
    const page = await openStored();
    const edit = (workspace: Workspace) =>
      workspace.set(({ song }) => ({ song: song && { ...song, title: 'My ' } }));
    await editOnBoth(page, 'a', edit, { songLyrics: 'their lyrics' });
    expect(page.get()).toMatchObject({ song: { title: 'My ' }, songLyrics: 'their lyrics' });
    expect(page.server.draftOf('a')).toMatchObject({ song: { title: 'My' }, songLyrics: 'their lyrics' });
  });

  it('goes on from a copy that an earlier version of the app has kept', async () => {
    const { server, workspace, open, get } = await openStored();
    server.cut('PATCH');
    changeCreativeBrief(workspace, 'my brief');
    changeVisualStyleIds(workspace, ['vsm_bamboo_ink_wuxia']);
    await pass(3000);
    disposeUserStores();
    const [key] = Object.keys(localStorage).filter((name) => name.startsWith('vesaro:mv-video:unsent:'));
    const { content, at } = JSON.parse(localStorage.getItem(key!)!);
    const base = {
      musicMode: 'vocal',
      songLyrics: 'old lyrics',
      protagonistCount: 1,
      creativeBrief: 'old brief',
      userSelectedStyleIds: [],
      singleVisualStyle: false,
      aiCreateVisualStyle: false,
      aspectRatio: '',
    };
    const known = [fingerprint([base, { id: 'one', title: 'One' }, 'narrative-story', [], [], {}])];
    const { draft, fields } = content;
    localStorage.setItem(key!, JSON.stringify({ content: { draft, fields }, at, known }));
    await open('a');
    expect(get()).toMatchObject({ creativeBrief: 'my brief', unsentWork: null });
  });
});

describe('in the later steps', () => {
  const openProject = setUpClipSteps();
  const leads = (prompt: string) =>
    [1, 2].map((variant) => storedCharacter(`lead_${variant}`, 1, { image_url: IMAGE_URL, prompt }));
  const generation = (clientRequestId: string) => ({ clientRequestId, status: 'succeeded' });
  const withText = (index: number, text: string) => {
    const plan = storedBeatPlan();
    const segments = plan.segments.map((segment, at) =>
      at === index ? { ...segment, visual_description: text } : segment,
    );
    return { ...plan, segments };
  };
  const openLeads = () =>
    openProject({
      storyboards: [],
      beatSegmentPlan: storedBeatPlan(),
      initialBeatSegmentPlan: storedBeatPlan(),
      characterImages: leads('old'),
      characterGenerationInput: generation('leads'),
      selectedCharacters: ['lead_1'],
    });

  it.each([false, true])(
    'joins the text of a segment with another lead, prompt and image model (reloaded: %s)',
    async (isReloaded) => {
      const page = await openLeads();
      const theirs = {
        characterImages: leads('their prompt'),
        selectedCharacters: ['lead_2'],
        sceneImageModel: 'VESARO-banana-2',
      };
      await editOnBoth(
        page,
        'p',
        (workspace) => changeBeatSegment(workspace, 0, { visual_description: 'My text' }),
        theirs,
        isReloaded,
      );
      expect(page.server.draftOf('p')).toMatchObject({
        characterImages: [{ prompt: 'their prompt' }, { prompt: 'their prompt' }],
        selectedCharacters: ['lead_2'],
        sceneImageModel: 'VESARO-banana-2',
        beatSegmentPlan: { segments: [{ visual_description: 'My text' }, {}] },
        // Scenes of the former segments.
        scenePlan: null,
      });
      expect(page.get().unsentWork).toBeNull();
    },
  );

  it.each([
    { chosenBy: 'this device', isReloaded: false },
    { chosenBy: 'this device', isReloaded: true },
    { chosenBy: 'the other device', isReloaded: false },
    { chosenBy: 'the other device', isReloaded: true },
  ])('keeps the prompt of a lead when $chosenBy has chosen that (reloaded: $isReloaded)', async (row) => {
    const page = await openLeads();
    const isOwn = row.chosenBy === 'this device';
    const edit = (workspace: Workspace) => {
      if (isOwn) selectCharacterImage(workspace, 'lead_2');
      else changeBeatSegment(workspace, 0, { visual_description: 'My text' });
      editCharacterPrompt(workspace, 'lead_2', 'My prompt');
    };
    const theirs = isOwn
      ? { beatSegmentPlan: withText(1, 'Their text') }
      : { selectedCharacters: ['lead_2'] };
    await editOnBoth(page, 'p', edit, theirs, row.isReloaded);
    expect(page.server.draftOf('p')).toMatchObject({
      characterImages: [{ prompt: 'old' }, { prompt: 'My prompt' }],
      selectedCharacters: ['lead_2'],
      beatSegmentPlan: {
        segments: isOwn
          ? [{}, { visual_description: 'Their text' }]
          : [{ visual_description: 'My text' }, {}],
      },
    });
  });

  const versionOf = (id: string, title: string) => ({
    storyboard: readyShot(id, { title }),
    setting: { model: 'm', resolution: '720p', duration_seconds: 5 },
  });

  it.each([false, true])(
    'joins the texts of two segments, and the edits of two shots (reloaded: %s)',
    async (isReloaded) => {
      const page = await openProject({ initialBeatSegmentPlan: storedBeatPlan() });
      const { storyboards } = page.get();
      const versions = (drafts: JsonRecord) => normalizeVersionDrafts(drafts, storyboards);
      const edit = (workspace: Workspace) => {
        changeBeatSegment(workspace, 0, { visual_description: 'My text' });
        workspace.set({ versionDrafts: versions({ a: versionOf('a', 'Mine') }) });
      };
      const theirs = {
        beatSegmentPlan: withText(1, 'Their text'),
        videoGeneration: { versionDrafts: versions({ b: versionOf('b', 'Theirs') }) },
      };
      await editOnBoth(page, 'p', edit, theirs, isReloaded);
      expect(page.get().unsentWork).toBeNull();
      expect(page.server.draftOf('p')).toMatchObject({
        beatSegmentPlan: {
          segments: [{ visual_description: 'My text' }, { visual_description: 'Their text' }],
        },
        videoGeneration: {
          versionDrafts: { a: { storyboard: { title: 'Mine' } }, b: { storyboard: { title: 'Theirs' } } },
        },
      });
    },
  );

  it("doesn't bring back an edit that was still open when the other device's copy was chosen", async () => {
    const page = await openProject();
    const { storyboards } = page.get();
    const edit = (workspace: Workspace) => {
      const version = { id: 'v1', number: 1, tasks: [], snapshot: {} };
      openVersionEditor(workspace, storyboards[0]!, version, 'replace');
      changeEditDraft(workspace, { title: 'Mine' });
    };
    const theirs = { ...versionOf('a', 'Theirs'), versionId: 'v1', operation: 'replace' };
    const versionDrafts = normalizeVersionDrafts({ a: theirs }, storyboards);
    await editOnBoth(page, 'p', edit, { videoGeneration: { versionDrafts } });
    takeOtherCopy(page.workspace, page.get().unsentWork!);
    await pass(5000);
    expect(page.server.draftOf('p')).toMatchObject({ videoGeneration: { versionDrafts } });
  });

  it.each([false, true])(
    'keeps a prompt and a choice when only the other device has edited the rest (reloaded: %s)',
    async (isReloaded) => {
      const page = await openLeads();
      const edit = (workspace: Workspace) => {
        editCharacterPrompt(workspace, 'lead_2', 'My prompt');
        workspace.set({ sceneImageModel: 'VESARO-banana-2' });
      };
      await editOnBoth(page, 'p', edit, { beatSegmentPlan: withText(1, 'Their text') }, isReloaded);
      expect(page.server.draftOf('p')).toMatchObject({
        characterImages: [{ prompt: 'old' }, { prompt: 'My prompt' }],
        sceneImageModel: 'VESARO-banana-2',
        beatSegmentPlan: { segments: [{}, { visual_description: 'Their text' }] },
      });
    },
  );

  it('keeps the lead and the model that were chosen in a copy of an earlier version of the app', async () => {
    const { server, workspace, open } = await openLeads();
    const base = pick(workspace.get(), ['characterImages', 'sceneImageModel']);
    const reconnect = server.cut('PATCH');
    selectCharacterImage(workspace, 'lead_2');
    workspace.set({ sceneImageModel: 'VESARO-banana-2' });
    await pass(3000);
    disposeUserStores();
    const [key] = Object.keys(localStorage).filter((name) => name.startsWith('vesaro:mv-video:unsent:'));
    const { content, ...kept } = JSON.parse(localStorage.getItem(key!)!);
    const { former: _, ...work } = content;
    localStorage.setItem(key!, JSON.stringify({ ...kept, content: { ...work, base } }));
    reconnect();
    await open('p');
    await pass(5000);
    expect(server.draftOf('p')).toMatchObject({
      selectedCharacters: ['lead_2'],
      sceneImageModel: 'VESARO-banana-2',
    });
  });

  it('keeps a choice through a reload when nothing else was changed', async () => {
    const page = await openLeads();
    const choose = (workspace: Workspace) => workspace.set({ sceneImageModel: 'VESARO-banana-2' });
    await editOnBoth(page, 'p', choose, {}, true);
    expect([page.get(), page.server.draftOf('p')]).toMatchObject(
      Array(2).fill({ sceneImageModel: 'VESARO-banana-2' }),
    );
  });

  it('leaves the step and the dialog open in which somebody is typing', async () => {
    const page = await openLeads();
    const script = page.get().generatedScripts[0]!;
    const edit = (workspace: Workspace) => {
      workspace.set({ step: 2 });
      changeBeatSegment(workspace, 0, { visual_description: 'My text' });
      openScript(workspace, script);
      startEditingScript(workspace, script);
      changeScriptDraft(workspace, { title: 'Typed' });
    };
    await editOnBoth(page, 'p', edit, { selectedCharacters: ['lead_2'] });
    expect(page.server.draftOf('p')).toMatchObject({
      selectedCharacters: ['lead_2'],
      beatSegmentPlan: { segments: [{ visual_description: 'My text' }, {}] },
    });
    expect(page.get()).toMatchObject({
      step: 2,
      openScriptId: script.id,
      scriptEditDraft: { title: 'Typed' },
    });
  });

  it('keeps what another device has changed when a poll has read that before the next save', async () => {
    const { server, workspace, get } = await openLeads();
    server.saveElsewhere('p', { characterImages: leads('their prompt'), sceneImageModel: 'VESARO-banana-2' });
    await reloadProject(workspace, 'p');
    changeBeatSegment(workspace, 0, { visual_description: 'My text' });
    await pass(5000);
    const joined = {
      characterImages: [{ prompt: 'their prompt' }, { prompt: 'their prompt' }],
      sceneImageModel: 'VESARO-banana-2',
      beatSegmentPlan: { segments: [{ visual_description: 'My text' }, {}] },
    };
    expect([server.draftOf('p'), get()]).toMatchObject([joined, joined]);
  });

  it('asks when this device has discarded what the other one has worked on', async () => {
    const page = await openProject({
      storyboardGenerationInput: generation('design'),
      initialBeatSegmentPlan: storedBeatPlan(),
    });
    const theirs = { beatSegmentPlan: withText(1, 'Their text') };
    await editOnBoth(
      page,
      'p',
      (workspace) => {
        resetStoryboards(workspace);
        changeBeatSegment(workspace, 0, { visual_description: 'My text' });
      },
      theirs,
    );
    expect(page.get().unsentWork).not.toBeNull();
    resumeUnsentWork(page.workspace, page.get().unsentWork!.other);
    await pass(5000);
    expect(page.server.draftOf('p')).toMatchObject({ ...theirs, storyboards: [{}, {}] });
  });
});
