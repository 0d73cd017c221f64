import { randomBetween } from '@/lib/numbers';
import { patchLine, stepToLyric } from '../model/lines';
import { isHyped, scoreCatch } from '../model/scoring';
import { notify, vibrate } from './feedback';
import type { Game } from './game';
import { playFrom, seek } from './playback';

const ADVANCE_DELAY_MS = 50;
const CATCH_VIBRATION_MS = 20;
const FLOAT_MS = 1000;
const MAX_FLOATING = 7;
const UNDO_LEAD_SECONDS = 0.6;
const REPLAY_LEAD_SECONDS = 0.4;
const REPLAY_FALLBACK_SECONDS = 3;

let lastFloatId = 0;

function floatPoints({ set, later }: Game, points: number, hyped: boolean): void {
  const id = ++lastFloatId;
  const added = { id, points, hyped, left: `${randomBetween(40, 60)}%`, top: `${randomBetween(50, 60)}%` };
  set(({ floatingPoints }) => ({ floatingPoints: [...floatingPoints, added].slice(-MAX_FLOATING) }));
  later(FLOAT_MS, () =>
    set(({ floatingPoints }) => ({ floatingPoints: floatingPoints.filter((shown) => shown !== added) })),
  );
}

export function catchLine(game: Game, auto = false): void {
  const state = game.get();
  const { lines, current } = state;
  const line = lines[current];
  if (!state.playing || !line) return;
  const advance = () => game.set({ current: stepToLyric(lines, current, 1) });
  if (line.section) {
    advance();
    return;
  }

  const time = game.audio.currentTime;
  const { combo, energy, points } = scoreCatch(state);
  game.set({
    lines: patchLine(lines, current, { captureTime: time, time, confirmed: true, auto }),
    combo,
    energy,
    maxCombo: Math.max(state.maxCombo, combo),
    score: state.score + points,
  });
  vibrate(CATCH_VIBRATION_MS);
  floatPoints(game, points, isHyped(energy));
  game.later(ADVANCE_DELAY_MS, advance);
}

export function undoCatch(game: Game): void {
  const { lines, current } = game.get();
  const previous = stepToLyric(lines, current, -1);
  const line = lines[previous];
  if (!line) return;
  const untimed = { captureTime: null, time: null, confirmed: false, auto: false };
  game.set({ lines: patchLine(lines, previous, untimed), combo: 0, current: previous });
  if (line.time !== null) seek(game, line.time - UNDO_LEAD_SECONDS);
  notify(game, 'toast_undo');
}

export function replayLine(game: Game): void {
  const { lines, current } = game.get();
  const lastCaught =
    lines
      .slice(0, current)
      .flatMap((line) => line.time ?? [])
      .pop() ?? 0;
  const target = Math.max(0, lastCaught - REPLAY_LEAD_SECONDS);
  playFrom(game, target === 0 && current > 0 ? game.audio.currentTime - REPLAY_FALLBACK_SECONDS : target);
  notify(game, 'toast_replay');
}

export function saveLineText(game: Game, index: number, text: string): void {
  // A line feed would split the line's LRC entry.
  game.set({ lines: patchLine(game.get().lines, index, { text: text.trim().replace(/\s+/g, ' ') }) });
  notify(game, 'toast_lyric_line_saved');
}
