import { saveFile } from '@/components/share/saveFile/saveFile';
import { copyTextToClipboard } from '@/lib/dom/copyText';
import { buildLrc, GLOBAL_OFFSET_MS } from '../model/lrc';
import { notify } from './feedback';
import type { Game } from './game';
import { postBeatSync } from './requests';
import { displayTitle } from './sources';
import type { GameState } from './state';

export const lrcText = (state: GameState): string =>
  buildLrc(state.lines, displayTitle(state), GLOBAL_OFFSET_MS);

export async function copyLrc(game: Game): Promise<void> {
  const lrc = lrcText(game.get());
  if (!(await copyTextToClipboard(lrc))) return notify(game, 'toast_lrc_copy_failed');
  game.set({ keptLrc: lrc });
  notify(game, 'toast_lrc_copied');
}

export async function downloadLrc(game: Game): Promise<void> {
  const state = game.get();
  const lrc = lrcText(state);
  const blob = new Blob([lrc], { type: 'text/plain' });
  const { saved } = await saveFile(blob, `${displayTitle(state)}.lrc`);
  if (!saved) return;
  game.set({ keptLrc: lrc });
  notify(game, 'toast_lrc_downloaded');
}

/**
 * Records the times, and again when they have been corrected or a record has failed. The player's own tracks are
 * not recorded.
 */
export async function recordBeatSync(game: Game): Promise<void> {
  const state = game.get();
  const lrc = lrcText(state);
  if (state.ownAudio || state.record === 'posting' || lrc === state.recordedLrc) return;
  const isLatest = game.recordRequests.begin();
  game.set({ record: 'posting' });
  const outcome = await postBeatSync({
    song_id: state.platformSong?.id ?? null,
    song_title: displayTitle(state),
    lrc_text: lrc,
    line_count: state.lines.filter((line) => line.time !== null).length,
    source: game.fromJourney ? 'journey' : 'free',
  });
  if (!isLatest()) return;
  game.set({ record: outcome, recordedLrc: outcome === 'none' ? null : lrc });
  if (outcome === 'applied' || (outcome === 'recorded' && !state.platformSong)) game.set({ keptLrc: lrc });
  if (outcome !== 'none') notify(game, 'achievement_recorded');
  // The player may have finished corrections meanwhile.
  const { scene, lines } = game.get();
  if (scene === 'result' && lines !== state.lines) void recordBeatSync(game);
}
