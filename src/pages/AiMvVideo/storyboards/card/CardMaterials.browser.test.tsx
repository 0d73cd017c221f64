/*
 * Checks when replacing the last frame of a shot asks first. It mounts the materials part of a
 * card on a real workspace, clicks the button and follows the state from the question to the
 * material picker.
 */
import { readyShot, setUpClipSteps } from '@testing/mvClipSteps';
import { IMAGE_URL } from '@testing/mvScriptStep';
import { mount } from '@testing/renderHook';
import { act } from 'react';
import { expect, it } from 'vitest';
import { vaultReference } from '@/services/mv/model/generation/vaultReference';
import { mvText } from '../../store/texts';
import { WorkspaceContext } from '../../store/useWorkspace';
import { CardMaterials } from './CardMaterials';
import { cardViewOf } from './cardView';

const openStep = setUpClipSteps();

it.each([
  ['a drawn last frame only after a question', IMAGE_URL, true],
  ['one from the vault at once', vaultReference('generated', '7'), false],
])('replaces %s', async (_name, last_frame_url, isAsked) => {
  const { workspace, get } = await openStep({
    storyboards: [readyShot('a', { generation_mode: 'first_last_frame', last_frame_url })],
  });
  const view = cardViewOf(get(), get().storyboards[0]!, 0);
  // Only the price of the frames appears in the question, so the other two can stay empty.
  const prices = { ofDesign: '', ofFrames: () => '10', ofClips: () => '' };
  const { container } = mount(
    <WorkspaceContext value={workspace}>
      <CardMaterials view={view} isImageShown prices={prices} />
    </WorkspaceContext>,
  );
  const replace = [...container.querySelectorAll('button')].find(({ textContent }) =>
    textContent?.includes(mvText('video_replace_material')),
  );
  await act(async () => replace?.click());
  expect(get().question !== null).toBe(isAsked);
  expect(get().materialTarget !== null).toBe(!isAsked);
  // For the vault frame no question is open and this does nothing. In both rows the picker must
  // end up aimed at the same frame.
  await act(async () => get().question?.proceed());
  expect(get().materialTarget).toEqual({ storyboardId: 'a', target: 'last_frame' });
});
