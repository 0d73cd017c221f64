import { encodePng } from '../png';
import { frameScene } from '../scenes';
import { clipSizes, type LoopName, loopScene, type Orientation } from './catalogue';

const MAX_TILES = 30;
const MAX_COLUMNS = 6;
const TILE_SCALE = 0.25;
const INTERVAL_STEP_SECONDS = 0.5;

export function drawPoster(loop: LoopName, orientation: Orientation): Uint8Array<ArrayBuffer> {
  const size = clipSizes[orientation];
  return encodePng(size.width, size.height, frameScene(loopScene(loop, 0), size));
}

/** A grid in reading order, with one tile for every `interval_seconds` of the clip. */
export function spriteLayout(orientation: Orientation, seconds: number) {
  const interval = Math.ceil(seconds / MAX_TILES / INTERVAL_STEP_SECONDS) * INTERVAL_STEP_SECONDS;
  const frames = Math.ceil(seconds / interval);
  const columns = Math.min(frames, MAX_COLUMNS);
  return {
    frame_count: frames,
    columns,
    rows: Math.ceil(frames / columns),
    tile_width: clipSizes[orientation].width * TILE_SCALE,
    tile_height: clipSizes[orientation].height * TILE_SCALE,
    interval_seconds: interval,
  };
}

export function drawSprite(
  loop: LoopName,
  orientation: Orientation,
  seconds: number,
): Uint8Array<ArrayBuffer> {
  const {
    columns,
    rows,
    tile_width: width,
    tile_height: height,
    interval_seconds: interval,
  } = spriteLayout(orientation, seconds);
  const tiles = Array.from({ length: columns * rows }, (_, index) =>
    frameScene(loopScene(loop, index * interval), { width, height }),
  );
  return encodePng(columns * width, rows * height, (x, y) => {
    const tile = tiles[Math.floor(y / height) * columns + Math.floor(x / width)]!;
    return tile(x % width, y % height);
  });
}
