import { masonryColumns } from '@/lib/masonry';
import type { VaultCandidate } from './candidate';

export const PAGE_SIZE = 24;

export const identityOf = (items: VaultCandidate[]): string[] => items.map(({ type, id }) => `${type}:${id}`);

/**
 * How many items to show after the list has changed. If items were only added at its end,
 * the shown ones stay.
 */
export function shownAfterChange(shown: number, before: string[], now: string[]): number {
  const firstPage = Math.min(PAGE_SIZE, now.length);
  const grown = now.length >= before.length && before.every((identity, i) => identity === now[i]);
  return grown ? Math.min(now.length, Math.max(shown, firstPage)) : firstPage;
}

/** The first `shown` items, followed by all other selected ones. */
export const shownItems = (items: VaultCandidate[], shown: number): VaultCandidate[] =>
  items.filter((item, i) => i < shown || item.selected);

const DEFAULT_RATIO = '3:4';
const CARD_TEXT_HEIGHT = 44;

function estimatedHeight(ratio: string): number {
  const [width = 0, height = 0] = ratio.split(':').map(Number);
  return (width > 0 && height > 0 ? (100 * height) / width : 133) + CARD_TEXT_HEIGHT;
}

export const twoColumns = (items: VaultCandidate[]) =>
  masonryColumns(items, (item) => estimatedHeight(item.cardAspectRatio || item.aspectRatio || DEFAULT_RATIO));
