import { writeMotif } from '../../../media/painting/motif';
import { readText } from '../../../media/painting/vocabulary';
import { sungLines } from '../../../records/lyricTiming';

const segmenter = new Intl.Segmenter('zh', { granularity: 'word' });

/** One text for each different motif that they name. */
function distinctMotifs(texts: string[]): string[] {
  const byMotif = new Map([...new Set(texts)].map((text) => [writeMotif(readText(text)).join('-'), text]));
  byMotif.delete('');
  return [...byMotif.values()];
}

const showsFigure = (text: string): boolean => readText(text).figures.length > 0;

/**
 * Describes a song's cover: all that the request names, or if there are `earlier` songs of the same request,
 * another one of its figures, in a setting from the lyrics.
 */
export function coverText(request: string, lyrics: string, earlier: number): string {
  if (earlier === 0) return request;
  const words = Array.from(segmenter.segment(request), ({ segment }) => segment);
  const figures = distinctMotifs(words).filter(showsFigure);
  const settings = distinctMotifs(sungLines(lyrics)).filter((line) => !showsFigure(line));
  return `${figures[earlier % figures.length] ?? request} ${settings[earlier % settings.length] ?? ''}`;
}
