import { createContext, type ReactNode, useContext, useEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { borrowFocus } from '@/lib/dom/borrowFocus';
import { coverPage } from '@/lib/dom/coverPage';
import { openLayer } from '@/lib/dom/layers';
import { lockScroll as lockPageScroll } from '@/lib/dom/scrollLock';
import { useLatest } from '@/lib/react/useLatest';

interface OverlayProps {
  className?: string;
  /**
   * Called for a tap on the backdrop, Escape and back. Omit it if only the content's buttons may
   * close the overlay.
   */
  onClose?: () => void;
  closeOnBackdrop?: boolean;
  closeOnEscape?: boolean;
  /** Lets the back button leave the page, for work that continues in the background. */
  passesBack?: boolean;
  /** The stacking level; the class may set it instead. */
  level?: number;
  lockScroll?: boolean;
  children: ReactNode;
}

const InOverlayContext = createContext(false);

/**
 * True inside a dialog or sheet. Elements that are portalled from there into the body have to
 * be stacked above it.
 */
export const useIsInOverlay = (): boolean => useContext(InOverlayContext);

/**
 * A full-screen layer in the document body, for dialogs and sheets. It takes the focus from the page and
 * returns it on closing, and its taps don't bubble to the component that renders it.
 */
export function Overlay({
  className = '',
  onClose,
  closeOnBackdrop = true,
  closeOnEscape = true,
  passesBack,
  level,
  lockScroll = false,
  children,
}: OverlayProps) {
  const element = useRef<HTMLDivElement>(null);
  const onBack = useLatest(closeOnEscape ? onClose : undefined);
  // Read during rendering, because a field with `autoFocus` gets the focus before any effect runs.
  const [focusedAtFirst] = useState(() => document.activeElement);

  useEffect(() => {
    const layer = element.current!;
    const returnFocus = borrowFocus(layer, focusedAtFirst);
    const closeLayer = openLayer({ passesBack, element: layer, onClose: () => onBack.current?.() });
    const uncoverPage = coverPage(layer);
    return () => {
      closeLayer();
      uncoverPage();
      returnFocus();
    };
  }, [onBack, passesBack, focusedAtFirst]);

  useEffect(() => (lockScroll ? lockPageScroll() : undefined), [lockScroll]);

  return createPortal(
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes the topmost layer.
    // biome-ignore lint/a11y/noStaticElementInteractions: the backdrop takes taps only.
    <div
      ref={element}
      className={`overlay ${className}`.trim()}
      style={{ zIndex: level }}
      tabIndex={-1}
      onClick={(event) => {
        event.stopPropagation();
        if (closeOnBackdrop && event.target === event.currentTarget) onClose?.();
      }}
    >
      <InOverlayContext value={true}>{children}</InOverlayContext>
    </div>,
    document.body,
  );
}
