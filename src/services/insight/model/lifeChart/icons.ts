/**
 * Holds the icons as SVG path data, to be stroked rather than filled. Both zoom icons share
 * `MAGNIFIER`, which already contains the horizontal bar of the minus; `zoomIn` only adds the
 * vertical one.
 */
const MAGNIFIER = 'M11 4a7 7 0 1 0 0 14 7 7 0 0 0 0-14Zm5 12 4.5 4.5M8 11h6';

/** Outlines on a 24 px grid, for the app's page and the standalone documents alike. */
export const LIFE_ICONS = {
  logo: 'M12 12.5a1.5 1.5 0 0 1 3 0 3 3 0 0 1-6 0 4.75 4.75 0 0 1 9.5 0 6.5 6.5 0 0 1-13 0A8.5 8.5 0 0 1 14 4c2.8 0 5.3 1.3 6.8 3.4',
  back: 'm14.5 5-7 7 7 7',
  add: 'M12 5v14M5 12h14',
  merge: 'm12 4 9 5-9 5-9-5Zm-9 10.5 9 5 9-5',
  save: 'M7 18a4.5 4.5 0 0 1-.6-9A6 6 0 0 1 18 10a4 4 0 0 1-1 8m-5 2v-8m-3 3 3-3 3 3',
  chevron: 'm6 9 6 6 6-6',
  grip: 'M9 6h.01M15 6h.01M9 12h.01M15 12h.01M9 18h.01M15 18h.01',
  zoomIn: `${MAGNIFIER}M11 8v6`,
  zoomOut: MAGNIFIER,
  bin: 'M4 7h16M9 7V4h6v3M6 7l1 13h10l1-13M10 11v5m4-5v5',
  list: 'M4 7h9m4 0h3M4 17h3m4 0h9M15 4.5v5m-6 5v5',
  undo: 'M8 4 3.5 8.5 8 13M4 8.5h10.5a5.5 5.5 0 0 1 0 11H9',
  guide: 'M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18Zm0 8v5.5m0-9v.01',
  sun: 'M12 8a4 4 0 1 0 0 8 4 4 0 0 0 0-8Zm0-6v2m0 16v2M2 12h2m16 0h2M5 5l1.4 1.4m11.2 11.2L19 19M5 19l1.4-1.4M17.6 6.4 19 5',
};

/**
 * Taken from the object's keys, so a new icon extends the type and a misspelt name doesn't
 * compile.
 */
export type LifeIconName = keyof typeof LIFE_ICONS;
