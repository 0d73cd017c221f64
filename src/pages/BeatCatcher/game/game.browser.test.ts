import { imitateIPhoneMedia } from '@testing/iPhoneMedia';
import { signInAsNewAccount, world } from '@testing/world';
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { parseBeatLines } from '../model/lines';
import { catchLine, replayLine, saveLineText, undoCatch } from './catching';
import { createGame } from './game';
import { addTuneTap, lockLine, selectTuneLine } from './polishing';
import { lrcText } from './result';
import { runGame } from './runGame';
import {
  backToTune,
  enterPolish,
  finishPolish,
  leaveGame,
  quitToHome,
  startAct,
  startGame,
  stayInGame,
} from './scenes';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function gameCaughtAt(...times: number[]) {
  const audio = {
    currentTime: 0,
    paused: false,
    load() {},
    play: vi.fn(async () => {}),
    pause: vi.fn(() => {
      audio.paused = true;
    }),
  };
  const game = createGame({
    audio: audio as unknown as HTMLAudioElement,
    fromJourney: false,
    toast() {},
    showConfetti() {},
    hideConfetti() {},
  });
  game.set({ lines: parseBeatLines('[Verse]\none\ntwo\n[Chorus]\nthree'), playing: true });
  startGame(game);
  startAct(game);
  vi.advanceTimersByTime(3200);
  for (const time of times) {
    audio.currentTime = time;
    catchLine(game);
    vi.advanceTimersByTime(50);
  }

  function lockAt(time: number): void {
    audio.currentTime = time;
    for (let tap = 0; tap < 3; tap++) addTuneTap(game);
    lockLine(game);
  }
  return { game, audio, lockAt };
}

it('starts the song after the countdown, also on an iPhone that allows it only within the tap', () => {
  const tap = imitateIPhoneMedia();
  const audio = new Audio(`${world.origin}/media/tunes/song/4.wav`);
  onTestFinished(() => audio.pause());
  const game = createGame({ audio, fromJourney: false, toast() {}, showConfetti() {}, hideConfetti() {} });
  startGame(game);
  tap(() => startAct(game));
  vi.advanceTimersByTime(3200);
  expect(audio.paused).toBe(false);
});

it('steps over sections, and keeps the points of an undone catch', () => {
  const { game, audio } = gameCaughtAt(4, 8);
  expect(game.get()).toMatchObject({ scene: 'catch', current: 4, combo: 2, score: 20 });
  undoCatch(game);
  expect(game.get()).toMatchObject({ current: 2, combo: 0, maxCombo: 2, score: 20 });
  expect(audio.currentTime).toBe(7.4);
  replayLine(game);
  expect(audio.currentTime).toBe(3.6);
  saveLineText(game, 1, ' new\n words ');
  expect(game.get().lines[1]).toMatchObject({ text: 'new words', time: 4 });
});

it('gives points for corrected suspect lines, and wraps around to the first unlocked line', () => {
  const { game, lockAt } = gameCaughtAt(4, 4.2, 12);
  enterPolish(game);
  startAct(game);
  selectTuneLine(game, 4);
  const selections = [12, 4, 8].map((time) => {
    lockAt(time);
    vi.advanceTimersByTime(380);
    return game.get().selection;
  });
  expect(selections).toEqual([1, 2, -1]);
  expect(game.get().score).toBe(30 + 42 + (44 + 30) + 46);
  expect(game.get().lines.map((line) => line.time)).toEqual([null, 3, 7, null, 11]);
});

it('plays on when the player stays in the game', () => {
  const { game, audio } = gameCaughtAt(4);
  leaveGame(game);
  expect(audio.pause).toHaveBeenCalledOnce();
  audio.play.mockClear();
  stayInGame(game);
  expect(audio.play).toHaveBeenCalledOnce();
});

it('starts no loop after the player has quit', () => {
  const { game, audio, lockAt } = gameCaughtAt(4, 8, 12);
  enterPolish(game);
  startAct(game);
  lockAt(4);
  quitToHome(game);
  audio.play.mockClear();
  vi.runAllTimers();
  expect(audio.play).not.toHaveBeenCalled();
});

it('records times again once they are corrected, and asks before corrections are lost', async () => {
  const { game, lockAt } = gameCaughtAt(4, 8, 12);
  vi.useRealTimers();
  await signInAsNewAccount();
  const finish = () => {
    finishPolish(game);
    startAct(game);
  };
  const correctTo = (time: number) => {
    backToTune(game);
    selectTuneLine(game, 4);
    lockAt(time);
  };
  const untilRecorded = () => expect.poll(() => game.get().recordedLrc).toBe(lrcText(game.get()));
  finish();
  // Before the first answer.
  correctTo(20);
  finish();
  await untilRecorded();
  correctTo(24);
  leaveGame(game);
  expect(game.get().askingToQuit).toBe(true);
  stayInGame(game);
  for (let visit = 0; visit < 2; visit++) {
    finish();
    await untilRecorded();
  }
  const records = (await world.calls()).filter(({ path }) => path.endsWith('/beat-sync'));
  expect(records).toHaveLength(3);
  leaveGame(game);
  expect(game.get().scene).toBe('home');
});

it('leaves Enter and Space to a button that was reached with the Tab key', async () => {
  vi.useRealTimers();
  const ignore = () => {};
  const game = createGame({
    audio: new Audio(),
    fromJourney: false,
    toast: ignore,
    showConfetti: ignore,
    hideConfetti: ignore,
  });
  game.set({ scene: 'tune' });
  onTestFinished(runGame(game));
  const button = document.createElement('button');
  onTestFinished(() => button.remove());
  const onClick = vi.fn();
  button.addEventListener('click', onClick);
  document.body.append(button);
  await userEvent.keyboard('{Tab}{Enter} ');
  expect(onClick).toHaveBeenCalledTimes(2);
});
