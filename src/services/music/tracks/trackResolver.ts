import { singleFlight } from '@/lib/async/singleFlight';
import { needsPlaybackResolve } from '@/player/model/playbackNeeds';
import type { Track } from '@/player/model/track';
import { mergeTracks, mergeTrackWithLibraryRow } from './mergeTrack';
import { normalizeTrack } from './normalizeTrack';
import { resolvePlayback } from './resolvePlayback';

const MAX_CACHED_TRACKS = 100;

const cacheKeyOf = (track: Track): string => track.libraryId || track.vaultItemId || '';

export type TrackResolver = ReturnType<typeof createTrackResolver>;

/** Renews audio URLs and remembers the results. Signed URLs are personal: use one resolver for each account. */
export function createTrackResolver(fetchRow = resolvePlayback) {
  const cache = new Map<string, Track>();
  const requests = new Map<string, Promise<Track | null>>();

  function withCachedAudio(track: Track): Track {
    const cached = cache.get(cacheKeyOf(track));
    return cached ? mergeTracks(track, cached) : track;
  }

  /** The track with a usable URL, or null when the server has none. Rejects when it can't be reached. */
  async function resolveTrackForPlayback(source: Track, force = false): Promise<Track | null> {
    const track = normalizeTrack(source);
    const key = cacheKeyOf(track);
    if (!key) return track.audioUrl ? track : null;
    const candidate = withCachedAudio(track);
    if (!needsPlaybackResolve(candidate, force)) return candidate;

    return singleFlight(requests, key, async () => {
      const row = await fetchRow(candidate);
      if (!row) return null;
      const resolved = mergeTrackWithLibraryRow(candidate, row);
      cache.set(key, resolved);
      if (cache.size > MAX_CACHED_TRACKS) cache.delete(cache.keys().next().value!);
      return resolved;
    });
  }

  return { withCachedAudio, resolveTrackForPlayback };
}
