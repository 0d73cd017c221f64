/*
 * Keeps one flag, `due`, for the current play-through. Beginning a play-through sets it for a
 * library song; a later position update that reaches the threshold clears it and sends the report.
 * Without `beginPlayThrough` nothing is counted.
 */
import { succeeds } from '@/lib/async/succeeds';
import { recordMusicLibraryPlay } from '@/services/music/musicLibrary';
import type { PlayerSession } from '../core/session';
import { playCountThresholdMs } from '../model/playbackRules';

export type PlayCounter = ReturnType<typeof createPlayCounter>;

/** Reports a library song as played, at most once for each play-through. */
export function createPlayCounter(session: PlayerSession) {
  let due = false;

  return {
    beginPlayThrough(): void {
      due = Boolean(session.state().track?.libraryId);
    },

    countPlayIfDue(positionSeconds: number, durationSeconds: number): void {
      const { track, activeQueueId, repeatMode } = session.state();
      if (!due || !track?.libraryId) return;
      // A duration that is still NaN fails this comparison, so the track's own one is used.
      const durationMs = durationSeconds > 0 ? Math.round(durationSeconds * 1000) : track.durationMs;
      const playedMs = Math.round(positionSeconds * 1000);
      if (!durationMs || playedMs < playCountThresholdMs(durationMs)) return;
      // Cleared before the request goes out, so that the next position update can't send a second
      // one. A failed report doesn't set it again.
      due = false;
      void succeeds(
        recordMusicLibraryPlay(track.libraryId, {
          source: 'player',
          trigger: 'threshold_30_percent',
          played_ms: playedMs,
          duration_ms: durationMs,
          queue_id: activeQueueId ?? undefined,
          repeat_mode: repeatMode,
        }),
      );
    },
  };
}
