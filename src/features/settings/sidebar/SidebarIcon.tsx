/*
 * Draws the sidebar's icons as line paths, looked up by name. The names are derived from the table
 * of paths, so a new entry there is at once a valid name for the rows.
 */
import { LineIcon } from '@/components/media/LineIcon';

/**
 * A circle of radius 9 around (12, 12), drawn as two half arcs from (12, 3) to (12, 21) and back.
 */
const RING = 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18z';

const PATHS = {
  globe: `${RING}M3 12h18M12 3c-4.5 5-4.5 13 0 18M12 3c4.5 5 4.5 13 0 18`,
  cycle: 'M5 9h14l-3.5-3.5M19 15H5l3.5 3.5',
  ticket: 'M3 6h18v4a2 2 0 0 0 0 4v4H3v-4a2 2 0 0 0 0-4zM14.5 9v1M14.5 14v1',
  shield: 'M12 3 5 6v5.5c0 4.5 3 7.8 7 9.5 4-1.7 7-5 7-9.5V6zM9 12l2.2 2.2L15 10',
  key: 'M8 11a4.5 4.5 0 1 0 0 9 4.5 4.5 0 0 0 0-9zM11.2 12.3 20 4M16.5 7.5l3 3',
  personCross:
    'M10 4a4 4 0 1 0 0 8 4 4 0 0 0 0-8zM3 20c.5-3.5 3.5-5 7-5 1.2 0 2.2.2 3 .5M16.5 15.5l4.5 4.5M21 15.5 16.5 20',
  clock: `${RING}M12 7v5l3.5 2`,
  info: `${RING}M12 11v5.5M12 7.6v.1`,
  document: 'M6 3h8l4 4v14H6zM14 3v4h4M9 12h6M9 16h6',
  exit: 'M10 4H5v16h5M10 12h10M16 8l4 4-4 4',
  chevron: 'm9 6 6 6-6 6',
};

export type SidebarIconName = keyof typeof PATHS;

export function SidebarIcon({ name }: { name: SidebarIconName }) {
  return <LineIcon className="sidebar-icon" data-icon={name} strokeWidth={1.5} path={PATHS[name]} />;
}
