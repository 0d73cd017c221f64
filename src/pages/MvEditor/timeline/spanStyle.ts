import type { CSSProperties } from 'react';

/** Places a box in time. The style sheet multiplies by the zoom, so a pinch renders no clip or marker again. */
export const spanStyle = (start: number, length = 0) =>
  ({ '--start': start, '--length': length }) as CSSProperties;
