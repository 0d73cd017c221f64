import type { ReactNode } from 'react';
import { classNames } from '@/lib/dom/classNames';

export interface RouteFrameOptions {
  /** Leaves room for the bottom navigation. */
  bottomNav?: boolean;
  /** Makes the page as wide as the window. */
  fluid?: boolean;
  /** Adds padding for the safe areas. */
  safe?: boolean;
  safeTop?: boolean;
}

/** Puts a page into the app column. */
export function RouteFrame({
  bottomNav = false,
  fluid = false,
  safe = true,
  safeTop = true,
  children,
}: RouteFrameOptions & { children: ReactNode }) {
  const classes = classNames(
    'app',
    safe && 'app-safe-route',
    safe && !safeTop && 'app-safe-route--no-top',
    bottomNav && 'app-safe-route--with-nav',
    fluid && 'app-fluid-route',
  );
  return <div className={classes}>{children}</div>;
}
