import { succeeds } from '@/lib/async/succeeds';
import { getCachedQuery } from '@/services/api/accountQueryCache';
import { addTrialTrack } from '@/services/music/musicLibrary';
import { mergeTracks, mergeTrackWithLibraryRow, tracksDiffer } from '@/services/music/tracks/mergeTrack';
import { TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import { resolvePlayback } from '@/services/music/tracks/resolvePlayback';
import { isSameTrack } from '../model/identity';
import { needsTrackDetails } from '../model/playbackNeeds';
import type { Track } from '../model/track';
import type { QueueList } from '../queues/queueList';
import type { PlayerSession } from './session';

export const DETAILS_FRESH_MS = 300_000;
/** A song is in several queues, so the rows are kept by song. */
export const DETAILS_CACHE = 'track-details:';

/** The track merged with its library row, or null when that adds nothing. Rejects when offline. */
export async function fetchTrackDetails(track: Track): Promise<Track | null> {
  const row = await getCachedQuery(
    DETAILS_CACHE + (track.libraryId || track.id),
    () => resolvePlayback(track, { includeMetadata: true }),
    { freshForMs: DETAILS_FRESH_MS, staleForMs: DETAILS_FRESH_MS },
  );
  const detailed = row && mergeTrackWithLibraryRow(track, row, false);
  return detailed && tracksDiffer(track, detailed) ? detailed : null;
}

/** Keeps the audio URL, and returns the same object if nothing changes. */
export function withDetails(track: Track, detailed: Track | undefined): Track {
  if (!detailed || !isSameTrack(track, detailed)) return track;
  const merged = mergeTracks(track, detailed, false);
  return tracksDiffer(track, merged) ? merged : track;
}

/** Returns the function that completes a started track's lyrics, cover, author and work fields. */
export function createDetailsLoader(session: PlayerSession, list: QueueList) {
  return async function loadDetails(track: Track): Promise<void> {
    if (!needsTrackDetails(track)) return;
    const queueId = session.state().activeQueueId;

    const detailed = await fetchTrackDetails(track).catch(() => null);
    if (!detailed || session.signal.aborted) return;

    const shown = session.state().track;
    if (shown) session.setState({ track: withDetails(shown, detailed) });
    list.updateTracks(queueId, (entry) => withDetails(entry, detailed));
    // Syncing a song that was removed meanwhile would add it again.
    const isAuditioned =
      queueId === TRIAL_QUEUE_ID && list.find(queueId)?.tracks.some((entry) => isSameTrack(entry, detailed));
    if (isAuditioned) await succeeds(addTrialTrack(detailed));
  };
}
