import { type ComponentProps, type ReactNode, type Ref, useEffect, useRef, useState } from 'react';
import { borrowFocus } from '@/lib/dom/borrowFocus';
import { useDismiss } from '@/lib/react/useDismiss';

export interface PopupMenuProps {
  /** For the element around the button and the menu. The menu is positioned relative to it. */
  className: string;
  menuClassName: string;
  menuRef?: Ref<HTMLDivElement>;
  /** The properties of the button that opens the menu: class, content, accessible name. */
  trigger: ComponentProps<'button'>;
  /** Renders the items, with the role `menuitem`. They call `close` when chosen. */
  children: (close: () => void) => ReactNode;
}

/** A button with a menu that closes on Escape and on a press outside, so that only one is ever open. */
export function PopupMenu({ className, menuClassName, menuRef, trigger, children }: PopupMenuProps) {
  const [isOpen, setOpen] = useState(false);
  const element = useRef<HTMLDivElement>(null);
  const button = useRef<HTMLButtonElement>(null);

  function close(): void {
    button.current?.focus({ preventScroll: true });
    setOpen(false);
  }
  useEffect(
    () => (isOpen ? borrowFocus(element.current!.querySelector('[role="menu"]')!) : undefined),
    [isOpen],
  );
  useDismiss(element, isOpen, (cause) => (cause === 'escape' ? close() : setOpen(false)));

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: only stops the propagation of the menu's clicks.
    // biome-ignore lint/a11y/noStaticElementInteractions: as above.
    <div ref={element} className={className} onClick={(event) => event.stopPropagation()}>
      <button
        type="button"
        {...trigger}
        ref={button}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <div ref={menuRef} className={menuClassName} role="menu" aria-label={trigger['aria-label']}>
          {children(close)}
        </div>
      )}
    </div>
  );
}
