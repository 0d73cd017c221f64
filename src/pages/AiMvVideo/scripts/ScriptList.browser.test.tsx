import { setUpClipSteps } from '@testing/mvClipSteps';
import { settle } from '@testing/react';
import { mount } from '@testing/renderHook';
import { expect, it } from 'vitest';
import { mvText } from '../store/texts';
import { WorkspaceContext } from '../store/useWorkspace';
import { resetStoryboards } from '../storyboards/actions/generateStoryboards';
import { ScriptList } from './ScriptList';

const openStep = setUpClipSteps();

it('shows at once that the storyboards of the open script are discarded, while that is still unsaved', async () => {
  const { workspace, server } = await openStep();
  server.cut('PATCH');
  const { container } = mount(
    <WorkspaceContext value={workspace}>
      <ScriptList />
    </WorkspaceContext>,
  );
  const progress = () => container.querySelector('.mv-card-chip')?.textContent;
  expect(progress()).toBe(mvText('branch_storyboard_progress', { count: 2 }));
  await settle(() => resetStoryboards(workspace));
  expect(progress()).toBe(mvText('branch_character_progress', { count: 1 }));
});
