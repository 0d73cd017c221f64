/**
 * Holds the SVG attributes shared by the media controls, which take their colour from the
 * surrounding text and are hidden from screen readers. A button that shows one therefore needs its
 * own label.
 */
const icon = {
  viewBox: '0 0 24 24',
  width: 22,
  height: 22,
  fill: 'currentColor',
} as const;
/**
 * `fill` must come after the spread to override it; otherwise the open corner lines would be drawn
 * as solid shapes.
 */
const outline = {
  ...icon,
  fill: 'none',
  stroke: 'currentColor',
  strokeWidth: 2,
  strokeLinecap: 'round',
} as const;

export const PlayIcon = () => (
  <svg {...icon} aria-hidden="true">
    <path d="M8 5.3v13.4a1 1 0 0 0 1.5.9l11-6.7a1 1 0 0 0 0-1.8l-11-6.7A1 1 0 0 0 8 5.3z" />
  </svg>
);

export const PauseIcon = () => (
  <svg {...icon} aria-hidden="true">
    <rect x="6" y="5" width="4.2" height="14" rx="1.2" />
    <rect x="13.8" y="5" width="4.2" height="14" rx="1.2" />
  </svg>
);

export const EnlargeIcon = () => (
  <svg {...outline} aria-hidden="true">
    <path d="M4 9V5a1 1 0 0 1 1-1h4M15 4h4a1 1 0 0 1 1 1v4M20 15v4a1 1 0 0 1-1 1h-4M9 20H5a1 1 0 0 1-1-1v-4" />
  </svg>
);

export const ShrinkIcon = () => (
  <svg {...outline} aria-hidden="true">
    <path d="M9 4v4a1 1 0 0 1-1 1H4M20 9h-4a1 1 0 0 1-1-1V4M15 20v-4a1 1 0 0 1 1-1h4M4 15h4a1 1 0 0 1 1 1v4" />
  </svg>
);
