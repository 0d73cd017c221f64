import { clamp } from '@/lib/numbers';
import { isSameTrack } from './identity';
import type { PlayerState, RepeatMode } from './playerState';
import type { PlayerQueue, QueueKind, Track } from './track';

export interface QueuePosition {
  queue: PlayerQueue;
  index: number;
}

export type Direction = 1 | -1;

type Selection = Pick<PlayerState, 'queues' | 'activeQueueId' | 'viewQueueId' | 'queueIndex'>;

export const findQueue = (queues: readonly PlayerQueue[], id: string | null): PlayerQueue | undefined =>
  queues.find((queue) => queue.id === id);

export const indexOfTrack = (tracks: readonly Track[], track: Track | null | undefined): number =>
  tracks.findIndex((entry) => isSameTrack(entry, track));

export const isInLikedQueue = (queues: readonly PlayerQueue[], track: Track | null): boolean =>
  queues.some(({ kind, tracks }) => kind === 'liked' && indexOfTrack(tracks, track) >= 0);

/** The index clamped into the queue; undefined for a queue without tracks. */
export const positionIn = (queue: PlayerQueue | undefined, index: number): QueuePosition | undefined =>
  queue?.tracks.length ? { queue, index: clamp(index, 0, queue.tracks.length - 1) } : undefined;

/** The start of the first queue with tracks, trying the kinds in the given order. */
export function startOfKind(
  queues: readonly PlayerQueue[],
  ...kinds: QueueKind[]
): QueuePosition | undefined {
  const candidates = kinds.flatMap((kind) => queues.filter((queue) => queue.kind === kind));
  const queue = candidates.find(({ tracks }) => tracks.length > 0);
  return positionIn(queue, 0);
}

/** The song that the play button starts while no track is loaded. */
export function pickResumeTarget(selection: Selection): QueuePosition | undefined {
  const { queues, activeQueueId, viewQueueId, queueIndex } = selection;
  const active = findQueue(queues, activeQueueId);
  if (active?.tracks[queueIndex]) return { queue: active, index: queueIndex };
  return positionIn(findQueue(queues, viewQueueId), queueIndex) ?? startOfKind(queues, 'liked', 'trial');
}

/** Whether the playing song was removed from its queue. Then `queueIndex` is that of the song after it. */
export function wasRemoved(state: Pick<PlayerState, 'queues' | 'activeQueueId' | 'queueIndex' | 'track'>) {
  const entry = findQueue(state.queues, state.activeQueueId)?.tracks[state.queueIndex];
  return state.track !== null && !isSameTrack(entry, state.track);
}

/** The neighbour of `index`, wrapping at both ends; in shuffle mode any other track. */
export function stepIndex(
  index: number,
  length: number,
  direction: Direction,
  mode: RepeatMode,
  isRemoved = false,
): number {
  if (mode !== 'shuffle' || length < 2) {
    return isRemoved && direction > 0 ? index : (index + direction + length) % length;
  }
  if (index < 0 || isRemoved) return Math.floor(Math.random() * length);
  return (index + 1 + Math.floor(Math.random() * (length - 1))) % length;
}

/**
 * The selected index after the queue's tracks were replaced: that of the playing song, else that of the entry
 * that was selected, else that of the entry after it.
 */
export function indexAfterReplacement(
  before: readonly Track[],
  after: readonly Track[],
  index: number,
  current: Track | null,
): number {
  const found = [current, before[index]].map((track) => indexOfTrack(after, track));
  const next = index < after.length ? index : Math.min(0, after.length - 1);
  return found.find((position) => position >= 0) ?? next;
}

/** The tracks that the native player accepts: those with a URL, and always the target. */
export function playableQueue(tracks: readonly Track[], target: Track): { tracks: Track[]; index: number } {
  const playable = tracks.filter((track) => track.audioUrl.trim() !== '' || isSameTrack(track, target));
  return { tracks: playable, index: indexOfTrack(playable, target) };
}
