import { type Canvas, createCanvas, type Image } from '@napi-rs/canvas';
import { aspectOf, type Size } from '../ratios';
import { type Frame, muxWebm } from './webm';

export const MAX_CLIP_SECONDS = 600;

const CLIP_AREA_PX = 640 * 360;
/** How far the camera zooms into an image. */
export const ZOOM = 1.14;
/**
 * A slow move over a still image looks smooth at a low frame rate; the slower the move, the lower the rate.
 */
export const FRAME_MS = 100;
const LONG_FILM = { fromSeconds: 40, frameMs: 400 };
const FRAMES_OF_MOVE = 60;
const WEBP_QUALITY = 68;

/** An image, and how long the camera moves over it. */
export interface Cut {
  still: Image | Canvas;
  seconds: number;
}

const even = (pixels: number) => 2 * Math.round(pixels / 2);

/** The pixel size of a clip with the given aspect ratio. */
export function clipSize(ratio: string): Size {
  const aspect = aspectOf(ratio);
  return { width: even(Math.sqrt(CLIP_AREA_PX * aspect)), height: even(Math.sqrt(CLIP_AREA_PX / aspect)) };
}

export const frameMsOf = (seconds: number): number =>
  seconds > LONG_FILM.fromSeconds ? LONG_FILM.frameMs : FRAME_MS;

/** The frames of each cut: zooming in, and out again if there is time. */
function framesOf(cuts: Cut[]) {
  const frameMs = frameMsOf(cuts.reduce((sum, cut) => sum + cut.seconds, 0));
  return { frameMs, counts: cuts.map((cut) => Math.max(1, Math.round((cut.seconds * 1000) / frameMs))) };
}

const turnOf = (frame: number): number => {
  const turn = frame % (2 * FRAMES_OF_MOVE);
  return Math.min(turn, 2 * FRAMES_OF_MOVE - turn);
};

/** What the camera sees after the given number of frames, scaled to fill the size. */
function drawFrame(still: Cut['still'], { width, height }: Size, frame: number): Canvas {
  const share = turnOf(frame) / FRAMES_OF_MOVE;
  const zoom = 1 + (ZOOM - 1) * share * share * (3 - 2 * share);
  const scale = Math.min(still.width / width, still.height / height) / zoom;
  const [fromWidth, fromHeight] = [width * scale, height * scale];
  const canvas = createCanvas(width, height);
  const [x, y] = [(still.width - fromWidth) / 2, (still.height - fromHeight) * 0.45];
  canvas.getContext('2d').drawImage(still, x, y, fromWidth, fromHeight, 0, 0, width, height);
  return canvas;
}

/** The frame of a film at the given time. */
export function frameAt(cuts: Cut[], size: Size, seconds: number): Canvas {
  const { frameMs, counts } = framesOf(cuts);
  let frame = Math.floor((seconds * 1000) / frameMs);
  const index = counts.findIndex((count) => {
    if (frame < count) return true;
    frame -= count;
    return false;
  });
  return drawFrame((cuts[index] ?? cuts.at(-1)!).still, size, frame);
}

/** A lossy WebP file contains one VP8 key frame, which can also be a frame of a WebM video. */
export async function encodeFrame(canvas: Canvas): Promise<Buffer> {
  const file = await canvas.encode('webp', WEBP_QUALITY);
  const start = file.indexOf('VP8 ');
  return file.subarray(start + 8, start + 8 + file.readUInt32LE(start + 4));
}

/** The Opus packets of `sound` are repeated for as long as the film lasts. */
export async function renderFilm(cuts: Cut[], size: Size, sound: Buffer[]): Promise<Uint8Array<ArrayBuffer>> {
  const { frameMs, counts } = framesOf(cuts);
  const frames: Frame[] = [];
  for (const [index, { still }] of cuts.entries()) {
    const count = counts[index]!;
    const move = await Promise.all(
      Array.from({ length: Math.min(count, FRAMES_OF_MOVE + 1) }, (_, frame) =>
        encodeFrame(drawFrame(still, size, frame)),
      ),
    );
    for (let frame = 0; frame < count; frame++) {
      frames.push({ timeMs: frames.length * frameMs, data: move[turnOf(frame)]! });
    }
  }
  const seconds = cuts.reduce((sum, cut) => sum + cut.seconds, 0);
  return muxWebm(frames, sound, size, seconds);
}
