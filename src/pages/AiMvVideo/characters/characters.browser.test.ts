/*
 * Runs the requests for character images against a simulated server, together with the selection
 * that follows from them. Most tests open a stored project, then cut, hold or answer a request and
 * let time pass with pass(), before they compare the workspace, the saved draft and the ids that
 * were sent. Those ids matter most: an attempt that is repeated has to keep its client_request_id,
 * while a new order gets its own.
 */
import { storedCharacter, storedShot } from '@testing/mvRecords';
import { IMAGE_URL, POINTS_REFUSAL, setUpScriptStep, storedScripts } from '@testing/mvScriptStep';
import { PROJECTS, pass } from '@testing/mvWorkspace';
import { expect, it } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import type { JsonRecord } from '@/lib/values';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { leaveProject } from '../store/hydrate';
import { mvText } from '../store/texts';
import type { Workspace } from '../store/workspace';
import {
  canGenerateCharacters,
  generateCharacterImages,
  regenerateCharacterImage,
} from './characterRequests';
import { editCharacterPrompt, pickVaultCharacter, selectCharacterImage } from './characterSelection';

/**
 * Redraws go to a path below this one and are caught by this key too, so some tests hold or count
 * them with it.
 */
const CHARACTERS = 'POST /api/mv-video/characters';
const openStep = setUpScriptStep();
/**
 * The second description makes the script ask for two leads, which gives six images in one order.
 */
const twoLeads = { generatedScripts: storedScripts({ protagonist_2_description: 'A dancer' }) };
/**
 * An image with a URL counts as finished. Without one, storedCharacter gives an image that is
 * still pending.
 */
const drawn = (id: string, lead = 1) => storedCharacter(id, lead, { image_url: IMAGE_URL });
const idsOf = (images: unknown) => (images as { id: string }[]).map(({ id }) => id);

it('repeats an unanswered request under the same id, and sends one request for two presses', async () => {
  const { workspace, server, get } = await openStep(twoLeads);
  const reconnect = server.cut(CHARACTERS);
  void generateCharacterImages(workspace);
  // The second press comes before the first has been answered, and has to be ignored.
  void generateCharacterImages(workspace);
  await pass();
  // A lost connection is not shown as an error. The six placeholders stay while the request waits
  // to be repeated.
  expect([get().characterError, get().characterImages.length]).toEqual(['', 6]);
  reconnect();
  server.answer(CHARACTERS, { images: [drawn('character_image_2_v3', 2)] });
  await pass(1000);
  const ids = server.sent(CHARACTERS).map(({ json }) => json.client_request_id);
  // Two requests are the first attempt and its repetition. A second id would mean that the other
  // press had also ordered, or that the repetition counted as new.
  expect([ids.length, new Set(ids).size]).toEqual([2, 1]);
  // The answer holds one image, which takes the place of its placeholder, so five of the six are
  // still pending.
  expect(get().characterImages.filter(({ image_status }) => image_status === 'pending')).toHaveLength(5);
});

it('continues after a reload with an edited prompt, or with a request that never arrived', async () => {
  const { workspace, server, get, open } = await openStep({ characterImages: [drawn('a')] });
  const reload = async () => {
    // Dropping the stores makes the next open start from what the server has, as after a real
    // reload.
    disposeUserStores();
    await open('p');
    await pass(1000);
  };
  editCharacterPrompt(workspace, 'a', 'In the rain');
  await reload();
  expect(server.draftOf('p').characterImages).toMatchObject([{ prompt: 'In the rain' }]);

  // Starts the second case from an empty list, so that the order below is for new images.
  server.writeDraft('p', { characterImages: [] });
  await open('p');
  const reconnect = server.cut(CHARACTERS);
  void generateCharacterImages(workspace);
  await pass();
  reconnect();
  server.answer(CHARACTERS, { images: [drawn('character_image_1_v1')] });
  await reload();
  const ids = server.sent(CHARACTERS).map(({ json }) => json.client_request_id);
  // The id has to survive the reload, or the same images would be ordered again under a new one.
  expect(new Set(ids).size).toBe(1);
  expect(get().characterImages).toMatchObject([{ image_url: IMAGE_URL }]);
});

it('shows a refusal and allows another try, also when the server still has an earlier pick', async () => {
  // The source fields make this a vault pick, which must not keep the user from ordering again
  // after the refusal.
  const pick = { ...drawn('pick'), source_type: 'generated', source_image_id: '1' };
  const { workspace, server, get } = await openStep({ characterImages: [pick] });
  server.answer(CHARACTERS, POINTS_REFUSAL, 402);
  await generateCharacterImages(workspace);
  expect([get().characterError, canGenerateCharacters(get())]).toEqual([
    friendlyErrorMessage(POINTS_REFUSAL, ''),
    true,
  ]);
});

it('gives up generated leads for one from the vault, and orders others after saving that', async () => {
  const characterGenerationInput = { clientRequestId: 'former', status: 'succeeded' };
  const { workspace, server, get } = await openStep({
    characterImages: [drawn('a')],
    characterGenerationInput,
  });
  const answer = server.hold(CHARACTERS);
  void regenerateCharacterImage(workspace, get().characterImages[0]!);
  await pass();
  // The pick comes while the redraw is still held, so the answer below arrives for an image that
  // is no longer there.
  pickVaultCharacter(workspace, '1', 'generated');
  await answer({ image: drawn('a') });
  expect(idsOf(get().characterImages)).toEqual(['vault_generated_1']);

  server.hold(CHARACTERS);
  void generateCharacterImages(workspace);
  await pass();
  // One is the redraw, the other the new order.
  expect(server.sent(CHARACTERS)).toHaveLength(2);
  // The order is still unanswered here, so the draft shows that the pick was saved before it.
  expect(idsOf(server.draftOf('p').characterImages)).toEqual(['vault_generated_1']);
});

it('ignores the images of a project that was left', async () => {
  const { workspace, server, get, open } = await openStep();
  const answer = server.hold(CHARACTERS);
  void generateCharacterImages(workspace);
  await pass();
  // The other project is opened before the answer, which therefore belongs to a workspace that has
  // moved on.
  await open('q');
  await answer({ images: [drawn('late')] });
  expect(get()).toMatchObject({ characterImages: [], characterRequestRunning: false });
});

it.each([
  { title: 'new images', characterImages: [], order: generateCharacterImages },
  {
    title: 'a redraw',
    characterImages: [drawn('a')],
    // Takes the image from the workspace when it runs, because the project is opened only inside
    // the test.
    order: (workspace: Workspace) => regenerateCharacterImage(workspace, workspace.get().characterImages[0]!),
  },
])('orders $title only once when the project is left', async ({ characterImages, order }) => {
  const { workspace, server } = await openStep({ characterImages });
  server.hold(CHARACTERS);
  void order(workspace);
  await pass();
  leaveProject(workspace);
  // Gives a repetition the time to be sent, if leaving were to cause one.
  await pass();
  expect(server.sent(CHARACTERS)).toHaveLength(1);
});

it('takes regenerated images in any order, and moves the selection to the new one', async () => {
  const { workspace, server, get } = await openStep({
    characterImages: [drawn('a'), drawn('b')],
    selectedCharacters: ['a'],
  });
  const answers = [];
  for (const image of get().characterImages) {
    // Each redraw gets its own hold, so that the second can be answered before the first.
    answers.push(server.hold(CHARACTERS));
    void regenerateCharacterImage(workspace, image);
    await pass();
  }
  await answers[1]!({ image: drawn('b2') });
  await answers[0]!({ image: drawn('a2') });
  // A redraw with a new id is added and the old image stays. The new ones stand in front in the
  // order of the leads' images, not of the answers.
  expect(idsOf(get().characterImages)).toEqual(['a2', 'b2', 'a', 'b']);
  // Only "a" was selected, so only its redraw moves the selection.
  expect(get()).toMatchObject({ selectedCharacters: ['a2'], regeneratingCharacterIds: [] });
});

it('keeps a prompt that is typed during a redraw, and shows the image that was finished during a reload', async () => {
  const { workspace, server, get, open } = await openStep({ characterImages: [drawn('a')] });
  const answer = server.hold(`${CHARACTERS}/regenerate-image`);
  void regenerateCharacterImage(workspace, get().characterImages[0]!);
  await pass();
  editCharacterPrompt(workspace, 'a', 'Typed');
  // The answer has the same id but not the typed prompt, and must not overwrite it.
  await answer({ image: drawn('a') });
  expect(get().characterImages).toMatchObject([{ id: 'a', prompt: 'Typed' }]);

  server.hold(`${CHARACTERS}/regenerate-image`);
  void regenerateCharacterImage(workspace, get().characterImages[0]!);
  await pass();
  disposeUserStores();
  // The image is finished while no store is there to receive it, so only the reopened project can
  // fetch it.
  server.answer(`${CHARACTERS}/regenerate-image`, {
    image: { ...drawn('a'), image_url: `${IMAGE_URL}?new` },
  });
  await open('p');
  await expect.poll(() => get().characterImages[0]?.image_url).toBe(`${IMAGE_URL}?new`);
  const ids = server.sent(`${CHARACTERS}/regenerate-image`).map(({ json }) => json.client_request_id);
  // Two redraws were ordered, each with its own id. A third id would mean that the reload had
  // ordered the second one anew.
  expect(new Set(ids).size).toBe(2);
});

it('discards scenes and storyboards only when a leading character changes', async () => {
  const draft = {
    characterImages: [drawn('a'), drawn('b')],
    selectedCharacters: ['a'],
    storyboards: [storedShot('shot_01', { image_url: IMAGE_URL })],
  };
  const { workspace, get } = await openStep(draft, { current_step: 3 });
  selectCharacterImage(workspace, 'a');
  expect(get().storyboards).toHaveLength(1);
  // Both images are of lead 1, so "b" replaces "a" instead of joining it.
  selectCharacterImage(workspace, 'b');
  expect(get()).toMatchObject({
    selectedCharacters: ['b'],
    storyboards: [],
    scenePlan: null,
    project: { currentStep: 2 },
  });
});

it('gives vault picks to the leads in turn, and saves none of the images that they replace', async () => {
  const { workspace, server, get } = await openStep({ ...twoLeads, characterImages: [drawn('a')] });
  // Lead 1 takes 1, lead 2 takes 2 and then 3, and the last 1 is already there and changes
  // nothing.
  for (const id of ['1', '2', '3', '1']) pickVaultCharacter(workspace, id, 'uploaded');
  await pass(700);
  const picks = ['vault_uploaded_1', 'vault_uploaded_3'];
  expect([get().selectedCharacters, idsOf(server.draftOf('p').characterImages)]).toEqual([picks, picks]);
  // Unlike a choice among generated images, a vault pick leaves the scene plan in place.
  expect(get().scenePlan).not.toBeNull();
});

it('takes in what was drawn while the phone slept past the limit, and gives up only after an answer', async () => {
  const { server, get, open } = await openStep();
  const read = `GET ${PROJECTS}/p`;
  const waiting = {
    characterImages: [storedCharacter('a', 1)],
    characterGenerationInput: { clientRequestId: 'one', status: 'succeeded' },
  };
  const sleep = async (drawnMeanwhile: JsonRecord) => {
    server.writeDraft('p', waiting);
    await open('p');
    const reconnect = server.cut(read);
    // Sixteen minutes pass without a successful read. The image has to stay pending, because no
    // answer has said that it failed.
    await pass(16 * 60_000);
    expect(get().characterImages).toMatchObject([{ image_status: 'pending' }]);
    server.writeDraft('p', drawnMeanwhile);
    reconnect();
    await pass(10_000);
  };
  await sleep({ characterImages: [drawn('a')] });
  expect(get()).toMatchObject({ characterError: '', characterImages: [{ image_url: IMAGE_URL }] });
  // This time the server answers but has nothing drawn, and only then is the image marked as
  // failed.
  await sleep({});
  expect(get()).toMatchObject({
    characterError: mvText('err_character_generate_failed'),
    characterImages: [{ image_status: 'failed' }],
  });
});
