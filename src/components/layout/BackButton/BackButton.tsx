import type { ComponentProps, ReactNode } from 'react';
import { BackIcon } from '@/components/media/BackIcon';
import { usePageBack } from '../usePageBack';
import './BackButton.css';

export interface BackButtonProps extends ComponentProps<'button'> {
  /** The accessible name of a button without text. */
  label?: string;
  icon?: ReactNode;
  /** Where the button leads if the visit began on this page. */
  fallback?: string;
}

/**
 * Goes one step back in the history, unless `onClick` is given. Shows an icon, or a text that
 * contains its own arrow.
 */
export function BackButton({
  label,
  children,
  icon = !children && <BackIcon />,
  className = children ? 'back-text' : 'icon-button',
  fallback,
  onClick,
  ...button
}: BackButtonProps) {
  const goBack = usePageBack(fallback);
  return (
    <button type="button" className={className} aria-label={label} onClick={onClick ?? goBack} {...button}>
      {icon}
      {children}
    </button>
  );
}
