import type { Queries } from '../../../contract';
import { sungLines } from '../../../records/lyricTiming';

/**
 * Whether the user has typed or edited these lyrics. The app also sends lyrics that a job has written for the request, or
 * the `original` ones of a cover.
 */
export async function areOwnLyrics(
  rows: Queries,
  profileId: string,
  lyrics: string,
  original = '',
): Promise<boolean> {
  const written = await rows.query<{ lyrics: string }>(
    `select result ->> 'lyrics' as lyrics from jobs
      where user_id = $1 and kind in ('music.lyrics', 'music.cover_lyrics') and result is not null`,
    [profileId],
  );
  const wordsOf = (text: string) => sungLines(text).join('\n');
  const words = wordsOf(lyrics);
  return (
    words !== '' && [original, ...written.map((job) => job.lyrics)].every((text) => wordsOf(text) !== words)
  );
}
