import { expect, it } from 'vitest';
import { arrange } from '../media/tunes/arrange';
import { readStyle, tuneSeed } from '../media/tunes/style';
import { tuneUrl } from '../media/urls';
import { spreadLines } from './lyricTiming';

it('begins each line with a sung note, and most of them after a pause', () => {
  const seed = tuneSeed({ genres: ['Folk'], voice: 'Female' }, 'a');
  const sungAt = arrange(seed, 90, readStyle(seed)).flatMap((sound) =>
    'pitches' in sound && sound.instrument === 'voice' ? sound.at * 1000 : [],
  );
  const lines = Array.from({ length: 16 }, (_, index) => `${index}`);
  const timed = spreadLines(lines, 90_000, tuneUrl(seed, 90));

  expect(timed.filter(({ start }) => !sungAt.some((at) => Math.abs(at - start) < 10))).toEqual([]);
  const afterPause = timed.filter(({ start }) => !sungAt.some((at) => at > start - 500 && at < start - 10));
  expect(afterPause.length).toBeGreaterThanOrEqual(12);
});
