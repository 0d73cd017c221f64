import { i18next } from '@/texts/setup';
import { isUnlockedLyric, patchLine, stepToLyric } from '../model/lines';
import { lockedTime, TAPS_PER_LINE, tapVerdict, tuneWindow } from '../model/polish';
import { lockPoints, MAX_STARS } from '../model/scoring';
import { notify, vibrate } from './feedback';
import type { Game } from './game';
import { playFrom, togglePlay } from './playback';

const NEXT_LINE_DELAY_MS = 380;
const VIBRATION_MS = { tap: 10, verdict: 15, perfect: 25, lock: 25 };

export function selectTuneLine(game: Game, index: number): void {
  const { lines, speed } = game.get();
  if (lines[index]?.section !== false) return;
  const loop = tuneWindow(lines, index, game.audio.currentTime);
  game.set({ selection: index, taps: [], verdict: null, loop });
  game.audio.playbackRate = speed;
  playFrom(game, loop.start);
}

export function stepTuneLine(game: Game, direction: 1 | -1): void {
  const { lines, selection } = game.get();
  selectTuneLine(game, stepToLyric(lines, selection, direction));
}

export function togglePreview(game: Game): void {
  const { loop, selection } = game.get();
  if (game.audio.paused && !loop) selectTuneLine(game, selection);
  else togglePlay(game);
}

export function addTuneTap(game: Game): void {
  const { verdict: judged, loop, selection } = game.get();
  if (judged) return;
  // Without a running loop there is nothing to tap along to.
  if (!loop) {
    selectTuneLine(game, selection);
    return;
  }
  const taps = [...game.get().taps, game.audio.currentTime];
  const verdict = taps.length === TAPS_PER_LINE ? tapVerdict(taps) : null;
  game.set({ taps, verdict });
  vibrate(VIBRATION_MS.tap);
  if (!verdict) return;
  notify(game, verdict.labelKey);
  vibrate(verdict.stars === MAX_STARS ? VIBRATION_MS.perfect : VIBRATION_MS.verdict);
}

export function retapLine(game: Game): void {
  const { loop } = game.get();
  game.set({ taps: [], verdict: null });
  if (loop) playFrom(game, loop.start);
}

function selectNextUnlocked(game: Game, after: number): void {
  const { lines, scene } = game.get();
  if (scene !== 'tune') return;
  const unlocked = lines.flatMap((line, index) => (isUnlockedLyric(line) ? index : []));
  const next = unlocked.find((index) => index > after) ?? unlocked[0];
  if (next !== undefined) {
    selectTuneLine(game, next);
    return;
  }
  game.audio.pause();
  game.set({ loop: null, selection: -1 });
  game.showConfetti();
  notify(game, 'toast_all_locked_sync');
}

function lockMessage(points: number, chain: number, wasSuspect: boolean): string {
  const prefix = wasSuspect ? `${i18next.t('toast_risk_cleared', { ns: 'beatCatcher' })} ` : '';
  return `${prefix}+${points} · ${i18next.t('toast_chain', { ns: 'beatCatcher', n: chain })}`;
}

export function lockLine(game: Game): void {
  const state = game.get();
  const { selection, verdict } = state;
  const line = state.lines[selection];
  if (!line || !verdict) return;

  const chain = state.chain + 1;
  const points = lockPoints(chain, line.suspect);
  const lines = patchLine(state.lines, selection, {
    time: lockedTime(state.taps),
    locked: true,
    confirmed: true,
    audited: true,
    suspect: false,
    reason: '',
    conf: Math.max(line.conf, verdict.stars),
  });
  game.set({ lines, chain, score: state.score + points, taps: [], verdict: null });
  vibrate(VIBRATION_MS.lock);
  game.toast(lockMessage(points, chain, line.suspect));
  if (!lines.some(isUnlockedLyric)) {
    game.showConfetti();
    notify(game, 'toast_all_locked');
  }
  game.later(NEXT_LINE_DELAY_MS, () => selectNextUnlocked(game, selection));
}
