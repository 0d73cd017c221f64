import { ConflictDialog } from '@/components/overlays/ConflictDialog';
import { discardUnsentWork, resumeUnsentWork } from '../store/hydrate';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';

export function UnsentWorkDialog() {
  const workspace = useWorkspace();
  const unsentWork = useWorkspaceState((state) => state.unsentWork);
  if (!unsentWork) return null;
  return (
    <ConflictDialog
      onKeepLocal={() => resumeUnsentWork(workspace, unsentWork)}
      onTakeOther={() => discardUnsentWork(workspace)}
    />
  );
}
