import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Size } from '../ratios';
import { type Cut, frameAt } from './film';

const MAX_TILES = 30;
const MAX_COLUMNS = 6;
const TILE_SCALE = 0.25;
const INTERVAL_STEP_SECONDS = 0.5;

/** A grid in reading order, with one tile for every `interval_seconds` of the clip. */
export function spriteLayout({ width, height }: Size, seconds: number) {
  const interval = Math.ceil(seconds / MAX_TILES / INTERVAL_STEP_SECONDS) * INTERVAL_STEP_SECONDS;
  const frames = Math.ceil(seconds / interval);
  const columns = Math.min(frames, MAX_COLUMNS);
  return {
    frame_count: frames,
    columns,
    rows: Math.ceil(frames / columns),
    tile_width: Math.round(width * TILE_SCALE),
    tile_height: Math.round(height * TILE_SCALE),
    interval_seconds: interval,
  };
}

export function drawSpriteSheet(cuts: Cut[], size: Size, seconds: number): Canvas {
  const layout = spriteLayout(size, seconds);
  const tile = { width: layout.tile_width, height: layout.tile_height };
  const sheet = createCanvas(layout.columns * tile.width, layout.rows * tile.height).getContext('2d');
  for (let index = 0; index < layout.frame_count; index++) {
    const [column, row] = [index % layout.columns, Math.floor(index / layout.columns)];
    sheet.drawImage(
      frameAt(cuts, tile, index * layout.interval_seconds),
      column * tile.width,
      row * tile.height,
    );
  }
  return sheet.canvas;
}
