import { storedCharacter, storedFullDraft, storedSegment } from '@testing/mvRecords';
import {
  BRANCH,
  IMAGE_URL,
  setUpScriptStep,
  storedBeatPlan,
  storedBundle,
  storedScripts,
} from '@testing/mvScriptStep';
import { PROJECTS, pass } from '@testing/mvWorkspace';
import { expect, it } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { editCharacterPrompt } from '../../characters/characterSelection';
import { changeBeatSegment } from '../../production/planEdits';
import { reloadProject } from '../../store/hydrate';
import { adjustScript, changeScriptDraft, startEditingScript } from './scriptEditor';

const ADJUST = 'POST /api/mv-video/scripts/adjust';
const openStep = setUpScriptStep();
const plans = { beatSegmentPlan: storedBeatPlan(), initialBeatSegmentPlan: storedBeatPlan() };
const newCut = (first: string, second: string) =>
  storedBeatPlan({
    revision: 2,
    segments: [first, second].map((visual_description, index) =>
      storedSegment(`unit_0${index + 1}`, 8000 * index, 8000 + 12_000 * index, { visual_description }),
    ),
  });

it('saves the last edits of the segments before a script changes, and shows the new plan at once', async () => {
  const { workspace, server, get } = await openStep(plans);
  changeBeatSegment(workspace, 0, { visual_description: 'Typed' });
  startEditingScript(workspace, get().generatedScripts[0]!);
  changeScriptDraft(workspace, { title: 'New' });
  const answer = server.hold(ADJUST);
  void adjustScript(workspace, false);
  await pass();
  expect(server.sent(ADJUST)).toHaveLength(1);
  expect(server.draftOf('p').beatSegmentPlan).toMatchObject({
    segments: [{ visual_description: 'Typed' }, {}],
  });

  const beatSegmentPlan = newCut('Typed', 'Snow');
  server.writeDraft('p', { beatSegmentPlan, initialBeatSegmentPlan: newCut('Snow', 'Snow') });
  server.hold(`POST ${BRANCH}/beat-segment-plan/generate`);
  await answer({ script: storedScripts()[0], project: server.projects.get('p') });
  // An autosave must not find a difference to ask about.
  await pass(5000);
  expect(get()).toMatchObject({ beatSegmentPlan, unsentWork: null, step: 2 });
});

it('keeps what was typed into a segment when another device has changed the script', async () => {
  const { workspace, server, get } = await openStep(plans);
  await pass(5000);
  const cut = newCut('Snow', 'Snow');
  server.answer(`POST ${BRANCH}/production/ensure`, storedBundle({ beat_segment_plan: cut }));
  server.writeDraft('p', { beatSegmentPlan: cut, initialBeatSegmentPlan: cut });
  changeBeatSegment(workspace, 0, { visual_description: 'Typed' });
  await pass(5000);
  const followed = { beatSegmentPlan: newCut('Typed', 'Snow') };
  expect([get(), server.draftOf('p')]).toMatchObject([followed, followed]);
});

it('describes its scenes as the changed script does, whatever older record arrives later', async () => {
  const { workspace, server, get } = await openStep();
  const plan = get().scenePlan!;
  const [location] = plan.locations;
  const states = [{ ...location!.states[0]!, description: 'In the snow' }];
  const scenePlan = { ...plan, production_plan_revision: 2, locations: [{ ...location!, states }] };
  const older = server.hold(`GET ${PROJECTS}/p`);
  void reloadProject(workspace, 'p');
  await pass();
  server.hold(`POST ${BRANCH}/beat-segment-plan/generate`);
  startEditingScript(workspace, get().generatedScripts[0]!);
  const answer = server.hold(ADJUST);
  void adjustScript(workspace, false);
  await pass();
  server.writeDraft('p', { scenePlan });
  await answer({ script: storedScripts()[0], project: server.projects.get('p') });
  await older();
  expect(get().scenePlan?.locations).toEqual(scenePlan.locations);
});

it('shows on return what another device has changed of a script, also when a poll has read it before', async () => {
  const { workspace, server, get } = await openStep(plans);
  await pass(5000);
  const [script, ...others] = storedScripts();
  const beatSegmentPlan = newCut('Snow', 'Snow');
  server.answer(`POST ${BRANCH}/production/ensure`, storedBundle({ beat_segment_plan: beatSegmentPlan }));
  server.writeDraft('p', {
    generatedScripts: [{ ...script, body: 'In the snow' }, ...others],
    beatSegmentPlan,
    initialBeatSegmentPlan: beatSegmentPlan,
  });
  await reloadProject(workspace, 'p');
  window.dispatchEvent(new Event('focus'));
  await pass();
  expect(get()).toMatchObject({ generatedScripts: [{ body: 'In the snow' }, {}, {}], beatSegmentPlan });
});

it('takes in a script that another device has changed since an edit was kept on this one', async () => {
  const { scenePlan } = storedFullDraft() as { scenePlan: JsonRecord };
  const leads = {
    characterImages: [storedCharacter('lead', 1, { image_url: IMAGE_URL })],
    characterGenerationInput: { clientRequestId: 'leads', status: 'succeeded' },
    selectedCharacters: ['lead'],
  };
  const { workspace, server, get, open } = await openStep({ ...plans, ...leads, scenePlan });
  await pass(5000);
  const recover = server.cut('PATCH');
  editCharacterPrompt(workspace, 'lead', 'In the rain');
  await pass(3000);
  disposeUserStores();
  const cut = newCut('Snow', 'Snow');
  server.answer(`POST ${BRANCH}/production/ensure`, {}, 503);
  const followed = {
    beatSegmentPlan: cut,
    initialBeatSegmentPlan: cut,
    scenePlan: { ...scenePlan, production_plan_revision: 2 },
    characterAssetsNeedReview: true,
    sceneAssetsNeedReview: true,
  };
  server.writeDraft('p', followed);
  await open('p');
  recover();
  await pass(10_000);
  const joined = { ...followed, characterImages: [{ prompt: 'In the rain' }] };
  expect([get(), server.draftOf('p')]).toMatchObject([joined, joined]);
});
