/** Determines what the preview stage shows at a given time, and which of its two decoders plays it. */
import { clamp } from '@/lib/numbers';
import { isRecord } from '@/lib/values';
import type { MvClipTask } from '@/services/mv/model/clips/clipTask';
import { toFiniteNumber } from '@/services/mv/model/fields';
import { clipEndTime, type MvTimelineClip } from '@/services/mv/model/timeline/timeline';
import type { MvTransition } from '@/services/mv/model/timeline/transitions';
import { clipById, inTimelineOrder } from './clips';

type Clips = readonly MvTimelineClip[];

export interface PreviewTask extends MvClipTask {
  /** An object URL of the copy on this device. */
  local_preview_url?: string;
  /** A copy on the device is still being looked up; `preview_url` is left out until then. */
  preview_cache_pending?: boolean;
}

const CHAIN_TOLERANCE_SECONDS = 0.05;
const NEXT_CLIP_LEAD_SECONDS = 0.01;
const DEFAULT_TILE_WIDTH_PX = 160;

/** The full-size output is used only for older tasks, which have no preview. */
export const previewVideoUrl = (task: PreviewTask): string =>
  task.local_preview_url || task.preview_url || (task.preview_status ? '' : (task.output_url ?? ''));

const continues = (before: MvTimelineClip, clip: MvTimelineClip): boolean =>
  before.task_id === clip.task_id &&
  before.track === clip.track &&
  Math.abs(clipEndTime(before) - clip.start) <= CHAIN_TOLERANCE_SECONDS &&
  Math.abs(before.trim_out - clip.trim_in) <= CHAIN_TOLERANCE_SECONDS;

/**
 * Maps clip ids to chain keys. The pieces of a split clip have the same key, so that one decoder plays them
 * without loading the video again.
 */
export function buildClipChains(clips: Clips): Map<string, string> {
  const chains = new Map<string, string>();
  const ordered = inTimelineOrder(clips);
  for (const [index, clip] of ordered.entries()) {
    const predecessor = ordered.slice(0, index).findLast((before) => continues(before, clip));
    chains.set(clip.clip_id, chains.get(predecessor?.clip_id ?? '') ?? clip.clip_id);
  }
  return chains;
}

/**
 * Chooses the decoders for the shown and the next clip. A decoder that has already loaded a chain keeps it.
 */
export function assignDecoders(
  held: readonly string[],
  shownKey: string,
  comingKey: string,
): [0, 1] | [1, 0] {
  const slotOf = (key: string) => (key ? held.indexOf(key) : -1);
  const isSwapped = slotOf(shownKey) === -1 ? slotOf(comingKey) === 0 : slotOf(shownKey) === 1;
  return isSwapped ? [1, 0] : [0, 1];
}

export function activeTransition(transitions: readonly MvTransition[], clips: Clips, time: number) {
  for (const transition of transitions) {
    const to = clipById(clips, transition.to_clip_id);
    if (!to || time < to.start || time >= to.start + transition.duration) continue;
    const progress = (time - to.start) / transition.duration;
    return { type: transition.type, from: clipById(clips, transition.from_clip_id), to, progress };
  }
  return undefined;
}

/** The first clip after `time` that belongs to another chain, and so needs the other decoder. */
export const nextClip = (clips: Clips, chains: ReadonlyMap<string, string>, shownKey: string, time: number) =>
  inTimelineOrder(clips).find(
    (clip) => clip.start > time + NEXT_CLIP_LEAD_SECONDS && chains.get(clip.clip_id) !== shownKey,
  );

/**
 * The fraction of the frame's width and height that a video covers when it is fitted like `object-fit:
 * contain`.
 */
export function containScale(
  { videoWidth, videoHeight }: { videoWidth: number; videoHeight: number },
  frameRatio: number,
): [number, number] {
  const ratio = videoWidth && videoHeight ? videoWidth / videoHeight : frameRatio;
  return ratio > frameRatio ? [1, frameRatio / ratio] : [ratio / frameRatio, 1];
}

/** One tile of a sprite sheet. The tiles are in row-major order. */
export interface SpriteFrame {
  url: string;
  columns: number;
  rows: number;
  column: number;
  row: number;
  tileWidth: number;
  tileHeight: number;
}

export function spriteFrameAt(task: MvClipTask | undefined, sourceTime: number): SpriteFrame | null {
  const sprite = task?.preview_metadata?.sprite;
  if (!task?.preview_sprite_url || !isRecord(sprite)) return null;
  const read = (value: unknown, least: number, fallback = 1) =>
    Math.max(least, toFiniteNumber(value) || fallback);
  const columns = read(sprite.columns, 1);
  const tileWidth = read(sprite.tile_width, 2, DEFAULT_TILE_WIDTH_PX);
  const index = clamp(
    Math.floor(sourceTime / read(sprite.interval_seconds, 0.1)),
    0,
    read(sprite.frame_count, 1) - 1,
  );
  return {
    url: task.preview_sprite_url,
    columns,
    rows: read(sprite.rows, 1),
    column: index % columns,
    row: Math.floor(index / columns),
    tileWidth,
    tileHeight: read(sprite.tile_height, 2, Math.round((tileWidth * 9) / 16)),
  };
}
