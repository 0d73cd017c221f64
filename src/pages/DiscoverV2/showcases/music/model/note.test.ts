/*
 * Checks the size of a burst at both ends of the charge, the limit on pieces, and that the note
 * comes to rest whatever the step length. Counts are exact although the pieces are random, because
 * randomness affects their look and motion but not their number.
 */
import { expect, test } from 'vitest';
import { hasSettled, releaseNote, restingNote, stepNote } from './note';

const CENTER = { x: 0, y: 0 };

// Without a hold the strength is 0.18, giving 13.06 and 6.16, cut to 13 and 6. After 77 frames the
// charge is capped at 1, giving 27 and 16.
test.each([
  { heldFrames: 0, glyphs: 13, sparkles: 6 },
  { heldFrames: 77, glyphs: 27, sparkles: 16 },
])(
  'a hold of $heldFrames frames bursts into $glyphs glyphs and $sparkles sparkles',
  ({ heldFrames, glyphs, sparkles }) => {
    const note = { ...restingNote(), isCharging: true };
    for (let frame = 0; frame < heldFrames; frame++) stepNote(note, 1);
    releaseNote(note, CENTER);
    expect(note.pieces.filter(({ glyph }) => glyph)).toHaveLength(glyphs);
    expect(note.pieces).toHaveLength(glyphs + sparkles);
  },
);

// Three weak bursts would make 57 pieces. The 240 frames outlast the longest life at this
// strength, about 185 frames.
test.each([0.5, 1, 3])('bursts keep 46 pieces at most, and settle at %s frames a step', (frames) => {
  const note = restingNote();
  for (let burst = 0; burst < 3; burst++) releaseNote(note, CENTER);
  expect(note.pieces).toHaveLength(46);
  for (let step = 0; step < 240 / frames; step++) stepNote(note, frames);
  expect(hasSettled(note)).toBe(true);
});
