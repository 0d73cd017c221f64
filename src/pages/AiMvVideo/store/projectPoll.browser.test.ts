import { storedCharacter, storedScript, storedShot } from '@testing/mvRecords';
import { PROJECTS, pass, setUpMvWorkspace, storedProject } from '@testing/mvWorkspace';
import { expect, test } from 'vitest';
import { maxReachableStep, songPageLocked } from './selectors';
import { mvText } from './texts';

const visit = setUpMvWorkspace();
const READ_A = `GET ${PROJECTS}/a`;
const image_url = 'https://a.test/image.png';

test('a pending image is followed through a failed read; then the held-back edit is saved with it', async () => {
  const { server, workspace, open, get } = await visit(
    storedProject('a', { generatedScripts: [storedScript('script_1')] }),
  );
  await open('a');
  workspace.set({ protagonistCount: 2 });
  const recover = server.answer(READ_A, {}, 503);
  await pass(900);
  expect(get().pageError).toBe(mvText('project_load_error'));

  recover();
  server.writeDraft('a', { generatedScripts: [storedScript('script_1', { image_url })] });
  await pass(60_000);
  expect(server.sent(READ_A)).toHaveLength(3);
  expect(server.draftOf('a')).toMatchObject({ protagonistCount: 2, generatedScripts: [{ image_url }] });
});

test('a poll that brings nothing new changes nothing, and one new image changes one card', async () => {
  const storyboards = [storedShot('shot_01'), storedShot('shot_02')];
  const { server, workspace, open, get } = await visit(storedProject('a', { storyboards }));
  await open('a');
  await pass(900);
  const before = get();
  await pass(1800);
  expect(workspace.get()).toBe(before);

  server.writeDraft('a', { storyboards: [storyboards[0], storedShot('shot_02', { image_url })] });
  await pass(1800);
  expect(get().storyboards[0]).toBe(before.storyboards[0]);
  expect(get().storyboards[1]?.image_status).toBe('ready');
});

test('the character just chosen outlasts the server’s older selection', async () => {
  const characterImages = [
    storedCharacter('x', 1, { image_url }),
    storedCharacter('y', 1, { image_url }),
    storedCharacter('z', 1),
  ];
  const { workspace, open, get } = await visit(
    storedProject('a', { characterImages, selectedCharacters: ['x'] }),
  );
  await open('a');
  workspace.set({ selectedCharacter: 'y', selectedCharacters: ['y'] });
  await pass(900);
  expect(get()).toMatchObject({ selectedCharacter: 'y', selectedCharacters: ['y'] });
});

test('a failed storyboard design is shown; another request’s outcome is ignored', async () => {
  const input = (clientRequestId: string, status: string) => ({
    storyboardGenerationInput: { clientRequestId, status },
  });
  const { server, open, get } = await visit(storedProject('a', input('mine', 'pending')));
  await open('a');
  server.writeDraft('a', input('other', 'failed'));
  await pass(900);
  expect(get().storyboardError).toBe('');
  server.writeDraft('a', input('mine', 'failed'));
  await pass(1800);
  expect(get().storyboardError).toBe(mvText('err_storyboard_generate_failed'));
});

test('scenes alone are polled for 15 minutes', async () => {
  const scenePlan = { schema_version: 'scene-plan-v1', locations: [{ states: [{ state_id: 'night' }] }] };
  const { server, open } = await visit(storedProject('a', { scenePlan }));
  await open('a');
  await pass(16 * 60_000);
  expect(server.sent(READ_A).length).toBe(502);
});

const script = (fields = {}) => ({
  generatedScripts: [storedScript('script_1', fields)],
  selectedScript: 'script_1',
});
const shots = { storyboards: [storedShot('shot_01', { image_url })] };
const lead = { characterImages: [storedCharacter('x', 1, { image_url })], selectedCharacters: ['x'] };
const failed = { scriptGenerationInput: { clientRequestId: 'r', status: 'failed' } };

test.each([
  [
    'the placeholders of a failed generation',
    { ...script({ script_generation_status: 'pending' }), ...failed },
    2,
    1,
  ],
  ['a script', script(), 2, 2],
  [
    'storyboards without the second lead',
    { ...script({ protagonist_2_description: 'B' }), ...lead, ...shots },
    3,
    2,
  ],
  ['storyboards with every lead', { ...script(), ...lead, ...shots }, 3, 3],
  ['storyboards at the last step', { ...script(), ...shots }, 4, 4],
])('%s: how far the user may go', async (_name, draft, current_step, step) => {
  const { open, get } = await visit(storedProject('a', draft, { current_step }));
  await open('a');
  expect([maxReachableStep(get()), get().step, songPageLocked(get())]).toEqual([step, step, step > 1]);
});
