import { ConflictDialog } from '@/components/overlays/ConflictDialog';
import { resolveProjectWorkflowDraft } from '@/services/mv/projectDraft';
import { differencesBetween } from '../store/editedParts';
import { resumeUnsentWork, takeOtherCopy } from '../store/hydrate';
import { mvText } from '../store/texts';
import { useCells, useWorkspace } from '../store/useWorkspace';

export function UnsentWorkDialog() {
  const workspace = useWorkspace();
  const { unsentWork, project } = useCells('unsentWork', 'project');
  if (!unsentWork || !project) return null;
  const { content, other, editedAt } = unsentWork;
  return (
    <ConflictDialog
      savedAt={editedAt}
      otherSavedAt={resolveProjectWorkflowDraft(project).updatedAt}
      differences={differencesBetween(content, other).map((key) => mvText(key))}
      onKeepLocal={() => resumeUnsentWork(workspace, content)}
      onTakeOther={() => takeOtherCopy(workspace, unsentWork)}
    />
  );
}
