/*
 * Draws the player's icons by name from a table of SVG paths, handing the path, the size and the
 * fill to `LineIcon`.
 */
import { LineIcon } from '@/components/media/LineIcon';

/**
 * These shapes are drawn as lines. A new icon goes here or in `SOLIDS`, and that choice alone
 * decides whether it is filled.
 */
const OUTLINES = {
  note: 'M9 18V6l11-2v12M9 18a3 3 0 1 1-6 0 3 3 0 0 1 6 0Zm11-2a3 3 0 1 1-6 0 3 3 0 0 1 6 0Z',
  spinner: 'M12 3a9 9 0 1 0 9 9',
  repeat: 'm17 2 3 3-3 3M4 12V9a4 4 0 0 1 4-4h12M7 22l-3-3 3-3M20 12v3a4 4 0 0 1-4 4H4',
  shuffle:
    'm18 4 3 3-3 3m0 4 3 3-3 3M3 7h2c6 0 6 10 12 10h4M3 17h2c2 0 3.3-1.1 4.4-2.6M21 7h-4c-2 0-3.3 1.1-4.4 2.6',
  minimize: 'M12 4a8 8 0 1 0 0 16 8 8 0 0 0 0-16Zm0 7a1 1 0 1 0 0 2 1 1 0 0 0 0-2Z',
  capsule: 'M7 8h10a4 4 0 0 1 0 8H7a4 4 0 0 1 0-8Zm0 4h.01',
  list: 'M9 6h11M9 12h11M9 18h11M4 6h.5M4 12h.5M4 18h.5',
  expand: 'M14 4h6v6M20 4l-6 6M10 20H4v-6M4 20l6-6',
  fullscreen: 'M4 9V5a1 1 0 0 1 1-1h4m6 0h4a1 1 0 0 1 1 1v4m0 6v4a1 1 0 0 1-1 1h-4m-6 0H5a1 1 0 0 1-1-1v-4',
  chevronDown: 'm5 9 7 7 7-7',
  share: 'M12 15V3M8 7l4-4 4 4M5 12v7a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2v-7',
  comment: 'M21 11.5a8.5 8.5 0 0 1-12.4 7.5L3.5 20.5 5 15.4A8.5 8.5 0 1 1 21 11.5Z',
  pencil: 'm4 20 1-4L16 5l3 3L8 19Zm10-13 3 3',
  wave: 'M4 10v4m4-7v10m4-13v16m4-12v8m4-5v2',
  check: 'm5 12 5 5 9-10',
};

const SOLIDS = {
  play: 'M8.5 5.5v13L19 12Z',
  pause: 'M7 5.5h2.5v13H7Zm7.5 0H17v13h-2.5Z',
  prev: 'M18 6v12l-9-6ZM6 6v12',
  next: 'M6 6v12l9-6Zm12 0v12',
  grip: 'M9 6h.5v.5H9Zm6 0h.5v.5H15Zm-6 6h.5v.5H9Zm6 0h.5v.5H15Zm-6 6h.5v.5H9Zm6 0h.5v.5H15Z',
};

/**
 * The two tables must not share a name: the spread lets the later one win, so an outline of the
 * same name would be lost and the icon would be drawn filled.
 */
const PATHS = { ...OUTLINES, ...SOLIDS };

interface IconProps {
  /**
   * Derived from the tables, so a new entry can be used at once and an unknown name fails to
   * compile.
   */
  name: keyof typeof PATHS;
  size: number;
  className?: string;
}

export function Icon({ name, size, className }: IconProps) {
  return <LineIcon className={className} path={PATHS[name]} size={size} filled={name in SOLIDS} />;
}
