import { type PollRun, startPoller } from '@/lib/async/poller';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import type { MusicVaultItem } from '@/services/vault/model/musicItem';
import { listVaultMusic } from '@/services/vault/musicVault';
import { i18next } from '@/texts/setup';
import {
  findRunSongs,
  type PendingMusicRun,
  RECOVERY_WINDOW_MS,
  recoveryDelayMs,
  requestIdOf,
  withoutFound,
} from '../run/pendingRun';
import { settleRequest } from '../run/progress';
import { musicResultFromVaultItem } from '../run/result';
import type { Results } from './results';
import type { PageContext } from './state';
import { untitled } from './storedResults';

export type Recovery = ReturnType<typeof createRecovery>;

/** Finds the songs of an interrupted run in the user's vault, where the server puts each one that it finishes. */
export function createRecovery({ get, set, storage, signal: userSignal }: PageContext, results: Results) {
  /** Shows and returns the run's songs that the vault has by now; none if its list can't be read. */
  async function recoverMusicResults(run: PendingMusicRun, signal = userSignal): Promise<MusicVaultItem[]> {
    const items = await listVaultMusic(signal).catch(() => []);
    const knownIds = [...run.knownIds, ...results.vaultIds()];
    const found = findRunSongs(items, { ...run, knownIds }, Date.now());
    if (found.length === 0 || signal.aborted) return [];

    const songs = found.map((item) => musicResultFromVaultItem(item, untitled(), run.snapshot));
    if (get().current) results.addIfNew(songs);
    else for (const song of songs) results.adoptIfNew(song);
    for (const item of found)
      set(({ progress }) => ({ progress: settleRequest(progress, requestIdOf(item), true) }));
    notifyMembershipAccountChanged();
    return found;
  }

  function keep(run: PendingMusicRun | null): void {
    storage.setPendingRun(run);
    set({ recovering: run !== null });
  }

  async function pass({ signal }: PollRun): Promise<void> {
    const run = storage.pendingRun();
    const isOver =
      !run || Date.now() - run.since > RECOVERY_WINDOW_MS || (run.requestIds.length === 0 && get().current);
    if (isOver) return keep(null);

    set({ recovering: true });
    const found = await recoverMusicResults(run, signal);
    // The run may have ended, or a new one replaced the record, while the list was loading.
    const latest = storage.pendingRun();
    if (!latest) return keep(null);
    if (found.length === 0 || latest.since !== run.since) return;
    keep(withoutFound(latest, found));
    // During a run its own polls would have found the song, too: nothing was interrupted.
    if (!get().progress) set({ notice: i18next.t('gen_recovered', { ns: 'music' }), error: '' });
  }

  function nextDelayMs(): number {
    const run = storage.pendingRun();
    return run ? recoveryDelayMs(Date.now() - run.since) : RECOVERY_WINDOW_MS;
  }

  /** Returns a cleanup function. */
  const startRecoveryLoop = (): (() => void) =>
    startPoller(pass, { intervalMs: nextDelayMs, firstDelayMs: 0, wakeOn: ['online', 'focus', 'visible'] })
      .stop;

  return { recoverMusicResults, startRecoveryLoop };
}
