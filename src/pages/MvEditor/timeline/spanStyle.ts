import type { CSSProperties } from 'react';

/**
 * Positions a box on the time axis. The style sheet multiplies by the zoom, so that zooming doesn't render
 * the clips and markers again.
 */
export const spanStyle = (start: number, length = 0) =>
  ({ '--start': start, '--length': length }) as CSSProperties;
