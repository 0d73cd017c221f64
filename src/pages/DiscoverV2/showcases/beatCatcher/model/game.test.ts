/*
 * Checks the timing rules of the game by passing explicit times to `tap` and `reopenPhrase`, so no
 * real clock is involved.
 */
import { expect, test } from 'vitest';
import { BEAT_MS, createGame, isAllPerfect, reopenPhrase, tap } from './game';

test('a tap is judged by its distance from the nearest passage', () => {
  // Both limits are inclusive: 70 ms is still perfect and 150 ms still good, whether early or
  // late.
  const judgements = [-70, 70, 71, -150, 151].map((errorMs) =>
    tap(createGame(1000), 1000 + 3 * BEAT_MS + errorMs),
  );
  expect(judgements).toEqual(['perfect', 'perfect', 'good', 'good', 'miss']);
});

test('a miss ends the combo and keeps the notes', () => {
  const game = createGame(0);
  // The third tap falls halfway between two beats, 310 ms from either, the largest error possible.
  for (const now of [0, BEAT_MS, 1.5 * BEAT_MS]) tap(game, now);
  expect([game.combo, game.notes.length]).toEqual([0, 2]);
});

test.each([
  { lastErrorMs: 0, celebrates: true, pauseMs: 2200 },
  { lastErrorMs: 100, celebrates: false, pauseMs: 1100 },
])(
  'a phrase ending $lastErrorMs ms off takes no taps for $pauseMs ms',
  ({ lastErrorMs, celebrates, pauseMs }) => {
    const game = createGame(0);
    for (let beat = 0; beat < 7; beat++) tap(game, beat * BEAT_MS);
    const end = 7 * BEAT_MS + lastErrorMs;
    tap(game, end);

    expect(isAllPerfect(game)).toBe(celebrates);
    // On the beat this tap would be perfect, so null shows that the full phrase blocks it.
    expect(tap(game, 8 * BEAT_MS)).toBeNull();
    expect([reopenPhrase(game, end + pauseMs - 1), reopenPhrase(game, end + pauseMs)]).toEqual([false, true]);
    expect([game.combo, game.notes]).toEqual([0, []]);
  },
);
