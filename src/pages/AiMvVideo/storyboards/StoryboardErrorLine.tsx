import { useWorkspaceState } from '../store/useWorkspace';
import './StoryboardErrorLine.css';

/** Stays in view, since the action that failed may lie far down the list. */
export function PinnedErrorLine({ text }: { text: string }) {
  return text ? (
    <p className="error-box mv-pinned-error" role="alert">
      {text}
    </p>
  ) : null;
}

export const StoryboardErrorLine = () => (
  <PinnedErrorLine text={useWorkspaceState((state) => state.storyboardError)} />
);
