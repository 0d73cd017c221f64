import { latestOnly } from '@/lib/async/latestOnly';
import { succeeds } from '@/lib/async/succeeds';
import { deletePlayerQueue, listPlayerQueueSummaries } from '@/services/music/musicLibrary';
import {
  listFavoritePlaylists,
  listMyPlaylists,
  onPlaylistChange,
  type UserPlaylist,
} from '@/services/music/playlists';
import { HOT_QUEUE_ID, isPlaylistQueueId, normalizeQueue } from '@/services/music/tracks/queue';
import {
  queueShellFromFavoritePlaylist,
  queueShellFromPlaylist,
  queueShellFromServerSummary,
} from '@/services/music/tracks/queueRecords';
import type { PlayerSession } from '../core/session';
import type { PlayerQueue } from '../model/track';
import { readPlayerState, rememberOwnPlaylists } from './deviceStorage';
import { type QueueContents, readHotQueue } from './queueContents';
import type { QueueList } from './queueList';
import { withRetries } from './scheduling';

const FAVORITES_PAGE_SIZE = 100;

export type Catalogs = ReturnType<typeof createCatalogs>;

/** Loads the catalogues of queues. None of these functions rejects or shows an error. */
export function createCatalogs(session: PlayerSession, list: QueueList, contents: QueueContents) {
  /**
   * The ids of own and favourite playlists. Their tracks come from the playlist instead of a stored queue.
   */
  const playlistIds = new Set<string>();
  let hasOwnPlaylists = false;
  const changesHere = latestOnly();
  session.onEnd(onPlaylistChange(changesHere.end));

  /** What the user has changed during the request is newer than its answer. */
  async function readOwnPlaylists(): Promise<UserPlaylist[]> {
    const isUnchanged = changesHere.watch();
    const playlists = await listMyPlaylists();
    // The next account must not store them as its own.
    session.signal.throwIfAborted();
    return isUnchanged() ? playlists : readOwnPlaylists();
  }

  async function mergeOwnPlaylists(): Promise<void> {
    const shells = (await readOwnPlaylists()).map(queueShellFromPlaylist);
    for (const id of rememberOwnPlaylists(shells)) playlistIds.delete(id);
    for (const { id } of shells) playlistIds.add(id);
    hasOwnPlaylists = true;
    list.merge(shells);
    const liked = shells.find(({ kind }) => kind === 'liked');
    if (!liked) return;
    session.setStatus({ likedPlaylistId: liked.id });
    void contents.hydrateQueue(liked.id);
  }

  async function mergeFavorites(): Promise<void> {
    const { data } = await listFavoritePlaylists({ pageSize: FAVORITES_PAGE_SIZE });
    const shells = data.filter(({ song_count }) => song_count > 0).map(queueShellFromFavoritePlaylist);
    for (const { id } of shells) playlistIds.add(id);
    list.merge(shells);
  }

  async function mergeServerQueues(): Promise<void> {
    const stored = await listPlayerQueueSummaries();
    const own = rememberOwnPlaylists();
    // Earlier versions have stored copies of own playlists, which come back after a deletion.
    for (const { id } of stored) if (own.has(id)) void succeeds(deletePlayerQueue(id));
    // The server also stores yesterday's hot queue, which must not replace today's.
    const summaries = stored.filter(
      ({ id }) => isPlaylistQueueId(id) && !playlistIds.has(id) && !own.has(id),
    );
    for (const summary of summaries) contents.addServerStored(summary);
    const shells = summaries.flatMap((summary) => queueShellFromServerSummary(summary) ?? []);
    list.merge(shells);
    const activeQueueId = readPlayerState()?.activeQueueId;
    const lastActive = shells.find(({ id }) => id === activeQueueId);
    if (lastActive) await contents.mergeWithTracks(lastActive);
  }

  /** The device's copy of a playlist may come from before its deletion on another device. */
  function dropDeletedPlaylists(): void {
    if (!hasOwnPlaylists) return;
    const { activeQueueId, viewQueueId } = session.state();
    const own = rememberOwnPlaylists();
    const isKept = ({ id }: PlayerQueue) => playlistIds.has(id) || !own.has(id) || id === activeQueueId;
    list.inBackground(() => {
      list.replaceAll(list.all().filter(isKept));
      if (viewQueueId && !list.find(viewQueueId)) session.setState({ viewQueueId: activeQueueId });
    });
  }

  return {
    dropDeletedPlaylists,

    /** Takes over what other devices have changed of the own playlists. Without a connection nothing changes. */
    async refreshOwnPlaylists(): Promise<void> {
      if (!(await succeeds(mergeOwnPlaylists()))) return;
      dropDeletedPlaylists();
      await contents.refreshOwnPlaylists();
    },

    /** Resolves after the first attempt, so that the later stages don't wait for the retries. */
    loadOwnPlaylists: () =>
      new Promise<void>((resolve) => {
        withRetries(session, mergeOwnPlaylists, (error) => {
          console.warn('[MusicPlayer] 个人歌单目录首次加载失败，将后台重试', error);
          resolve();
        }).then(resolve, (error: unknown) => {
          if (!session.signal.aborted) console.error('[MusicPlayer] 个人歌单目录多次重试后仍加载失败', error);
        });
      }),

    loadFavorites: () => withRetries(session, mergeFavorites).catch(() => {}),
    loadServerQueues: () => withRetries(session, mergeServerQueues).catch(() => {}),

    hydrateLastActivePlaylist(): void {
      const id = readPlayerState()?.activeQueueId;
      if (id && playlistIds.has(id)) void contents.hydrateQueue(id);
    },

    async loadHotQueue(): Promise<void> {
      const fresh = await readHotQueue();
      const queue = fresh?.tracks.length ? fresh : list.find(HOT_QUEUE_ID);
      list.inBackground(() => list.put(queue ?? normalizeQueue({ id: HOT_QUEUE_ID, name: '热门30' })));
      list.mark('unreadQueueIds', HOT_QUEUE_ID, !fresh);
      session.setStatus({ hotQueueLoaded: true });
    },
  };
}
