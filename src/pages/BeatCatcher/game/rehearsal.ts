import { firstLyric } from '../model/lines';
import type { Game } from './game';
import { seek, setSpeed } from './playback';

export function startRehearsal(game: Game): void {
  game.set(({ lines }) => ({ loop: null, litLine: firstLyric(lines), act: null, scene: 'showtime' }));
  seek(game, 0);
  setSpeed(game, 1);
  game.audio.play().catch((error) => console.warn('[BeatCatcher] SHOWTIME autoplay failed:', error));
}

export function leaveRehearsal(game: Game): void {
  game.audio.pause();
  game.set({ loop: null, scene: 'tune' });
}
