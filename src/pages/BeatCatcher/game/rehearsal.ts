import { firstLyric } from '../model/lines';
import type { Game } from './game';
import { seek, setSpeed } from './playback';

export function startRehearsal(game: Game): void {
  const { scene, lines } = game.get();
  // An entry of its own lets the system's back button leave the rehearsal, not the page. The router's state stays.
  if (scene !== 'showtime') history.pushState({ ...history.state, beatCatcherShowtime: true }, '');
  game.set({ loop: null, litLine: firstLyric(lines), act: null, scene: 'showtime' });
  seek(game, 0);
  setSpeed(game, 1);
  game.audio.play().catch((error) => console.warn('[BeatCatcher] SHOWTIME autoplay failed:', error));
}

export function leaveRehearsal(game: Game): void {
  if (game.get().scene !== 'showtime') return;
  game.audio.pause();
  game.set({ loop: null, scene: 'tune' });
}
