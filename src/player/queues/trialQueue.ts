import { succeeds } from '@/lib/async/succeeds';
import { isRecord } from '@/lib/values';
import { addTrialTrack, listTrialTracks, removeTrialTrack } from '@/services/music/musicLibrary';
import { mergeTracks, tracksDiffer } from '@/services/music/tracks/mergeTrack';
import { normalizeTrack } from '@/services/music/tracks/normalizeTrack';
import { normalizeQueue, TRIAL_QUEUE_ID } from '@/services/music/tracks/queue';
import type { PlayerSession } from '../core/session';
import { withDetails } from '../core/trackDetails';
import { isSameTrack, trackIds } from '../model/identity';
import { shouldReplaceLyrics } from '../model/lyrics';
import { indexOfTrack, type QueuePosition } from '../model/queueRules';
import type { Track } from '../model/track';
import { readTrialList } from './deviceStorage';
import type { QueueList } from './queueList';
import { withRetries } from './scheduling';

export type TrialQueue = ReturnType<typeof createTrialQueue>;

/** The audition queue: songs that were played one by one, kept in sync with the server's list. */
export function createTrialQueue(session: PlayerSession, list: QueueList) {
  /**
   * Songs that were played or removed since the start. A list that is still loading may not reflect that yet.
   */
  const playedIds = new Set<string>();
  const removedIds = new Set<string>();
  /** Played songs that the server has stored. If its list lacks one later, another device has removed it. */
  const storedIds = new Set<string>();

  const current = () => list.find(TRIAL_QUEUE_ID) ?? normalizeQueue({ id: TRIAL_QUEUE_ID });

  function applyLoaded(records: readonly unknown[]): void {
    session.setStatus({ trialListLoaded: true });
    list.mark('loadingQueueIds', TRIAL_QUEUE_ID, false);
    const kept = records.filter((record) => {
      const ids = isRecord(record) ? trackIds(record) : [];
      return ids.length > 0 && !ids.some((id) => removedIds.has(id));
    });
    const played = current().tracks.filter((track) => trackIds(track).some((id) => playedIds.has(id)));
    list.inBackground(() => list.put(normalizeQueue({ id: TRIAL_QUEUE_ID, tracks: [...kept, ...played] })));
  }

  function remember(track: Track): Track {
    const queue = current();
    const entry = queue.tracks[indexOfTrack(queue.tracks, track)];
    if (!entry) {
      list.put({ ...queue, tracks: [...queue.tracks, track] });
      return track;
    }
    const merged = mergeTracks(entry, {
      ...track,
      coverThumbnail: track.coverThumbnail ?? entry.coverThumbnail,
    });
    if (!tracksDiffer(entry, merged)) return shouldReplaceLyrics(track.lyrics, entry.lyrics) ? merged : track;
    list.updateTracks(TRIAL_QUEUE_ID, (held) => (held === entry ? merged : held));
    return merged;
  }

  return {
    /** Resolves after the first attempt. The device's copy is used while the retries continue. */
    load: () =>
      new Promise<void>((resolve) => {
        list.mark('loadingQueueIds', TRIAL_QUEUE_ID, true);
        const showDeviceCopy = () => {
          const copy = readTrialList();
          if (copy.length > 0) applyLoaded(copy);
          resolve();
        };
        withRetries(session, listTrialTracks, showDeviceCopy)
          .catch(readTrialList)
          .then(applyLoaded)
          .then(resolve);
      }),

    /** Takes over what other devices have played, removed or renamed. A failure changes nothing. */
    async refresh(): Promise<void> {
      const before = current();
      const stored = [...storedIds];
      const records = await listTrialTracks().catch(() => null);
      if (!records || current() !== before) return;
      for (const id of stored) playedIds.delete(id);
      const fresh = records.map(normalizeTrack);
      list.updateTracks(TRIAL_QUEUE_ID, (track) => withDetails(track, fresh[indexOfTrack(fresh, track)]));
      applyLoaded(records);
    },

    /** Returns the song's position and the most complete version of it. */
    add(source: Track): QueuePosition & { track: Track } {
      const track = remember(normalizeTrack(source));
      for (const id of trackIds(track)) {
        playedIds.add(id);
        removedIds.delete(id);
        storedIds.delete(id);
      }
      void succeeds(addTrialTrack(track)).then((isStored) => {
        if (isStored) for (const id of trackIds(track)) storedIds.add(id);
      });
      const queue = current();
      return { queue, index: indexOfTrack(queue.tracks, track), track };
    },

    /** The current song keeps playing when it is removed. */
    remove(trackId: string): void {
      const id = trackId.trim();
      const queue = current();
      const entry = queue.tracks.find((track) => isSameTrack(track, { id }));
      for (const removed of trackIds(entry ?? { id })) {
        playedIds.delete(removed);
        removedIds.add(removed);
      }
      if (entry) list.put({ ...queue, tracks: queue.tracks.filter((track) => !isSameTrack(track, entry)) });
      void succeeds(removeTrialTrack(id));
    },
  };
}
