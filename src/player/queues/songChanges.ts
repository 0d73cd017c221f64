/*
 * Listens for changes to the user's songs until the session ends, and carries each into the places
 * that hold a copy: the audition queue, the queues' contents and the current track. A deletion
 * takes the song out of all of them, while other changes are merged into the tracks with the same
 * id.
 */
import { succeeds } from '@/lib/async/succeeds';
import { invalidateCachedQueries } from '@/services/api/accountQueryCache';
import { addTrialTrack } from '@/services/music/musicLibrary';
import { onSongChange, type SongChange } from '@/services/music/songChanges';
import { mergeTracks } from '@/services/music/tracks/mergeTrack';
import { TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import type { Playback } from '../core/playback';
import type { PlayerSession } from '../core/session';
import { DETAILS_CACHE } from '../core/trackDetails';
import { isSameTrack } from '../model/identity';
import { INITIAL_CLOCK } from '../model/playerState';
import type { Track } from '../model/track';
import type { QueueContents } from './queueContents';
import type { QueueList } from './queueList';
import type { TrialQueue } from './trialQueue';

/**
 * Updates one of the user's songs everywhere in the player after it was renamed, published, given a cover or deleted.
 */
export function followSongChanges(
  session: PlayerSession,
  list: QueueList,
  trial: TrialQueue,
  contents: QueueContents,
  playback: Playback,
): void {
  function drop(id: string): void {
    trial.remove(id);
    contents.updateTracks((track) => (isSameTrack(track, { id }) ? null : track));
    // Another song that is playing goes on undisturbed. For the deleted one, the clock is reset
    // too, since its position belonged to the track that is gone.
    if (!isSameTrack(session.state().track, { id })) return;
    playback.stop();
    session.setState({ track: null });
    session.setClock(INITIAL_CLOCK);
  }

  function apply({ id, title, coverImage, libraryId }: SongChange): void {
    invalidateCachedQueries(DETAILS_CACHE);
    // The old thumbnail shows the former cover.
    const patch = { title, coverImage, libraryId, ...(coverImage && { coverThumbnail: null }) };
    // Other songs come back as the same object, so they don't look changed.
    const update = (track: Track) => (isSameTrack(track, { id }) ? mergeTracks(track, patch) : track);
    const { track } = session.state();
    if (track) session.setState({ track: update(track) });
    contents.updateTracks(update);
    // Once published, a song can be shared and commented on.
    const current = session.state().track;
    // `current` was read after the merge, so the details are requested for the track with its new
    // `libraryId`.
    if (libraryId && current && isSameTrack(current, { id })) void playback.loadDetails(current);

    // Looked up after `updateTracks`, so that the server is sent the patched entry and not the
    // former title. The result is ignored: the player already shows the change.
    const entry = list.find(TRIAL_QUEUE_ID)?.tracks.find((auditioned) => isSameTrack(auditioned, { id }));
    if (entry) void succeeds(addTrialTrack(entry));
  }
  session.onEnd(onSongChange((change) => (change.isDeleted ? drop(change.id) : apply(change))));
}
