/*
 * Draws a node's line icon by looking up its path data by name and handing it to LineIcon. The
 * record type demands a path for every icon that JourneyNode allows, so a new name without a path
 * doesn't compile.
 */
import { LineIcon } from '@/components/media/LineIcon';
import type { JourneyNode } from './journeyNodes';

const PATHS: Record<JourneyNode['icon'], string> = {
  start: 'M8 5v14l11-7Z',
  note: 'M9 17V6l10-2v11M9 17a2.5 2.5 0 1 1-5 0 2.5 2.5 0 0 1 5 0ZM19 15a2.5 2.5 0 1 1-5 0 2.5 2.5 0 0 1 5 0Z',
  cover: 'M4 4h16v16H4ZM4 17l5-5 4 4 3-3 4 4M15 8.5h.01',
  lyrics: 'M4 6h16M4 12h7M4 18h6M17 11v9M14 14v3M20 13v5',
  publish: 'M21 3 3 10.5l7 3.5 3.5 7ZM21 3 10 14',
  flame: 'M12 3c1 4 6 6 6 12a6 6 0 0 1-12 0c0-2 1-4 3-5 0 2 1 3 2 3 1-3-1-6 1-10Z',
  list: 'M4 6h14M4 11h9M4 16h6M18 18v-8l3 1M18 18a2 2 0 1 1-4 0 2 2 0 0 1 4 0Z',
  heart: 'M12 20C2 13 2 6 7.5 5c2 0 3.5 1 4.5 3 1-2 2.5-3 4.5-3C22 6 22 13 12 20Z',
  trophy: 'M7 4h10v6a5 5 0 0 1-10 0ZM7 6H4c0 4 1 5 3 5M17 6h3c0 4-1 5-3 5M12 15v5M8 20h8',
};

/**
 * The name also becomes part of the class, so renaming an icon changes its CSS selector too.
 */
export function JourneyIcon({ name }: { name: JourneyNode['icon'] }) {
  return <LineIcon className={`mj-icon ic-${name}`} strokeWidth={2} path={PATHS[name]} />;
}
