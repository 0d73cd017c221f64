import { succeeds } from '@/lib/async/succeeds';
import { invalidateCachedQueries } from '@/services/api/accountQueryCache';
import { addTrialTrack } from '@/services/music/musicLibrary';
import { onSongChange, type SongChange } from '@/services/music/songChanges';
import { mergeTracks } from '@/services/music/tracks/mergeTrack';
import { TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import { DETAILS_CACHE } from '../core/trackDetails';
import { isSameTrack } from '../model/identity';
import type { Track } from '../model/track';
import type { QueueContents } from './queueContents';
import type { QueueList } from './queueList';

/**
 * Updates one of the user's songs everywhere in the player after it was renamed, published or given a cover.
 */
export function followSongChanges(session: PlayerSession, list: QueueList, contents: QueueContents): void {
  function apply({ id, title, coverImage, libraryId }: SongChange): void {
    invalidateCachedQueries(DETAILS_CACHE);
    // The old thumbnail shows the former cover.
    const patch = { title, coverImage, libraryId, ...(coverImage && { coverThumbnail: null }) };
    const update = (track: Track) => (isSameTrack(track, { id }) ? mergeTracks(track, patch) : track);
    const { track } = session.state();
    if (track) session.setState({ track: update(track) });
    contents.updateTracks(update);

    const entry = list.find(TRIAL_QUEUE_ID)?.tracks.find((auditioned) => isSameTrack(auditioned, { id }));
    if (entry) void succeeds(addTrialTrack(entry));
  }
  session.onEnd(onSongChange(apply));
}
