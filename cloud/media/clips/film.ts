import { readFileSync } from 'node:fs';
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { paint } from '../painting/paint';
import { aspectOf, type Size } from '../ratios';
import { muxWebm, type Packet } from './webm';

export const MAX_CLIP_SECONDS = 600;

const CLIP_AREA_PX = 640 * 360;
/** The camera moves this far into the image. */
const ZOOM = 1.14;
/** A slow move over a still looks smooth at few frames a second; the slower it is, the fewer. */
export const frameMsOf = (seconds: number): number => (seconds > 40 ? 400 : 100);
const FRAMES_OF_MOVE = 60;
const WEBP_QUALITY = 68;

/** The soundtrack is constant-bitrate Opus, so its file is just packets of one size. */
const SOUNDTRACK = { file: new URL('soundtrack.bin', import.meta.url), packetMs: 40, packetBytes: 100 };

const even = (pixels: number) => 2 * Math.round(pixels / 2);

/** The pixels of a clip in that ratio. */
export function clipSize(ratio: string): Size {
  const aspect = aspectOf(ratio);
  return { width: even(Math.sqrt(CLIP_AREA_PX * aspect)), height: even(Math.sqrt(CLIP_AREA_PX / aspect)) };
}

/** A camera that moves into the image of a seed and back, without end. */
export function createFilm(seed: string, size: Size) {
  const still = paint(seed, {
    width: Math.round(size.width * ZOOM),
    height: Math.round(size.height * ZOOM),
  }).canvas;
  const [towardsX, towardsY] = [0.3 + (seed.length % 5) * 0.1, 0.45];
  return (frame: number, canvas: Canvas = createCanvas(size.width, size.height)): Canvas => {
    const turn = frame % (2 * FRAMES_OF_MOVE);
    const share = Math.min(turn, 2 * FRAMES_OF_MOVE - turn) / FRAMES_OF_MOVE;
    const scale = 1 / (1 + (ZOOM - 1) * share * share * (3 - 2 * share));
    const [width, height] = [still.width * scale, still.height * scale];
    canvas
      .getContext('2d')
      .drawImage(
        still,
        (still.width - width) * towardsX,
        (still.height - height) * towardsY,
        width,
        height,
        0,
        0,
        canvas.width,
        canvas.height,
      );
    return canvas;
  };
}

/** A lossy WebP holds one key frame of VP8, which is also what a WebM of that codec is made of. */
async function encodeFrame(canvas: Canvas): Promise<Buffer> {
  const file = await canvas.encode('webp', WEBP_QUALITY);
  const start = file.indexOf('VP8 ');
  return file.subarray(start + 8, start + 8 + file.readUInt32LE(start + 4));
}

export async function renderClip(
  seed: string,
  size: Size,
  seconds: number,
): Promise<Uint8Array<ArrayBuffer>> {
  const durationMs = Math.round(seconds * 1000);
  const frameMs = frameMsOf(seconds);
  const frameCount = Math.ceil(durationMs / frameMs);
  const film = createFilm(seed, size);
  const frames = await Promise.all(
    Array.from({ length: Math.min(frameCount, FRAMES_OF_MOVE + 1) }, (_, frame) => encodeFrame(film(frame))),
  );
  const wayBack = frames.slice(1, -1).reverse();
  const repeat = (track: Packet['track'], source: Buffer[], stepMs: number) =>
    Array.from({ length: Math.ceil(durationMs / stepMs) }, (_, index): Packet => {
      return { track, timeMs: index * stepMs, data: source[index % source.length]! };
    });
  const packets = [
    ...repeat('video', [...frames, ...wayBack], frameMs),
    ...repeat('audio', readSoundtrack(), SOUNDTRACK.packetMs),
  ].sort((a, b) => a.timeMs - b.timeMs);
  return muxWebm(packets, size, durationMs);
}

function readSoundtrack(): Buffer[] {
  const { file, packetBytes } = SOUNDTRACK;
  const bytes = readFileSync(file);
  return Array.from({ length: bytes.length / packetBytes }, (_, index) =>
    bytes.subarray(index * packetBytes, (index + 1) * packetBytes),
  );
}
