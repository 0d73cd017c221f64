import { wait } from '@/lib/async/timeLimit';
import { isInterruption, type SettledSong } from '../run/outcome';

const SONG_GAP_MS = 1000;

export interface SongBatch {
  requestIds: string[];
  /** False once the run was cancelled; no further song is started then. */
  isLive: () => boolean;
  /** Never rejects. */
  makeSong: (requestId: string) => Promise<SettledSong>;
  /**
   * Records the songs that the server may have, for the case that the app is killed. That can also undo the last
   * record, so it names the songs that are sent next as well.
   */
  markPending: (sentIds: string[], unsentIds: string[]) => void;
}

/** Generates all songs in parallel, each starting a moment after the previous one. */
export async function runStaggered({
  requestIds,
  isLive,
  makeSong,
  markPending,
}: SongBatch): Promise<SettledSong[]> {
  const songs = requestIds.map(async (requestId, index) => {
    if (index > 0) await wait(index * SONG_GAP_MS);
    if (!isLive()) return [];
    markPending(requestIds.slice(0, index + 1), requestIds.slice(index + 1));
    return [await makeSong(requestId)];
  });
  return (await Promise.all(songs)).flat();
}

export async function runSequentially({
  requestIds,
  isLive,
  makeSong,
  markPending,
}: SongBatch): Promise<SettledSong[]> {
  const songs: SettledSong[] = [];
  const submittedIds = () =>
    songs.filter(({ result, error }) => result || isInterruption(error)).map(({ requestId }) => requestId);

  for (const [index, requestId] of requestIds.entries()) {
    if (songs.length > 0) {
      markPending(submittedIds(), requestIds.slice(index));
      await wait(SONG_GAP_MS);
      if (!isLive()) break;
    }
    markPending([...submittedIds(), requestId], requestIds.slice(index + 1));
    songs.push(await makeSong(requestId));
    if (!isLive()) break;
  }
  return songs;
}
