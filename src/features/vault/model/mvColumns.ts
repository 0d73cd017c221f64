import { masonryColumns } from '@/lib/masonry';
import { type MvVaultItem, mvPosterShape } from '@/services/vault/model/mvItem';

/**
 * In hundredths of a card's width. Estimated instead of measured, so that no card moves when its
 * poster has loaded.
 */
const POSTER_HEIGHTS = { '4:3': 75, '3:4': 400 / 3 };
const TEXT_HEIGHT = 68;

export const mvColumns = (items: readonly MvVaultItem[]) =>
  masonryColumns(items, (item) => POSTER_HEIGHTS[mvPosterShape(item)] + TEXT_HEIGHT);
