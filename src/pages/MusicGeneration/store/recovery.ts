import { type PollRun, startPoller } from '@/lib/async/poller';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { listResumableMusicJobs, removeMusicJob } from '@/services/music/jobs/jobList';
import type { MusicVaultItem } from '@/services/vault/model/musicItem';
import { listVaultMusic } from '@/services/vault/musicVault';
import { i18next } from '@/texts/setup';
import {
  findRunSongs,
  hasOrdered,
  isExpired,
  isMissed,
  isRecent,
  type PendingMusicRun,
  recoveryDelayMs,
  requestIdOf,
  withoutFound,
} from '../run/pendingRun';
import { settleRequest } from '../run/progress';
import { musicResultFromVaultItem } from '../run/result';
import type { Results } from './results';
import type { PageContext } from './state';
import { untitled } from './storedResults';

const UNREAD_PAUSE_MS = 4000;

export type Recovery = ReturnType<typeof createRecovery>;

/** Finds the songs of an interrupted run in the user's vault, where the server puts each one that it finishes. */
export function createRecovery({ get, set, storage, signal: userSignal }: PageContext, results: Results) {
  const t = i18next.getFixedT(null, 'music');
  let isUnread = false;

  /** Shows and returns the run's songs that the vault has by now; null if its list can't be read. */
  async function recoverMusicResults(
    run: PendingMusicRun,
    signal = userSignal,
  ): Promise<MusicVaultItem[] | null> {
    const items = await listVaultMusic(signal).catch(() => null);
    if (!items) return null;
    const knownIds = [...run.knownIds, ...results.vaultIds()];
    const found = findRunSongs(items, { ...run, knownIds }, Date.now());
    if (found.length === 0 || signal.aborted) return [];

    const songs = found.map((item) => musicResultFromVaultItem(item, untitled(), run.snapshot));
    if (get().current) results.addIfNew(songs);
    else for (const song of songs) results.adoptIfNew(song);
    const foundIds = found.map(requestIdOf);
    for (const id of foundIds) set(({ progress }) => ({ progress: settleRequest(progress, id, true) }));
    // Otherwise the next visit would follow them, and show these songs again after a new creation has been started.
    for (const { id, client_request_id } of listResumableMusicJobs(['music'])) {
      if (client_request_id && foundIds.includes(client_request_id)) removeMusicJob(id);
    }
    notifyMembershipAccountChanged();
    return found;
  }

  function keep(run: PendingMusicRun | null): void {
    storage.setPendingRun(run);
    set({ recovering: run !== null && isMissed(run) });
  }

  /** The app may have been killed before it could record that it has sent these. */
  function countSent({ unsentIds }: PendingMusicRun, requestIds: readonly string[]): void {
    const sent = requestIds.filter((id) => unsentIds?.includes(id)).length;
    const unsentSongs = Math.max(0, get().unsentSongs - sent);
    set({ unsentSongs });
    storage.write({ vm_unsent_songs: unsentSongs });
  }

  async function pass({ signal }: PollRun): Promise<void> {
    isUnread = false;
    const run = storage.pendingRun();
    if (!run || (run.requestIds.length === 0 && (!isRecent(run) || get().current))) return keep(null);

    set({ recovering: isMissed(run) });
    const found = await recoverMusicResults(run, signal);
    isUnread = found === null;
    // The run may have ended, or a new one replaced the record, while the list was loading.
    const latest = storage.pendingRun();
    if (!latest) return keep(null);
    if (!found || latest.since !== run.since) return;
    const missing = withoutFound(latest, found);
    // While jobs of the run are followed, they may still tell why a song is missing.
    const hasExpired = missing !== null && isExpired(run) && !get().generating;
    keep(hasExpired ? null : missing);
    const isLost = hasExpired && hasOrdered(missing);
    if (isLost) set({ error: t('gen_expired') });
    // During a run its own polls would have found the song, too: nothing was interrupted.
    if (found.length === 0 || get().progress) return;
    if (!isLost) set({ notice: t('gen_recovered'), error: '' });
    countSent(run, found.map(requestIdOf));
  }

  /** Earlier runs are searched for quietly, because the user has ordered again since. */
  async function findMissedSongs({ signal }: PollRun): Promise<void> {
    for (const run of storage.missedRuns()) {
      const found = await recoverMusicResults(run, signal);
      isUnread ||= found === null;
      if (!found || signal.aborted) return;
      const missing = isExpired(run) ? null : withoutFound(run, found);
      // Another run may have been added while the list was loading.
      storage.setMissedRuns(
        storage.missedRuns().flatMap((other) => (other.since === run.since ? (missing ?? []) : other)),
      );
      if (found.length > 0) set({ notice: t('gen_recovered') });
    }
  }

  function nextDelayMs(): number {
    const run = storage.pendingRun() ?? storage.missedRuns().at(-1);
    if (run && isUnread) return UNREAD_PAUSE_MS;
    return recoveryDelayMs(run ? Date.now() - run.since : Infinity);
  }

  /** Returns a cleanup function. */
  const startRecoveryLoop = (): (() => void) =>
    startPoller(
      async (run) => {
        await pass(run);
        await findMissedSongs(run);
      },
      { intervalMs: nextDelayMs, firstDelayMs: 0, wakeOn: ['online', 'focus', 'visible'] },
    ).stop;

  return { recoverMusicResults, countSent, startRecoveryLoop };
}
