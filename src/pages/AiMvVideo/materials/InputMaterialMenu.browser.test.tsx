/*
 * Checks that a refused removal is reported inside the menu's own dialog. The test opens the clip
 * step with a shot that has a song excerpt, lets the server refuse the change, clicks the remove
 * button and then reads the dialog's alert.
 */
import { CLIPS, readyShot, setUpClipSteps } from '@testing/mvClipSteps';
import { pass } from '@testing/mvWorkspace';
import { mount } from '@testing/renderHook';
import { act } from 'react';
import { expect, it } from 'vitest';
import { mvText } from '../store/texts';
import { WorkspaceContext } from '../store/useWorkspace';
import { InputMaterialMenu } from './InputMaterialMenu';

const openStep = setUpClipSteps();

it('shows in the dialog that a material could not be removed', async () => {
  const song = {
    url: '/song.wav',
    source_type: 'project_song',
    source_id: 's',
    title: 'Song',
    trim_end_ms: 5000,
  };
  // Just the audio list is filled, so the audio section is the one that offers a remove button.
  const { workspace, get, server } = await openStep({
    storyboards: [readyShot('a', { reference_audio_assets: [song] })],
  });
  // Setting and removing a material use the same POST path. The 422 makes the removal end in its
  // failure handler.
  server.answer(`POST ${CLIPS}/storyboards/assets`, {}, 422);
  mount(
    <WorkspaceContext value={workspace}>
      <InputMaterialMenu storyboard={get().storyboards[0]!} onClose={() => {}} />
    </WorkspaceContext>,
  );
  const dialog = document.querySelector('[role=dialog]')!;
  const remove = [...dialog.querySelectorAll('button')].find(({ textContent }) =>
    textContent?.includes(mvText('video_remove_material')),
  );
  // The request settles after the click, so the wait must be inside act for the error to be
  // rendered before the check.
  await act(async () => {
    remove?.click();
    await pass();
  });
  expect(dialog.querySelector('[role=alert]')?.textContent).toBe(mvText('video_asset_update_failed'));
});
