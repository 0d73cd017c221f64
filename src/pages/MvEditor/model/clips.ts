/** The geometry of clips on the timeline. All times are in seconds. */
import { clamp } from '@/lib/numbers';
import {
  clampRate,
  clipEndTime,
  clipPlayedDuration,
  type MvTimelineClip,
} from '@/services/mv/model/timeline/timeline';

type Clips = readonly MvTimelineClip[];

/** Splitting and stretching never make a clip shorter than this. */
const SHORTEST_CLIP_SECONDS = 0.25;
const SNAP_SECONDS = 0.12;
const SAME_TIME_SECONDS = 0.001;

const roundTo = (value: number, decimals: number): number =>
  Math.round(value * 10 ** decimals) / 10 ** decimals;

export const clipRate = (clip: MvTimelineClip): number => clip.playback_rate || 1;

export const sourceLength = (clip: MvTimelineClip): number => clip.trim_out - clip.trim_in;

/** The time in the clip's video that is shown `offset` seconds after the clip's start. */
export const clipSourceTime = (clip: MvTimelineClip, offset: number): number =>
  clip.trim_in + Math.max(0, offset) * clipRate(clip);

export const clipById = (clips: Clips, id: string) => clips.find((clip) => clip.clip_id === id);

export const inTimelineOrder = (clips: Clips): MvTimelineClip[] =>
  [...clips].sort((a, b) => a.start - b.start || a.track - b.track);

export const replaceClip = (clips: Clips, id: string, ...pieces: MvTimelineClip[]): MvTimelineClip[] =>
  clips.flatMap((clip) => (clip.clip_id === id ? pieces : clip));

/** If clips overlap, the one on the upper track is shown. On the same track, it is the first in the list. */
export function clipAt(clips: Clips, time: number): MvTimelineClip | undefined {
  const covering = clips.filter((clip) => clip.start <= time && time < clipEndTime(clip));
  return covering.find(({ track }) => track === 0) ?? covering[0];
}

/**
 * The clip's new start, or null if it can't move in that direction. Both of its ends snap to the edges of
 * other clips ahead of them.
 */
export function nudgedStart(clips: Clips, clip: MvTimelineClip, by: number, songEnd: number): number | null {
  const length = clipPlayedDuration(clip);
  const latestStart = Math.max(0, songEnd - length);
  const target = clamp(roundTo(clip.start + by, 1), 0, latestStart);
  if (target === clip.start) return null;

  const edges = clips.filter((other) => other !== clip).flatMap((other) => [other.start, clipEndTime(other)]);
  const edgeNear = (from: number, to: number) =>
    edges.find(
      (edge) => Math.abs(edge - to) <= SNAP_SECONDS && (edge - from) * Math.sign(by) > SAME_TIME_SECONDS,
    );
  const endEdge = edgeNear(clip.start + length, target + length);
  const start = edgeNear(clip.start, target) ?? (endEdge === undefined ? target : endEdge - length);
  return clamp(roundTo(start, 3), 0, latestStart);
}

export const canSplitAt = (clip: MvTimelineClip, time: number): boolean =>
  time - clip.start >= SHORTEST_CLIP_SECONDS && clipEndTime(clip) - time >= SHORTEST_CLIP_SECONDS;

export function splitClip(clip: MvTimelineClip, time: number, rightId: string) {
  const cut = clipSourceTime(clip, time - clip.start);
  return {
    left: { ...clip, trim_out: cut },
    right: { ...clip, clip_id: rightId, start: time, trim_in: cut },
  };
}

/** The maximum length of the clip: up to the next clip on the same track, or else to the song's end. */
export function roomForClip(clips: Clips, clip: MvTimelineClip, songEnd: number): number {
  const next = inTimelineOrder(clips).find(({ track, start }) => track === clip.track && start > clip.start);
  return (next ? Math.max(clipEndTime(clip), next.start) : songEnd) - clip.start;
}

/**
 * Sets the playback rate so that the clip plays for `length`, within the available room and the rate limits.
 */
export function stretchClip(clip: MvTimelineClip, length: number, room: number): MvTimelineClip {
  const played = Math.max(SHORTEST_CLIP_SECONDS, Math.min(length, room));
  return { ...clip, playback_rate: roundTo(clampRate(sourceLength(clip) / played), 3) };
}
