/**
 * Lists the feed tabs in display order, the first being the default, each tying its texts to the
 * placement its works come from.
 */
export const INSPIRATION_TABS = [
  { key: 'square', label: 'tabSquare', placement: 'square_feed', emptyText: 'emptySquare' },
  { key: 'music', label: 'tabMusic', placement: 'music_feed', emptyText: 'emptyMusic' },
  { key: 'mv', label: 'tabMv', placement: 'mv_feed', emptyText: 'emptyMv' },
  { key: 'image', label: 'tabImage', placement: 'image_feed', emptyText: 'emptyImage' },
] as const;

export type InspirationTab = (typeof INSPIRATION_TABS)[number];
