import { mapWithConcurrency } from '@/lib/async/mapWithConcurrency';
import { singleFlight } from '@/lib/async/singleFlight';
import { onWake } from '@/lib/dom/wakeEvents';
import { invalidateCachedQueries } from '@/services/api/accountQueryCache';
import { fetchChartPlacement } from '@/services/music/musicCharts';
import { getPlayerQueue } from '@/services/music/musicLibrary';
import { getPlaylist, getPublishedPlaylist } from '@/services/music/playlists';
import {
  HOT_QUEUE_ID,
  isPlaylistQueueId,
  normalizeQueue,
  shuffleTracks,
} from '@/services/music/tracks/queue';
import {
  queueFromFavoritePlaylist,
  queueFromPlaylist,
  queueFromServerQueue,
} from '@/services/music/tracks/queueRecords';
import { trackFromChartItem } from '@/services/music/tracks/songRows';
import type { PlayerSession } from '../core/session';
import { DETAILS_FRESH_MS, fetchTrackDetails, withDetails } from '../core/trackDetails';
import type { PlayerQueue, Track } from '../model/track';
import { trimmedString } from '../model/values';
import { rememberOwnPlaylists } from './deviceStorage';
import type { QueueList } from './queueList';

const METADATA_CONCURRENCY = 3;
const HOT_QUEUE_SIZE = 30;

/** Null removes the track. */
type TrackUpdate = (track: Track) => Track | null;

const withUpdate = (queue: PlayerQueue, update: TrackUpdate): PlayerQueue => ({
  ...queue,
  tracks: queue.tracks.flatMap((track) => update(track) ?? []),
});

const lacksListMetadata = (track: Track): boolean =>
  !track.coverImage || track.coverThumbnail === undefined || Boolean(track.libraryId && !track.authorName);

/** A random order of the most played songs; undefined if they can't be read. */
export async function readHotQueue(): Promise<PlayerQueue | undefined> {
  invalidateCachedQueries('music-chart-placement:music:hot_tracks');
  const chart = await fetchChartPlacement('music', 'hot_tracks');
  const songs = chart?.items.filter((item) => item.item_type === 'song' && trimmedString(item.audio_url));
  const tracks = songs && shuffleTracks(songs.slice(0, HOT_QUEUE_SIZE).map(trackFromChartItem));
  return tracks && normalizeQueue({ id: HOT_QUEUE_ID, name: '热门30', tracks });
}

export type QueueContents = ReturnType<typeof createQueueContents>;

/**
 * Catalogues list queues without their tracks. This fetches the tracks, and their covers,
 * when they are needed.
 */
export function createQueueContents(session: PlayerSession, list: QueueList) {
  /** Summaries of the queues that exist only as the server's stored copy, by id. */
  const serverStored = new Map<string, unknown>();
  const loaded = new Map<string, PlayerQueue>();
  const loads = new Map<string, Promise<PlayerQueue | null>>();
  const hydrated = new Set<string>();
  const hydrations = new Map<string, Promise<void>>();
  const metadataRefreshedAt = new Map<string, number>();
  const updates: TrackUpdate[] = [];

  const isViewed = (id: string) => session.state().viewQueueId === id && !session.signal.aborted;

  async function fetchQueue({ id, kind }: PlayerQueue): Promise<PlayerQueue | undefined> {
    if (serverStored.has(id)) {
      return queueFromServerQueue(serverStored.get(id)) ?? queueFromServerQueue(await getPlayerQueue(id));
    }
    if (id === HOT_QUEUE_ID) return readHotQueue();
    if (kind === 'favorite') return queueFromFavoritePlaylist(await getPublishedPlaylist(id));
    return isPlaylistQueueId(id) ? queueFromPlaylist(await getPlaylist(id)) : undefined;
  }

  /** The queue with its tracks, or null. Doesn't change the list. */
  async function loadQueueTracks(id: string, fallback?: PlayerQueue): Promise<PlayerQueue | null> {
    const shell = list.find(id) ?? fallback;
    if (loaded.has(id) || !shell || session.signal.aborted) return loaded.get(id) ?? null;
    return singleFlight(loads, id, async () => {
      const known = updates.length;
      const queue = await fetchQueue(shell).catch(() => undefined);
      // A reload that finished meanwhile is newer.
      if (queue && !loaded.has(id)) loaded.set(id, updates.slice(known).reduce(withUpdate, queue));
      return loaded.get(id) ?? null;
    });
  }

  async function refreshMetadata(id: string): Promise<void> {
    if (Date.now() - (metadataRefreshedAt.get(id) ?? 0) < DETAILS_FRESH_MS) return;
    const incomplete = list.find(id)?.tracks.filter(lacksListMetadata) ?? [];
    const details = new Map<string, Track>();
    await mapWithConcurrency(incomplete, METADATA_CONCURRENCY, async (track) => {
      const detailed = isViewed(id) && (await fetchTrackDetails(track));
      if (detailed) details.set(track.id, detailed);
    });
    if (incomplete.length === 0 || isViewed(id)) metadataRefreshedAt.set(id, Date.now());
    list.inBackground(() => list.updateTracks(id, (track) => withDetails(track, details.get(track.id))));
  }

  async function hydrate(id: string): Promise<void> {
    const shell = list.find(id);
    if (!shell) return;
    const isUnread = isPlaylistQueueId(id) || session.state().unreadQueueIds.includes(id);
    if (isUnread && !hydrated.has(id)) {
      list.mark('loadingQueueIds', id, shell.tracks.length === 0 && !loaded.has(id));
      // A prefetch that began before the line was back may still fail.
      await loads.get(id);
      const queue = await loadQueueTracks(id);
      list.mark('unreadQueueIds', id, !queue);
      const isListed = queue && list.find(id);
      if (isListed) {
        hydrated.add(id);
        list.put(queue);
      }
      list.mark('loadingQueueIds', id, false);
      if (!isListed) return;
    }
    await refreshMetadata(id);
  }

  /** Lists a queue that a page has just passed in, which is newer than what was fetched before. */
  function adopt(queue: PlayerQueue): void {
    if (queue.tracks.length > 0) {
      loaded.set(queue.id, queue);
      hydrated.add(queue.id);
    }
    list.put(queue);
  }

  /**
   * Calls for the same queue never overlap. A later call loads what an earlier one skipped because the
   * queue wasn't viewed.
   */
  async function hydrateQueue(id: string): Promise<void> {
    await hydrations.get(id);
    await singleFlight(hydrations, id, () => hydrate(id));
  }

  /** Reloads the name and songs of an own playlist. A failure changes nothing. */
  async function refreshPlaylistQueue(id: string, isStillWanted = () => true): Promise<void> {
    const fresh = await getPlaylist(id).then(queueFromPlaylist, () => null);
    if (!fresh || !isStillWanted()) return;
    loaded.set(id, fresh);
    const held = list.find(id);
    if (held) list.put({ ...held, name: fresh.name, tracks: fresh.tracks });
  }

  /** Reloads the liked, the active and the viewed playlist; the others are loaded again when they are viewed. */
  async function refreshOwnPlaylists(): Promise<void> {
    const own = rememberOwnPlaylists();
    const { activeQueueId, viewQueueId } = session.state();
    const isInUse = ({ id, kind }: PlayerQueue) =>
      hydrated.has(id) && (kind === 'liked' || id === activeQueueId || id === viewQueueId);
    const inUse = list.all().filter((queue) => own.has(queue.id) && isInUse(queue));
    for (const id of own) {
      if (inUse.some((queue) => queue.id === id)) continue;
      loaded.delete(id);
      hydrated.delete(id);
    }
    // What the user changes during the request is newer than its answer.
    await Promise.all(
      inUse.map((queue) => refreshPlaylistQueue(queue.id, () => list.find(queue.id) === queue)),
    );
  }

  /** Changes or removes the track in every queue, also in those that were prefetched or are still loading. */
  function updateTracks(update: TrackUpdate): void {
    updates.push(update);
    for (const [id, queue] of loaded) loaded.set(id, withUpdate(queue, update));
    for (const { id } of list.all()) list.updateTracks(id, update);
  }

  session.watch(
    () => [session.state().viewMode, session.state().viewQueueId],
    () => {
      const { viewMode, viewQueueId } = session.state();
      if (viewMode === 'list' && viewQueueId) void hydrateQueue(viewQueueId);
    },
  );

  const rereadViewedQueue = () => {
    const { unreadQueueIds, viewQueueId } = session.state();
    if (viewQueueId && unreadQueueIds.includes(viewQueueId)) void hydrateQueue(viewQueueId);
  };
  session.onEnd(onWake(['online', 'visible'], rereadViewedQueue));

  return {
    isLoaded: (id: string) => loaded.has(id),
    loadQueueTracks,
    hydrateQueue,
    adopt,
    refreshPlaylistQueue,
    refreshOwnPlaylists,
    updateTracks,
    addServerStored: (summary: { id: string }) => void serverStored.set(summary.id, summary),

    /** Adds a queue with its tracks to the list, unless it has some there already. */
    async mergeWithTracks(shell: PlayerQueue): Promise<void> {
      const queue = await loadQueueTracks(shell.id, shell);
      if (!queue) return;
      hydrated.add(queue.id);
      list.merge([queue]);
    },
  };
}
