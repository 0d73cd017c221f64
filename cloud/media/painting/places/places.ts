import { blossom, botanical, cutouts, pane, space, tiles, waves } from './abstract';
import { carriage, room, table } from './indoors';
import { desert, forest, heights, meadow, mountains, sea, summit, tree, underwater } from './nature';
import { canal, corner, garden, platform, rooftop, stage, street } from './town';

export const places = {
  mountains,
  sea,
  summit,
  tree,
  forest,
  meadow,
  desert,
  underwater,
  heights,
  rooftop,
  street,
  corner,
  platform,
  stage,
  garden,
  canal,
  room,
  carriage,
  table,
  space,
  waves,
  tiles,
  botanical,
  blossom,
  cutouts,
  pane,
};

export type PlaceName = keyof typeof places;

export const indoors: PlaceName[] = ['room', 'carriage', 'stage', 'table'];

/** Places that show nothing of the sky. */
export const skyless: PlaceName[] = ['underwater', 'stage', 'table', 'blossom'];

/** Landscapes that suit anybody and anything. */
export const openPlaces: PlaceName[] = ['sea', 'meadow', 'tree', 'summit', 'forest'];
