import { copyTextToClipboard } from '@/lib/dom/copyText';
import { clickDownloadLink } from '@/lib/dom/downloadLink';
import { isNativeAndroid } from '@/platform/bridge';
import { saveBlobToDevice } from '@/services/media/deviceFiles/save';
import { buildLrc, GLOBAL_OFFSET_MS } from '../model/lrc';
import { notify } from './feedback';
import type { Game } from './game';
import { postBeatSync } from './requests';
import { displayTitle } from './sources';
import type { GameState } from './state';

export const lrcText = (state: GameState): string =>
  buildLrc(state.lines, displayTitle(state), GLOBAL_OFFSET_MS);

export async function copyLrc(game: Game): Promise<void> {
  if (!(await copyTextToClipboard(lrcText(game.get())))) return;
  game.set({ exported: true });
  notify(game, 'toast_lrc_copied');
}

async function saveFile(blob: Blob, fileName: string): Promise<boolean> {
  if (isNativeAndroid()) {
    const result = await saveBlobToDevice(blob, fileName, 'downloads').catch(() => null);
    return Boolean(result?.saved);
  }
  const url = URL.createObjectURL(blob);
  clickDownloadLink(url, fileName);
  URL.revokeObjectURL(url);
  return true;
}

export async function downloadLrc(game: Game): Promise<void> {
  const state = game.get();
  const blob = new Blob([lrcText(state)], { type: 'text/plain' });
  if (!(await saveFile(blob, `${displayTitle(state)}.lrc`))) return;
  game.set({ exported: true });
  notify(game, 'toast_lrc_downloaded');
}

/** Records each game once, or again after a failure. The player's own tracks are not recorded. */
export async function recordBeatSync(game: Game): Promise<void> {
  const state = game.get();
  if (state.record !== 'none' || state.ownAudio) return;
  const isLatest = game.recordRequests.begin();
  game.set({ record: 'posting' });
  const outcome = await postBeatSync({
    song_id: state.platformSong?.id ?? null,
    song_title: displayTitle(state),
    lrc_text: lrcText(state),
    line_count: state.lines.filter((line) => line.time !== null).length,
    source: game.fromJourney ? 'journey' : 'free',
  });
  if (!isLatest()) return;
  game.set({ record: outcome });
  if (outcome !== 'none') notify(game, 'achievement_recorded');
}
