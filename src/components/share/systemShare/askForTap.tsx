import { createRoot } from 'react-dom/client';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';

interface ReadyDialogProps {
  content: 'file' | 'link';
  onConfirm(): void;
  onCancel(): void;
}

function ReadyDialog({ content, ...answers }: ReadyDialogProps) {
  const { t } = useTranslation('common');
  return (
    <ConfirmDialog
      open
      title={t(`ready_to_share.${content}`)}
      message={t('ready_to_share.message')}
      warning=""
      confirmLabel={t('ready_to_share.continue')}
      closeOnBackdrop={false}
      {...answers}
    />
  );
}

/** Says that the content is ready, and resolves within the tap on "continue"; to false if the user declines. */
export function askForTap(content: ReadyDialogProps['content']): Promise<boolean> {
  const root = createRoot(document.createElement('div'));
  return new Promise<boolean>((resolve) => {
    root.render(
      <ReadyDialog content={content} onConfirm={() => resolve(true)} onCancel={() => resolve(false)} />,
    );
  }).finally(() => root.unmount());
}
