import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { useWorkspace, useWorkspaceState } from '../store/useWorkspace';

export function QuestionDialog() {
  const workspace = useWorkspace();
  const question = useWorkspaceState((state) => state.question);
  const close = () => workspace.set({ question: null });
  return (
    <ConfirmDialog
      danger
      open={question !== null}
      title={question?.title ?? ''}
      message={question?.message ?? ''}
      confirmLabel={question?.confirmLabel}
      onCancel={close}
      onConfirm={() => {
        close();
        question?.proceed();
      }}
    />
  );
}
