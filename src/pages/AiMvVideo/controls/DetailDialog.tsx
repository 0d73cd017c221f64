import type { ReactNode } from 'react';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { Dialog } from '@/components/overlays/Dialog';
import './DetailDialog.css';

interface DetailDialogProps {
  label: string;
  busy: boolean;
  portrait: boolean;
  /** Stands above the actions, where it is seen however long the text is. */
  error: string;
  actions: ReactNode;
  children: ReactNode;
  onClose(): void;
}

/** A script or a storyboard over the whole screen. */
export function DetailDialog({ portrait, error, actions, children, ...dialog }: DetailDialogProps) {
  return (
    <Dialog {...dialog} classNames={{ overlay: 'mv-detail-overlay', panel: 'mv-detail' }}>
      <div className="mv-detail-body" data-portrait={portrait}>
        {children}
      </div>
      <footer className="mv-detail-foot">
        <ErrorLine text={error} />
        <div className="mv-detail-actions">{actions}</div>
      </footer>
    </Dialog>
  );
}

export const DetailText = ({ title, text }: { title: string; text: string }) => (
  <>
    <h2 className="mv-detail-title">{title}</h2>
    <p className="mv-detail-text">{text}</p>
  </>
);

export const DetailTags = ({ tags }: { tags: readonly string[] }) => (
  <ul className="mv-detail-tags">
    {[...new Set(tags)].map((tag) => (
      <li key={tag}>{tag}</li>
    ))}
  </ul>
);
