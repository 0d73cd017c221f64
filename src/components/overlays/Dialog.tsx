import { type ComponentProps, type ReactNode, useId } from 'react';
import { useTranslation } from 'react-i18next';
import { Overlay } from './Overlay';
import { useDiscardQuestion } from './useDiscardQuestion';

/** Each class replaces the default one, and with it the default style. */
export interface DialogClassNames {
  overlay?: string;
  /** Adds a close button behind the panel. This class must stretch it over the overlay. */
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
  /** While true, nothing closes the dialog. */
  busy?: boolean;
  /** Set it when closing would lose typed text. Everything but the content's own buttons then asks first. */
  hasUnsavedText?: boolean;
  closeOnBackdrop?: boolean;
  closeOnEscape?: boolean;
  /** By default, there is a close button if there is a title. */
  showClose?: boolean;
  closeLabel?: string;
  closeIcon?: ReactNode;
  /** The stacking level; the overlay's class may set it instead. */
  level?: number;
  lockScroll?: boolean;
  classNames?: DialogClassNames;
  /** Other attributes of the panel, such as a role, a style or a ref. */
  panelProps?: ComponentProps<'div'> & { 'data-bottom-bar'?: boolean };
  /** Shown in the panel above the header. */
  lead?: ReactNode;
  children: ReactNode;
}

/**
 * A modal dialog, open while it is mounted. For its content there are the classes `dialog-body` (scrolls)
 * and `dialog-actions`.
 */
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
