import { readStyle, type TuneWishes, tuneSeed } from './style';

// What comes after "-in-" in a seed, or after "-of-" in that of a cover, is the seed of the song that it is made from.

/** Covers keep the melody, key and metre of a song. */
export function coverSeed(song: string, wishes: TuneWishes, id: string): string {
  const [, timeSignature] = /\bbar(\d+)/.exec(song) ?? [];
  return `${tuneSeed({ ...wishes, scale: readStyle(song).scale, timeSignature }, id)}-of-${song}`;
}

/** A song in which a passage is sung to another melody; `id` chooses it. */
export const passageSeed = (song: string, startMs: number, endMs: number, id: string): string =>
  `redo${startMs}x${endMs}x${id.replaceAll('-', '')}-in-${song}`;

/** A single part that fits a song of `songMs` from `startMs` on. Each `take` plays something else. */
export function trackSeed(
  song: string,
  wishes: Pick<TuneWishes, 'part' | 'voice'>,
  { startMs, songMs, take }: { startMs: number; songMs: number; take: number },
): string {
  const words = tuneSeed(wishes, `take${take}-cut${startMs}x${songMs}`);
  return `${words}-${passageSeed(song, 0, songMs, `take${take}`)}`;
}

/** The passages with a melody of their own; later ones replace earlier ones. */
export const passagesOf = (seed: string) =>
  Array.from(seed.matchAll(/\bredo(\d+)x(\d+)x(\w+)/g), ([, start, end, id]) => ({
    start: Number(start) / 1000,
    end: Number(end) / 1000,
    id: id!,
  })).reverse();

/** Where a single track begins in its song, and how long that is. */
export function placeOf(seed: string, seconds: number) {
  const cuts = Array.from(seed.matchAll(/\bcut(\d{1,7})x(\d{1,7})/g), ([, start, length]) => ({
    start: Number(start) / 1000,
    length: Number(length) / 1000,
  }));
  return {
    start: cuts.reduce((sum, { start }) => sum + start, 0),
    songSeconds: cuts.at(-1)?.length ?? seconds,
  };
}
