import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';
import type { Game } from './game';

export const notify = (game: Game, key: TextKey<'beatCatcher'>): void =>
  game.toast(i18next.t(key, { ns: 'beatCatcher' }));

export function vibrate(durationMs: number): void {
  try {
    navigator.vibrate(durationMs);
  } catch {
    // iOS has no such call.
  }
}
