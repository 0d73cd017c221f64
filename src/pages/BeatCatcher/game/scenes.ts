import { allowLaterPlay } from '@/lib/media/allowLaterPlay';
import { flagSuspectLines } from '../model/audit';
import { firstLyric, untimedLine } from '../model/lines';
import { START_ENERGY } from '../model/scoring';
import type { Game } from './game';
import { playFrom, seek, setSpeed, togglePlay } from './playback';
import { selectTuneLine } from './polishing';
import { lrcText, recordBeatSync } from './result';
import { type GameState, NOTHING_RECORDED } from './state';

const COUNTDOWN_FROM = 3;
const COUNTDOWN_STEP_MS = 800;

export function startGame(game: Game): void {
  const lines = game.get().lines.map(({ text, section }) => ({ ...untimedLine(text), section }));
  const scores = { combo: 0, maxCombo: 0, score: 0, energy: START_ENERGY };
  game.set({ ...scores, lines, current: firstLyric(lines), time: 0, act: 'act1' });
}

function startCountdown(game: Game, countdown = COUNTDOWN_FROM): void {
  game.set({ countdown });
  game.later(COUNTDOWN_STEP_MS, () => {
    if (countdown > 0) return startCountdown(game, countdown - 1);
    game.set({ countdown: null, act: null, scene: 'catch' });
    setSpeed(game, 1);
    playFrom(game, 0);
  });
}

export function startAct(game: Game): void {
  const { act, countdown } = game.get();
  if (countdown !== null) return;
  if (act === 'act1') {
    allowLaterPlay(game.audio);
    startCountdown(game);
  } else if (act === 'act2') {
    game.set({ act: null, scene: 'tune' });
    // Starts the line's loop: the first taps need a playing song.
    selectTuneLine(game, game.get().selection);
  } else if (act === 'act3') enterResult(game);
}

export function enterPolish(game: Game): void {
  game.audio.pause();
  const lines = game.get().lines.map((line) => ({ ...line }));
  flagSuspectLines(lines);
  game.set({
    lines,
    loop: null,
    selection: firstLyric(lines),
    taps: [],
    verdict: null,
    chain: 0,
    act: 'act2',
  });
}

export const finishPolish = (game: Game): void => game.set({ act: 'act3' });

function enterResult(game: Game): void {
  game.set({ loop: null, act: null, scene: 'result' });
  game.showConfetti();
  void recordBeatSync(game);
}

export function backToTune(game: Game): void {
  game.set({ scene: 'tune' });
  game.hideConfetti();
}

export const isInGame = ({ scene, act }: GameState): boolean => scene !== 'home' || act !== null;

/** Asks first if times would be lost: the next start clears them. */
export function leaveGame(game: Game): void {
  const state = game.get();
  if (lrcText(state) === state.keptLrc || state.lines.every(({ time }) => time === null)) {
    quitToHome(game);
  } else {
    game.audio.pause();
    game.set({ askingToQuit: true, playsAfterQuestion: state.playing });
  }
}

export function stayInGame(game: Game): void {
  game.set({ askingToQuit: false });
  if (game.get().playsAfterQuestion) togglePlay(game);
}

export function quitToHome(game: Game): void {
  // A pending step to the next line would start its loop on the home screen.
  game.clearTimers();
  game.recordRequests.end();
  game.audio.pause();
  seek(game, 0);
  game.set({
    scene: 'home',
    act: null,
    countdown: null,
    loop: null,
    playing: false,
    floatingPoints: [],
    ...NOTHING_RECORDED,
    askingToQuit: false,
  });
}
