import type { ComponentProps } from 'react';
import './ActionButton.css';

interface ActionButtonProps extends ComponentProps<'button'> {
  primary?: boolean;
  small?: boolean;
  price?: string;
}

/** A button whose label and price wrap instead of overflowing. */
export function ActionButton({ primary, small, price, children, ...attributes }: ActionButtonProps) {
  const classes = ['button mv-action', primary && 'button--primary', small && 'button--small'];
  return (
    <button type="button" className={classes.filter(Boolean).join(' ')} {...attributes}>
      <span>{children}</span> {price && <small>{price}</small>}
    </button>
  );
}
