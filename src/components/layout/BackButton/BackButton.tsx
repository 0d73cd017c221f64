import type { ComponentProps, ReactNode } from 'react';
import { BackIcon } from '@/components/media/BackIcon';
import { usePageBack } from '../usePageBack';
import './BackButton.css';

export interface BackButtonProps extends ComponentProps<'button'> {
  /** For screen readers, where it shows no text of its own. */
  label?: string;
  icon?: ReactNode;
  /** Where a visit that began on this page leads. */
  fallback?: string;
}

/** One step back in the history, unless `onClick` says otherwise: an icon, or a text that brings its own arrow. */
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
