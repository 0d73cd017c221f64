/*
 * Renders an edited film to WebM. `renderMontage` opens the images of each task as cuts, lets
 * `frameTimes` choose the moments that need a frame, draws each with `drawMontage`, and muxes the
 * encoded frames with the song. `drawMontage` depends only on its arguments, so frames can be
 * drawn in any order; it paints background, clips and subtitle on top of each other.
 */
import { type Canvas, createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import { clipAt, clipSourceTime } from '@/pages/MvEditor/model/clips';
import { cueAt } from '@/pages/MvEditor/model/cueEdits';
import { activeTransition } from '@/pages/MvEditor/model/preview';
import { movingParts } from '@/services/mv/model/timeline/subtitleMotion';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { clipEndTime, type MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import type { MvTransition, MvTransitionType } from '@/services/mv/model/timeline/transitions';
import { decodeAudio } from '../decodeAudio';
import { seededRandom } from '../random';
import type { Size } from '../ratios';
import { drawCaption } from './captions';
import type { CutList, Reel } from './cuts';
import { type Cut, clipSize, encodeFrame, FRAME_MS, frameAt, frameMsOf } from './film';
import { openReel } from './reels';
import { encodeOpus } from './soundtrack';
import { type Frame, muxWebm } from './webm';

/** A finished MV: clips on a timeline as in the editor, with a song and its lyrics. */
export interface Montage {
  ratio: string;
  seconds: number;
  timeline: MvTimelineClip[];
  transitions: MvTransition[];
  subtitles: MvSubtitle[];
  /** What the video of each task shows. */
  cuts: Record<string, CutList>;
  /** Empty for a silent film. */
  songUrl: string;
}

const BACKGROUND = '#0F1011';
/** During a transition, the outgoing clip shows its last frame. */
const LAST_FRAME_SECONDS = 1 / 24;
const DISSOLVE_CELLS = { columns: 32, rows: 18 };
/** Subtitles that move for longer get fewer frames, because each takes time to encode. */
const LONG_MOVE = { fromSeconds: 1, frameMs: 200 };
/** The canvases of this many frames are in memory at a time. */
const FRAMES_AT_ONCE = 16;

type Draw = (picture: Canvas | undefined, opacity?: number, zoom?: number) => void;

function dissolveCells(ctx: SKRSContext2D, { width, height }: Size, progress: number): void {
  // The same seed gives each cell the same number in every frame, so a cell that has appeared
  // stays while `progress` grows. At 0.25, about a quarter of the 576 cells are open.
  const random = seededRandom('dissolve');
  const { columns, rows } = DISSOLVE_CELLS;
  ctx.beginPath();
  for (let cell = 0; cell < columns * rows; cell++) {
    if (random() > progress) continue;
    const [column, row] = [cell % columns, Math.floor(cell / columns)];
    ctx.rect((column * width) / columns, (row * height) / rows, width / columns, height / rows);
  }
  ctx.clip();
}

/** Draws the incoming clip over the outgoing one. */
const TRANSITIONS: Record<
  MvTransitionType,
  (draw: Draw, to: Canvas, progress: number, ctx: SKRSContext2D, size: Size) => void
> = {
  fade: (draw, to, progress) => draw(to, progress),
  zoom: (draw, to, progress) => draw(to, progress, 0.88 + 0.12 * progress),
  'wipe-left'(draw, to, progress, ctx, { width, height }) {
    ctx.beginPath();
    ctx.rect(0, 0, width * progress, height);
    ctx.clip();
    draw(to);
  },
  dissolve(draw, to, progress, ctx, size) {
    dissolveCells(ctx, size, progress);
    draw(to);
  },
};

/** What the editor's stage shows at the given time. */
export function drawMontage(montage: Montage, videos: Map<string, Cut[]>, size: Size, time: number): Canvas {
  const { timeline, transitions, subtitles } = montage;
  const { width, height } = size;
  const canvas = createCanvas(width, height);
  const ctx = canvas.getContext('2d');
  ctx.fillStyle = BACKGROUND;
  ctx.fillRect(0, 0, width, height);
  // Without a picture, what is below stays visible, such as the background between clips.
  const draw: Draw = (picture, opacity = 1, zoom = 1) => {
    if (!picture) return;
    ctx.globalAlpha = opacity;
    const [across, down] = [width * zoom, height * zoom];
    ctx.drawImage(picture, (width - across) / 2, (height - down) / 2, across, down);
  };
  // Each clip's task needs an entry in `videos`, or `frameAt` throws.
  const frameOf = (clip: MvTimelineClip, sourceTime: number) =>
    frameAt(videos.get(clip.task_id)!, size, sourceTime);

  const transition = activeTransition(transitions, timeline, time);
  // During a transition, the incoming clip is the current one, and the outgoing one is drawn below
  // it.
  const clip = transition?.to ?? clipAt(timeline, time);
  const shown = clip && frameOf(clip, clipSourceTime(clip, time - clip.start));
  // Keeps the clip region and opacity of a transition away from the subtitle.
  ctx.save();
  if (transition && shown) {
    const { from, type, progress } = transition;
    // For a clip trimmed at 5 seconds, this is the frame at about 4.96, but never one before
    // `trim_in`.
    const lastFrame = from && frameOf(from, Math.max(from.trim_in, from.trim_out - LAST_FRAME_SECONDS));
    // In a zoom, the outgoing picture grows from 1 to 1.08 while the incoming one grows from 0.88
    // to 1.
    draw(lastFrame, 1, type === 'zoom' ? 1 + 0.08 * progress : 1);
    TRANSITIONS[type](draw, shown, progress, ctx, size);
  } else draw(shown);
  ctx.restore();

  const cue = cueAt(subtitles, time);
  if (cue) drawCaption(ctx, size, cue, time);
  return canvas;
}

/** At a steady rate, more often while something moves fast, and wherever something changes in between. */
function frameTimes({ seconds, timeline, transitions, subtitles }: Montage): number[] {
  const endMs = seconds * 1000;
  // At multiples of the step, so that all rates share their frames.
  const every = (fromMs: number, toMs: number, stepMs: number) =>
    Array.from(
      { length: Math.ceil((toMs - fromMs) / stepMs) },
      (_, index) => (Math.ceil(fromMs / stepMs) + index) * stepMs,
    );
  // `every` starts at the first multiple of the step that isn't before `fromMs`: from 250 to 600
  // in steps of 100 gives 300, 400, 500 and 600. The exact starts and ends are added separately.
  const times = [
    ...every(0, endMs, frameMsOf(seconds)),
    ...timeline.flatMap((clip) => [clip.start * 1000, clipEndTime(clip) * 1000]),
    ...subtitles.flatMap(movingParts).flatMap(({ start, end }) => {
      const stepMs = end - start > LONG_MOVE.fromSeconds ? LONG_MOVE.frameMs : FRAME_MS;
      return [start * 1000, end * 1000, ...every(start * 1000, end * 1000, stepMs)];
    }),
    ...transitions.flatMap(({ to_clip_id, duration }) => {
      // A transition begins with its incoming clip, which must be on the timeline, or this throws.
      const startMs = timeline.find(({ clip_id }) => clip_id === to_clip_id)!.start * 1000;
      return every(startMs, startMs + duration * 1000, FRAME_MS);
    }),
  ];
  // Rounding up to whole milliseconds puts a frame at or just after the change it shows, not
  // before it: 1333.3 becomes 1334. Times that coincide are merged, and those at the end or later
  // are dropped.
  return [...new Set(times.map(Math.ceil))].filter((ms) => ms < endMs).sort((a, b) => a - b);
}

export async function renderMontage(
  montage: Montage,
  images: Reel['images'],
  song: Uint8Array<ArrayBuffer> | undefined,
): Promise<Uint8Array<ArrayBuffer>> {
  const size = clipSize(montage.ratio);
  const videos = new Map<string, Cut[]>();
  for (const [taskId, cuts] of Object.entries(montage.cuts)) {
    // The task's ID is the seed of the image that replaces unreadable ones.
    videos.set(taskId, await openReel({ size, cuts, images, seed: taskId }));
  }
  const times = frameTimes(montage);
  const frames: Frame[] = [];
  // The number of finished frames is also the position in `times`. `Promise.all` keeps the order
  // of its input, so the timestamps stay ascending even if a later frame is encoded first.
  while (frames.length < times.length) {
    const some = times.slice(frames.length, frames.length + FRAMES_AT_ONCE).map(async (timeMs) => {
      return { timeMs, data: await encodeFrame(drawMontage(montage, videos, size, timeMs / 1000)) };
    });
    frames.push(...(await Promise.all(some)));
  }
  // Without a song, a single empty channel is encoded for the whole duration, which gives silence.
  const sound = song ? await decodeAudio(song) : [new Float32Array()];
  return muxWebm(frames, encodeOpus(sound, montage.seconds), size, montage.seconds);
}
