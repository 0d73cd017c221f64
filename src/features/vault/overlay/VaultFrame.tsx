import { type ReactNode, type TransitionEvent, useEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { useTranslation } from 'react-i18next';
import { borrowFocus } from '@/lib/dom/borrowFocus';
import { coverPage } from '@/lib/dom/coverPage';
import { scrollWhenGrown } from '@/lib/dom/scrollWhenGrown';
import { useLayer } from '@/lib/react/useLayer';
import { useVisitState } from '@/state/visitState';
import { CrossIcon, VaultBoxIcon } from '../icons';
import { VaultHelp } from './VaultHelp';
import './VaultFrame.css';

interface VaultFrameProps {
  isOpen: boolean;
  /** True if the vault is a page of its own instead of an overlay. */
  isPage: boolean;
  isVisible: boolean;
  onTransitionEnd: (event: TransitionEvent) => void;
  onClose: () => void;
  children: ReactNode;
}

/** The sliding screen with its header. It isn't a modal overlay, so that the player stays usable above it. */
export function VaultFrame({
  isOpen,
  isPage,
  isVisible,
  onTransitionEnd,
  onClose,
  children,
}: VaultFrameProps) {
  const { t } = useTranslation('memo');
  const element = useRef<HTMLDivElement>(null);
  const [isHelpOpen, setHelpOpen] = useState(false);
  const scroller = useRef<HTMLDivElement>(null);
  const [place] = useVisitState('vault-place', () => ({ scrollTop: 0 }));
  useLayer(isOpen, onClose, { passesBack: isPage, element });

  useEffect(() => scrollWhenGrown(scroller.current!, place.scrollTop), [place]);

  useEffect(() => {
    if (!isOpen) return;
    const returnFocus = borrowFocus(element.current!);
    const uncoverPage = isPage ? undefined : coverPage(element.current!);
    return () => {
      uncoverPage?.();
      returnFocus();
    };
  }, [isOpen, isPage]);

  return createPortal(
    <div
      ref={element}
      className="vault"
      role="dialog"
      aria-label={t('vault.title')}
      tabIndex={-1}
      data-visible={isVisible}
      onTransitionEnd={onTransitionEnd}
    >
      <header className="vault-header">
        <VaultBoxIcon />
        <h1>{t('vault.title')}</h1>
        <button
          type="button"
          className="icon-button vault-help-button"
          aria-label={t('vault.help.button_aria')}
          title={t('vault.help.button_aria')}
          onClick={() => setHelpOpen(true)}
        >
          <span>?</span>
        </button>
        <button type="button" className="icon-button" aria-label={t('vault.close')} onClick={onClose}>
          <CrossIcon />
        </button>
      </header>
      <div
        ref={scroller}
        className="vault-scroll"
        onScroll={({ currentTarget }) => {
          place.scrollTop = currentTarget.scrollTop;
        }}
      >
        <div className="vault-content">{children}</div>
      </div>
      {isHelpOpen && <VaultHelp onClose={() => setHelpOpen(false)} />}
    </div>,
    // Rendered inside the app's root, so that dialogs make it inert.
    document.getElementById('root') ?? document.body,
  );
}
