import { type ComponentProps, type ReactNode, useId } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from './Overlay';
import { useDiscardQuestion } from './useDiscardQuestion';

/** Each one replaces the default class, and with it the default look. */
export interface DialogClassNames {
  overlay?: string;
  /** When given, the backdrop is a close button of its own, which this class must stretch over the overlay. */
  backdrop?: string;
  panel?: string;
  header?: string;
  title?: string;
  close?: string;
}

export interface DialogProps {
  /** Shown in a header with the close button. Without it there is no header, and `label` names the dialog. */
  title?: ReactNode;
  label?: string;
  onClose: () => void;
  /** While work is under way, nothing closes the dialog. */
  busy?: boolean;
  /** Closing would lose typed text: everything but the content's own buttons then asks first. */
  hasUnsavedText?: boolean;
  closeOnBackdrop?: boolean;
  closeOnEscape?: boolean;
  /** By default there is a close button where there is a title. */
  showClose?: boolean;
  closeLabel?: string;
  closeIcon?: ReactNode;
  /** The stacking level; the overlay's class may set it instead. */
  level?: number;
  lockScroll?: boolean;
  classNames?: DialogClassNames;
  /** Further attributes of the panel: another role, a style, a ref. */
  panelProps?: ComponentProps<'div'> & { 'data-bottom-bar'?: boolean };
  /** Stands in the panel above the header. */
  lead?: ReactNode;
  children: ReactNode;
}

/** A modal dialog, open while it is mounted. `dialog-body` (scrolls) and `dialog-actions` lay out its content. */
export function Dialog({
  title,
  label,
  onClose,
  busy = false,
  hasUnsavedText = false,
  closeOnBackdrop = true,
  closeOnEscape = true,
  showClose = Boolean(title),
  closeLabel,
  closeIcon = '×',
  level,
  lockScroll = true,
  classNames = {},
  panelProps,
  lead,
  children,
}: DialogProps) {
  const { t } = useTranslation('common');
  const titleId = useId();
  const [close, discardQuestion] = useDiscardQuestion(hasUnsavedText, onClose);

  const closeButton = showClose && (
    <button
      type="button"
      className={classNames.close ?? 'icon-button dialog-close'}
      aria-label={closeLabel ?? t('btn.close')}
      disabled={busy}
      onClick={close}
    >
      {closeIcon}
    </button>
  );

  return (
    <Overlay
      className={classNames.overlay ?? 'dialog-overlay'}
      level={level}
      lockScroll={lockScroll}
      closeOnBackdrop={closeOnBackdrop}
      closeOnEscape={closeOnEscape}
      onClose={busy ? undefined : close}
    >
      {classNames.backdrop && (
        <button
          type="button"
          className={classNames.backdrop}
          aria-label={closeLabel ?? t('btn.close')}
          tabIndex={-1}
          disabled={busy || !closeOnBackdrop}
          onClick={close}
        />
      )}
      <div
        className={classNames.panel ?? 'dialog-panel'}
        role="dialog"
        aria-modal="true"
        aria-busy={busy || undefined}
        aria-label={label}
        aria-labelledby={title && !label ? titleId : undefined}
        {...panelProps}
      >
        {lead}
        {title ? (
          <header className={classNames.header ?? 'dialog-header'}>
            <h2 id={titleId} className={classNames.title ?? 'dialog-title'}>
              {title}
            </h2>
            {closeButton}
          </header>
        ) : (
          closeButton
        )}
        {children}
      </div>
      {discardQuestion}
    </Overlay>
  );
}
