import { readyShot, setUpClipSteps } from '@testing/mvClipSteps';
import { storedCharacter, storedFullDraft, storedSegment } from '@testing/mvRecords';
import { BRANCH, IMAGE_URL, storedBeatPlan } from '@testing/mvScriptStep';
import { pass } from '@testing/mvWorkspace';
import { describe, expect, it, vi } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { generateCharacterImages } from '../characters/characterRequests';
import {
  editCharacterPrompt,
  pickVaultCharacter,
  selectCharacterImage,
} from '../characters/characterSelection';
import { submitSelectedClips } from '../clips/submitSelectedClips';
import { changeBeatSegment } from '../production/planEdits';
import { generateScripts } from '../scripts/actions/generateScripts';
import { generateStoryboards, resetStoryboards } from '../storyboards/actions/generateStoryboards';
import { leaveProject, reloadProject } from './hydrate';
import { mvText } from './texts';
import type { Workspace } from './workspace';

const openProject = setUpClipSteps();
const openStep = (draft: JsonRecord = {}) => openProject({ storyboards: [], ...draft });

const LEADS = 'POST /api/mv-video/characters/generate';
const SCRIPTS = 'POST /api/mv-video/scripts/generate';
const DESIGN = 'POST /api/mv-video/storyboards/generate';
const lead = (fields = {}) => storedCharacter('character_image_1_v1', 1, { image_url: IMAGE_URL, ...fields });
const request = (clientRequestId: string, status = 'succeeded') => ({ clientRequestId, status });

describe('a record from before an order', () => {
  it('doesn’t show the failure of the former leads as that of the new ones', async () => {
    const { workspace, server, get } = await openStep({
      characterImages: [lead({ image_url: '', image_status: 'failed', image_error: 'Failed' })],
      characterGenerationInput: request('former', 'failed'),
    });
    server.hold(LEADS);
    void generateCharacterImages(workspace);
    await reloadProject(workspace, 'p');
    expect(get().characterImages.map(({ image_status }) => image_status)).toEqual(Array(3).fill('pending'));
  });

  it('doesn’t bring back the leads of the scripts that are being replaced', async () => {
    const { workspace, server, get, open } = await openStep({
      scriptGenerationInput: request('former'),
      characterImages: [lead()],
      characterGenerationInput: request('leads'),
      selectedCharacters: ['character_image_1_v1'],
    });
    server.cut(SCRIPTS);
    void generateScripts(workspace);
    await pass(5000);
    disposeUserStores();
    await open('p');
    expect(get()).toMatchObject({ scriptGenerationInput: { status: 'pending' }, characterImages: [] });
  });
});

it('ends a design whose shots are there, though the record doesn’t name its request', async () => {
  const { workspace, server, get } = await openStep();
  server.answer(DESIGN, { image_batch_id: 7 });
  void generateStoryboards(workspace);
  await pass(5000);
  expect(get().storyboardGenerationInput?.status).toBe('pending');
  server.writeDraft('p', { storyboards: [readyShot('a')], storyboardGenerationInput: null });
  await reloadProject(workspace, 'p');
  expect(get()).toMatchObject({
    storyboards: [{ id: 'a' }],
    storyboardGenerationInput: { status: 'succeeded' },
  });
});

it.each([
  ['repeats', 14, 'pending'],
  ['forgets', 16, undefined],
])('%s a design whose order never arrived, %i minutes later', async (_name, minutes, status) => {
  const { workspace, server, get, open } = await openStep();
  server.cut(DESIGN);
  void generateStoryboards(workspace);
  await pass(3000);
  disposeUserStores();
  vi.setSystemTime(Date.now() + minutes * 60_000);
  await open('p');
  expect(get().storyboardGenerationInput?.status).toBe(status);
});

it('compares the edits of a script with its own branch, also when another device has opened another one', async () => {
  const plan = storedBeatPlan();
  const { workspace, server, get } = await openStep({
    beatSegmentPlan: plan,
    initialBeatSegmentPlan: plan,
  });
  const workflowDraft = structuredClone(server.draftOf('p'));
  server.answer(`GET ${BRANCH}`, { branch: { workflowDraft: { ...workflowDraft, updatedAt: 'elsewhere' } } });
  Object.assign(server.projects.get('p')!, {
    active_branch_id: 'b2',
    branches: [1, 2].map((n) => ({ id: `b${n}`, script_id: `script_${n}` })),
  });
  const segments = [storedSegment('unit_01', 0, 20_000, { visual_description: 'Other' })];
  server.saveElsewhere('p', {
    selectedScript: 'script_2',
    beatSegmentPlan: storedBeatPlan({ branch_id: 'b2', segments }),
  });
  changeBeatSegment(workspace, 0, { visual_description: 'Typed' });
  await pass(5000);
  expect(get().unsentWork).toBeNull();
  expect(server.draftOf('p')).toMatchObject({
    selectedScript: 'script_1',
    beatSegmentPlan: { segments: [{ visual_description: 'Typed' }, {}] },
  });
});

it('keeps leads that were picked here, when another device has changed something else', async () => {
  const { workspace, server, get } = await openStep({
    characterImages: [],
    selectedCharacters: [],
  });
  server.writeDraft('p', {});
  pickVaultCharacter(workspace, '7', 'generated');
  await pass(5000);
  const kept = { characterImages: [{ source_image_id: '7' }], scenePlan: { status: 'confirmed' } };
  expect([get(), server.draftOf('p')]).toMatchObject([kept, kept]);
});

it('keeps a lead that was chosen after a reset of the storyboards, when another device has saved', async () => {
  const { workspace, server, get } = await openProject({
    characterImages: [lead(), lead({ id: 'character_image_1_v2' })],
    characterGenerationInput: request('leads'),
    selectedCharacters: ['character_image_1_v1'],
    storyboardGenerationInput: request('design'),
  });
  server.writeDraft('p', {});
  resetStoryboards(workspace);
  selectCharacterImage(workspace, 'character_image_1_v2');
  await pass(5000);
  const chosen = { selectedCharacters: ['character_image_1_v2'], storyboards: [] };
  expect([get(), server.draftOf('p')]).toMatchObject([chosen, chosen]);
});

it('shows scenes that were planned after the device’s copy was kept', async () => {
  const { workspace, server, get, open } = await openStep({
    scenePlan: null,
    characterImages: [lead()],
    characterGenerationInput: request('leads'),
  });
  server.cut('PATCH');
  editCharacterPrompt(workspace, 'character_image_1_v1', 'In the rain');
  await pass(3000);
  disposeUserStores();
  const { scenePlan } = storedFullDraft();
  server.writeDraft('p', { scenePlan });
  await open('p');
  expect(get()).toMatchObject({
    characterImages: [{ prompt: 'In the rain' }],
    scenePlan: { locations: [{}] },
  });
});

it('replaces nothing that another device has planned, although a record of it has arrived', async () => {
  const { workspace, server, get } = await openStep({
    scenePlan: null,
    characterImages: [lead()],
    characterGenerationInput: request('leads'),
  });
  const { scenePlan } = storedFullDraft();
  const beatSegmentPlan = storedBeatPlan({ status: 'confirmed', revision: 2 });
  server.writeDraft('p', { scenePlan, beatSegmentPlan });
  await reloadProject(workspace, 'p');
  editCharacterPrompt(workspace, 'character_image_1_v1', 'In the rain');
  await pass(5000);
  const kept = {
    characterImages: [{ prompt: 'In the rain' }],
    scenePlan: { locations: [{}] },
    beatSegmentPlan: { revision: 2 },
  };
  expect([get(), server.draftOf('p')]).toMatchObject([kept, kept]);
});

it('saves what was typed before the project was left without deleting what another device has generated', async () => {
  const plan = storedBeatPlan();
  const { workspace, server } = await openStep({
    characterImages: [],
    selectedCharacters: [],
    beatSegmentPlan: plan,
    initialBeatSegmentPlan: plan,
  });
  server.writeDraft('p', { characterImages: [lead()], characterGenerationInput: request('leads') });
  changeBeatSegment(workspace, 0, { visual_description: 'Typed' });
  leaveProject(workspace);
  await pass(5000);
  expect(server.draftOf('p')).toMatchObject({
    characterImages: [{ id: 'character_image_1_v1' }],
    beatSegmentPlan: { segments: [{ visual_description: 'Typed' }, {}] },
  });
});

it('doesn’t bring back scenes that an edit had dropped before a reload', async () => {
  const plan = storedBeatPlan({ status: 'confirmed' });
  const { workspace, server, get, open } = await openStep({ initialBeatSegmentPlan: plan });
  const recover = server.cut('PATCH');
  changeBeatSegment(workspace, 0, { visual_description: 'Typed' });
  await pass(3000);
  disposeUserStores();
  await open('p');
  const edited = { beatSegmentPlan: { status: 'draft', segments: [{ visual_description: 'Typed' }, {}] } };
  expect(get()).toMatchObject({ ...edited, scenePlan: null });
  recover();
  await pass(10_000);
  expect(server.draftOf('p')).toMatchObject({ ...edited, scenePlan: null });
});

const vaultLead = lead({ id: 'vault_generated_3', source_type: 'generated', source_image_id: '3' });

it.each([
  {
    choice: 'another drawn lead',
    leads: [lead(), lead({ id: 'character_image_1_v2' })],
    choose: (workspace: Workspace) => selectCharacterImage(workspace, 'character_image_1_v2'),
  },
  {
    choice: 'a lead from the vault in place of a drawn one',
    leads: [lead()],
    choose: (workspace: Workspace) => pickVaultCharacter(workspace, '7', 'generated'),
  },
  {
    choice: 'another lead from the vault',
    leads: [vaultLead],
    choose: (workspace: Workspace) => pickVaultCharacter(workspace, '7', 'generated'),
  },
])('keeps what unseen storyboards were made from, in spite of $choice, and what was typed', async (stale) => {
  const { leads, choose } = stale;
  const plan = storedBeatPlan({ status: 'confirmed' });
  const { workspace, server, get } = await openStep({
    initialBeatSegmentPlan: plan,
    characterImages: leads,
    characterGenerationInput: leads.includes(vaultLead) ? null : request('leads'),
    selectedCharacters: [leads[0]!.id],
  });
  server.writeDraft('p', { storyboards: [readyShot('a')], storyboardGenerationInput: request('design') });
  choose(workspace);
  changeBeatSegment(workspace, 0, { visual_description: 'Typed' });
  await pass(5000);
  const kept = {
    storyboards: [{ id: 'a' }],
    characterImages: leads.map(({ id }) => ({ id })),
    selectedCharacters: [leads[0]!.id],
    // Otherwise the page would take the leads for discarded, and keep older ones.
    discardedGenerations: [],
    scenePlan: { status: 'confirmed' },
    beatSegmentPlan: { segments: [{ visual_description: 'Typed' }, {}] },
  };
  expect([get(), server.draftOf('p')]).toMatchObject([kept, kept]);
  expect(get().characterError).toBe(mvText('newer_storyboards_shown'));
});

const tips = () => [...document.querySelectorAll('.simple-tip')];

it.each([
  { deleted: 'the storyboards', draft: {}, fields: {}, step: 2, tip: 'step_reset_elsewhere' },
  {
    deleted: 'their scripts, for new ones',
    draft: { scriptGenerationInput: request('newer'), selectedScript: '' },
    fields: { branches: [{ id: 'b2', script_id: 'script_1' }], active_branch_id: null },
    step: 2,
    tip: 'newer_scripts_shown',
  },
  {
    deleted: 'all scripts',
    draft: { scriptGenerationInput: null, generatedScripts: [], selectedScript: '' },
    fields: { branches: [], active_branch_id: null },
    step: 1,
    tip: 'step_reset_elsewhere',
  },
] as const)(
  'leaves a later step, and says why, when another device has deleted $deleted',
  async (elsewhere) => {
    const { draft, fields, step, tip } = elsewhere;
    const { workspace, server, get } = await openProject({
      scriptGenerationInput: request('scripts'),
      storyboardGenerationInput: request('design'),
      selectedStoryboards: ['a', 'b'],
    });
    const noStoryboards = { storyboards: [], storyboardGenerationInput: null, selectedStoryboards: [] };
    server.writeDraft('p', { ...noStoryboards, ...draft });
    Object.assign(server.projects.get('p')!, { current_step: step, ...fields });
    for (const earlier of tips()) earlier.remove();
    void submitSelectedClips(workspace);
    await pass(1000);
    expect(get()).toMatchObject({ step, storyboards: [] });
    expect(tips().map(({ textContent }) => textContent)).toEqual([mvText(tip)]);
  },
);

it('says why an order of clips fails when another device has designed other shots', async () => {
  const { workspace, server, get } = await openProject({
    storyboardGenerationInput: request('design'),
    selectedStoryboards: ['a', 'b'],
  });
  server.writeDraft('p', { storyboards: [readyShot('c')], storyboardGenerationInput: request('newer') });
  await submitSelectedClips(workspace);
  expect(get()).toMatchObject({
    step: 3,
    storyboards: [{ id: 'c' }],
    storyboardError: mvText('newer_shots_shown'),
  });
});
