import { ErrorLine } from '@/components/controls/ErrorLine';
import { useWorkspaceState } from '../store/useWorkspace';
import './StoryboardErrorLine.css';

/** Stays in view, since the action that failed may lie far down the list. */
export function PinnedErrorLine({ text }: { text: string }) {
  return <ErrorLine text={text} className="mv-pinned-error" />;
}

export const StoryboardErrorLine = () => (
  <PinnedErrorLine text={useWorkspaceState((state) => state.storyboardError)} />
);
