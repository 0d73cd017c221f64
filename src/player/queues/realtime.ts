import { latestOnly } from '@/lib/async/latestOnly';
import { watchInserts } from '@/platform/rowInserts';
import { invalidateMusicLibraryCache } from '@/services/music/musicLibraryCache';
import { isPlaylistQueueId } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import type { QueueContents } from './queueContents';
import type { QueueList } from './queueList';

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
        const reloads = latestOnly();
        const unsubscribe = watchInserts(
          { topic: topicPrefix + id, table: 'playlist_songs', filter: `playlist_id=eq.${id}`, event: '*' },
          () => {
            invalidateMusicLibraryCache();
            void contents.refreshPlaylistQueue(id, reloads.begin());
          },
        );
        return () => {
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
    return queue && !queue.kind && isPlaylistQueueId(queue.id) ? queue.id : null;
  });
}
