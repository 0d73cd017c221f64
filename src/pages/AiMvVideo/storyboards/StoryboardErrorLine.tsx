/*
 * Shows the workspace's current storyboard error in the pinned error line.
 */
import { PinnedErrorLine } from '../controls/PinnedErrorLine';
import { useWorkspaceState } from '../store/useWorkspace';

export const StoryboardErrorLine = () => (
  <PinnedErrorLine text={useWorkspaceState((state) => state.storyboardError)} />
);
