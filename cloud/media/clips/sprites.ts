import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import type { Size } from '../ratios';
import { createFilm, frameMsOf } from './film';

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

export function drawSprite(seed: string, size: Size, seconds: number): SKRSContext2D {
  const { columns, rows, tile_width, tile_height, interval_seconds, frame_count } = spriteLayout(
    size,
    seconds,
  );
  const sheet = createCanvas(columns * tile_width, rows * tile_height).getContext('2d');
  const film = createFilm(seed, size);
  const frame = createCanvas(tile_width, tile_height);
  for (let tile = 0; tile < frame_count; tile++) {
    film(Math.round((tile * interval_seconds * 1000) / frameMsOf(seconds)), frame);
    sheet.drawImage(frame, (tile % columns) * tile_width, Math.floor(tile / columns) * tile_height);
  }
  return sheet;
}
