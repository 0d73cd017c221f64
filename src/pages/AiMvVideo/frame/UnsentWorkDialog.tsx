import { ConflictDialog } from '@/components/overlays/ConflictDialog';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { discardUnsentWork, resumeUnsentWork } from '../store/hydrate';
import { differencesBetween } from '../store/projectSaver';
import { mvText } from '../store/texts';
import { useCells, useWorkspace } from '../store/useWorkspace';

export function UnsentWorkDialog() {
  const workspace = useWorkspace();
  const { unsentWork, project } = useCells('unsentWork', 'project');
  if (!unsentWork || !project) return null;
  const stored = resolveProjectWorkflowDraft(project);
  return (
    <ConflictDialog
      savedAt={unsentWork.draft.updatedAt}
      otherSavedAt={stored.updatedAt}
      differences={differencesBetween(unsentWork.draft, stored).map((key) => mvText(key))}
      onKeepLocal={() => resumeUnsentWork(workspace, unsentWork)}
      onTakeOther={() => discardUnsentWork(workspace)}
    />
  );
}
