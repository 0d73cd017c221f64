/*
 * Renders a drawer into the document's body and leaves it mounted while closed, when the sheet is
 * inert. Opening it borrows the focus and covers the page, and closing undoes both; the height and
 * the dragging come from `useDrawerHeight`. The caller owns the open state: the overlay and the
 * hidden close button just call `onClose`.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { borrowFocus } from '@/lib/dom/borrowFocus';
import { coverPage } from '@/lib/dom/coverPage';
import { useLayer } from '@/lib/react/useLayer';
import { useDrawerHeight } from './useDrawerHeight';
import '../sheetTheme.css';
import './MusicDetailDrawer.css';

export interface MusicDetailDrawerProps {
  open: boolean;
  onClose: () => void;
  ariaLabel?: string;
  handleLabel?: string;
  children?: ReactNode;
}

/**
 * A resizable drawer on top of the bottom navigation. It isn't modal: the navigation and the
 * player stay usable.
 */
export function MusicDetailDrawer({
  open,
  onClose,
  ariaLabel = '音乐详情',
  handleLabel = '调整详情高度',
  children,
}: MusicDetailDrawerProps) {
  const { t } = useTranslation('common');
  const { height, isDragging, onPointerDown } = useDrawerHeight(open);
  const drawer = useRef<HTMLDivElement>(null);
  useLayer(open, onClose, { element: drawer });

  useEffect(() => {
    if (!open) return;
    // The portal is rendered even when closed, so the ref is set before this effect runs.
    const returnFocus = borrowFocus(drawer.current!);
    const uncoverPage = coverPage(drawer.current!, '.bottom-nav-fixed');
    // Also runs when the drawer unmounts while open. The page is uncovered first, so the focus
    // doesn't return to an element that is still covered.
    return () => {
      uncoverPage();
      returnFocus();
    };
  }, [open]);

  // React events bubble through a portal to the component's parents, which `stopPropagation` on
  // the sheet prevents for mouse presses.
  return createPortal(
    <div ref={drawer} className={`music-detail-drawer-theme music-detail-drawer${open ? ' is-open' : ''}`}>
      <div className="music-detail-drawer-overlay" aria-hidden="true" onClick={onClose} />
      <div
        className={`music-detail-drawer-sheet${isDragging ? ' is-dragging' : ''}`}
        style={{ height }}
        role="dialog"
        aria-label={ariaLabel}
        inert={!open}
        onMouseDown={(event) => event.stopPropagation()}
      >
        <button type="button" className="sr-only" onClick={onClose}>
          {t('btn.close')}
        </button>
        <button
          type="button"
          className="music-detail-drawer-handle"
          aria-label={handleLabel}
          onPointerDown={onPointerDown}
        />
        <div className="music-detail-drawer-content">{children}</div>
      </div>
    </div>,
    document.body,
  );
}
