import { Dialog, type DialogProps } from '@/components/overlays/Dialog';
import './MemoDialog.css';

/** The shared dialog in the memo pages' colours. */
export function MemoDialog({ classNames, ...props }: DialogProps) {
  return (
    <Dialog
      classNames={{ overlay: 'dialog-overlay memo-theme memo-dialog-overlay', ...classNames }}
      {...props}
    />
  );
}
