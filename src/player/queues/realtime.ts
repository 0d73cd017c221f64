/*
 * Connects the player to changes made outside it, through wake events and through database notices
 * about playlist songs. Each handler clears the library cache and then has the trial queue, the
 * catalogues or the queue contents read again, and they update the shared session. Subscriptions
 * follow the session's state, so another playlist id brings a new topic.
 */
import { latestOnly } from '@/lib/async/latestOnly';
import { onWake } from '@/lib/dom/wakeEvents';
import { watchInserts } from '@/platform/rowInserts';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import { isPlaylistQueueId } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import { withDetails } from '../core/trackDetails';
import { isSameTrack } from '../model/identity';
import type { Catalogs } from './catalogs';
import type { QueueContents } from './queueContents';
import type { QueueList } from './queueList';
import type { TrialQueue } from './trialQueue';

/** When the user returns, the queues and the current song show what other devices have changed meanwhile. */
export function refreshOnReturn(
  session: PlayerSession,
  list: QueueList,
  trial: TrialQueue,
  catalogs: Catalogs,
): void {
  async function refresh(): Promise<void> {
    if (session.status().stage !== 'ready' || session.status().closed) return;
    invalidateMusicLibraryCache();
    await Promise.all([trial.refresh(), catalogs.refreshOwnPlaylists()]);
    // Read after the loads, because the user may have changed the song meanwhile; an earlier copy
    // would bring the old one back.
    const { track } = session.state();
    const entry = list.active()?.tracks.find((listed) => isSameTrack(listed, track));
    if (track) session.setState({ track: withDetails(track, entry) });
  }
  session.onEnd(onWake(['visible'], () => void refresh()));
}

/** Keeps the liked queue, and the own playlist that the list view shows, in sync with other devices. */
export function followPlaylistChanges(
  session: PlayerSession,
  list: QueueList,
  contents: QueueContents,
): void {
  function follow(topicPrefix: string, playlistId: () => string | null): void {
    session.watch(
      () => [playlistId()],
      () => {
        const id = playlistId();
        if (!id) return;
        // Notices can come in quick succession, so each reload gets its own turn and an older
        // answer can't replace a newer one.
        const reloads = latestOnly();
        const unsubscribe = watchInserts(
          { topic: topicPrefix + id, table: 'playlist_songs', filter: `playlist_id=eq.${id}`, event: '*' },
          () => {
            invalidateMusicLibraryCache();
            void contents.refreshPlaylistQueue(id, reloads.begin());
          },
        );
        return () => {
          // Ended with the subscription, so that a late reload has no effect.
          reloads.end();
          unsubscribe();
        };
      },
    );
  }

  follow('liked-playlist-', () => (session.status().closed ? null : session.status().likedPlaylistId));

  follow('playlist-songs-', () => {
    const { viewMode, viewQueueId } = session.state();
    const queue = viewMode === 'list' ? list.find(viewQueueId) : undefined;
    // Queues with a kind are left out; the liked one is followed above.
    return queue && !queue.kind && isPlaylistQueueId(queue.id) ? queue.id : null;
  });
}
