/*
 * Builds a queue of up to 30 songs: it filters the top of the chart, draws new songs ahead of
 * those already queued, and mixes the result.
 */
import { shuffleWith } from '@/lib/shuffle';

const QUEUE_SIZE = 30;
const CHART_DEPTH = 100;

/** A random draw of playable chart songs that prefers new ones, and never repeats the current order. */
export function buildHot30Queue<Song extends { id: string; audio_url?: string | null }>(
  chart: readonly Song[],
  currentIds: readonly string[],
  random: () => number = Math.random,
): Song[] {
  // Duplicates are sought among playable songs only, so a silent copy can't displace a playable
  // one.
  const candidates = chart
    .slice(0, CHART_DEPTH)
    .filter((song) => song.audio_url?.trim())
    .filter((song, index, playable) => playable.findIndex(({ id }) => id === song.id) === index);
  const fresh = candidates.filter(({ id }) => !currentIds.includes(id));
  const repeated = candidates.filter(({ id }) => currentIds.includes(id));
  // With 20 fresh and 40 repeated songs, all 20 fresh ones and 10 repeated ones are drawn.
  const drawn = [...shuffleWith(fresh, random), ...shuffleWith(repeated, random)].slice(0, QUEUE_SIZE);
  // Without this second shuffle, the fresh songs would all play before the repeated ones.
  const songs = shuffleWith(drawn, random);

  const isUnchanged =
    songs.length === currentIds.length && songs.every(({ id }, index) => id === currentIds[index]);
  // Ids are unique here, so moving the first song to the end changes the order of two or more
  // songs; a single song stays as it is.
  return isUnchanged ? [...songs.slice(1), ...songs.slice(0, 1)] : songs;
}
