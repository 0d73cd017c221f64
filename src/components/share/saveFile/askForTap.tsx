import { createRoot } from 'react-dom/client';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';

function FileReadyDialog(props: { onConfirm(): void; onCancel(): void }) {
  const { t } = useTranslation('common');
  return (
    <ConfirmDialog
      open
      title={t('file_ready.title')}
      message={t('file_ready.message')}
      warning=""
      confirmLabel={t('file_ready.save')}
      {...props}
    />
  );
}

/** Says that a file is ready, and resolves within the tap on "save"; to false if the user declines. */
export function askForTap(): Promise<boolean> {
  const root = createRoot(document.createElement('div'));
  return new Promise<boolean>((resolve) => {
    root.render(<FileReadyDialog onConfirm={() => resolve(true)} onCancel={() => resolve(false)} />);
  }).finally(() => root.unmount());
}
