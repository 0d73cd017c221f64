import { setUpClipSteps } from '@testing/mvClipSteps';
import { pass } from '@testing/mvWorkspace';
import { mount } from '@testing/renderHook';
import { expect, it } from 'vitest';
import { WorkspaceContext } from '../store/useWorkspace';
import { generateStoryboards } from '../storyboards/actions/generateStoryboards';
import { StoryboardEntry } from './StoryboardEntry';

const openStep = setUpClipSteps();

it.each([
  [5, true],
  [20, false],
])('is disabled after %i minutes without an answer to the order: %j', async (minutes, isDisabled) => {
  const { workspace, server } = await openStep({ storyboards: [] });
  server.cut('POST /api/mv-video/storyboards/generate');
  void generateStoryboards(workspace);
  await pass(minutes * 60_000);
  const prices = {
    ofAction: () => '',
    ofImages: () => '',
    multiplierOf: () => undefined,
    knowsImagePrice: () => true,
  };
  const { container } = mount(
    <WorkspaceContext value={workspace}>
      <StoryboardEntry prices={prices} />
    </WorkspaceContext>,
  );
  expect(container.querySelector<HTMLButtonElement>('.button--primary')?.disabled).toBe(isDisabled);
});
