/*
 * Renders the page's action button, with an optional price in small type after the label; an empty
 * price adds no element.
 */
import type { ComponentProps } from 'react';
import { classNames } from '@/lib/dom/classNames';
import './ActionButton.css';

interface ActionButtonProps extends ComponentProps<'button'> {
  primary?: boolean;
  small?: boolean;
  price?: string;
}

/** A button whose label and price wrap instead of overflowing. */
export function ActionButton({ primary, small, price, children, ...attributes }: ActionButtonProps) {
  // The other attributes are spread after these classes, so a `className` from the caller replaces
  // them.
  const classes = classNames('button mv-action', primary && 'button--primary', small && 'button--small');
  return (
    <button type="button" className={classes} {...attributes}>
      <span>{children}</span> {price && <small>{price}</small>}
    </button>
  );
}
