import { type Poller, type PollRun, startPoller } from '@/lib/async/poller';
import { userStore } from '@/lib/state/userStore';
import { asList, asText } from '@/lib/values';
import { failureOf, isRefusal, isUndecided } from '@/services/api/failures';
import { errorStatus } from '@/services/api/replies';
import { friendlyErrorMessage, isGridCapacityError } from '@/services/membership/errors';
import { audioLabJson } from '@/services/music/audioLab';
import { hasSeparationFailed } from '@/services/music/model/separation';
import {
  type ImportedStem,
  importStem,
  importStemGroup,
  isSeparationBusy,
  isSeparationOpen,
  listStemImports,
  querySeparation,
  SEPARATION_POLL_MS,
  submitSeparation,
} from '@/services/music/separation';
import { i18next } from '@/texts/setup';
import {
  adoptFormerSeparations,
  type Separation,
  type SeparationOrder,
  type Separations,
  type StemSave,
  separationKey,
  separationRecord,
} from './separationRecord';

const REAL_HASH_DELAY_MS = 1200;
const FULL_VAULT_POLL_MS = 30_000;
const KEPT_SEPARATIONS = 20;

const titleOf = ({ sourceTitle }: Separation): string =>
  sourceTitle || i18next.t('title_audio_fallback', { ns: 'audioLab' });

export const isSaved = ({ tool, files, saves, group }: Separation): boolean =>
  tool === 'mixer'
    ? asList(group?.stems).length > 0
    : files.length > 0 && files.every(({ url }) => !url || saves[url]?.state === 'saved');

type Song = Pick<SeparationOrder, 'sourceItemId' | 'sourceUrl'>;

/** The last one of the song that has a result, or will have one; by default of any tool and model. */
export const findSeparation = (
  separations: Separations,
  { sourceItemId, sourceUrl, tool, modelKey }: Song & Partial<SeparationOrder>,
): Separation | undefined =>
  Object.values(separations).findLast(
    (job) =>
      job?.hash &&
      !hasSeparationFailed(job.status) &&
      (sourceItemId ? job.sourceItemId === sourceItemId : job.sourceUrl === sourceUrl) &&
      (!tool || job.tool === tool) &&
      (!modelKey || job.modelKey === modelKey),
  );

/** The one whose stems an order gets without a charge, whichever tool has separated them. */
export const findPaidSeparation = (
  separations: Separations,
  order: SeparationOrder,
): Separation | undefined => findSeparation(separations, { ...order, tool: undefined });

const hasEnded = (separation: Separation): boolean =>
  hasSeparationFailed(separation.status) || isSaved(separation);

interface SeparationStore {
  separations: Separations;
  /**
   * Starts one, or takes over the same one if it still runs or was left, since that is paid already. Each tool also
   * takes over the other's.
   */
  start(order: SeparationOrder): void;
  /** Its stems are still saved to the vault, also after a reload. The lab can reopen it when it is done, too. */
  leave(separation: Separation): void;
  /** Shows one again that was left. */
  reopen(separation: Separation): void;
  /** Leaves it, or drops it if it still waits for the connection and was never sent. */
  withdraw(separation: Separation): void;
  /** Ends one whose result the tool has taken, or that has failed. */
  take(separation: Separation): void;
  /** Hides a saved one from the lab until it is started again. */
  reset(separation: Separation): void;
  /** Tries at once to save what isn't in the vault yet. */
  retry(separation: Separation): void;
  refreshStemUrls(separation: Separation): Promise<void>;
}

/**
 * The paid separations of both tools. They continue while no tool is open and after a reload, until
 * their stems are in the vault.
 */
export const separationsOf = userStore<SeparationStore>(({ userId, signal, set, get }) => {
  const pollers = new Map<string, Poller>();
  const withdrawals = new Map<string, AbortController>();
  signal.addEventListener('abort', () => {
    for (const poller of pollers.values()) poller.stop();
  });

  /** Stores only this one, because another tab may have stored others. */
  function write(
    key: string,
    separation: Separation | undefined,
    storedAs: (former?: Separation) => Separation | undefined = () => separation,
  ): void {
    if (signal.aborted) return;
    set(({ separations }) => ({ separations: { ...separations, [key]: separation } }));
    separationRecord.update(userId, (stored) => ({ ...stored, [key]: storedAs(stored?.[key]) }));
  }

  function patch(key: string, change: Partial<Separation>): void {
    const separation = get().separations[key];
    if (!separation) return;
    const changed = { ...separation, ...change };
    // Another tab that follows it, too, may have left or even finished it.
    write(key, changed, (former) => former && { ...changed, isLeft: changed.isLeft || former.isLeft });
  }

  function end(key: string): void {
    pollers.get(key)?.stop();
    pollers.delete(key);
  }

  function remove(key: string): void {
    end(key);
    write(key, undefined);
  }

  /** Its stems are paid, so they are shown again to a user who returns to their song. */
  function keepSaved(key: string): void {
    end(key);
    patch(key, { isLeft: true });
    const kept = Object.entries(get().separations).filter(([, job]) => job?.isLeft && isSaved(job));
    for (const [oldest] of kept.slice(0, -KEPT_SEPARATIONS)) remove(oldest);
  }

  /** Stems that the service no longer has can't be taken over from the other tool, either. */
  function forgetSources(key: string): void {
    const { separations } = get();
    const taken = separations[key];
    for (const source of Object.values(separations)) {
      const isSource = source && source.tool !== taken?.tool && source.hash === taken?.hash;
      if (isSource && isSaved(source)) remove(separationKey(source));
    }
  }

  function fail(key: string, problem: Separation['problem'], error: unknown, status = 'failed'): void {
    end(key);
    if (problem === 'job' || errorStatus(error) === 404) forgetSources(key);
    if (get().separations[key]?.isLeft) {
      console.error('[Separations] stems were not saved:', error);
      write(key, undefined);
    } else patch(key, { status, problem, reason: friendlyErrorMessage(error, '') });
  }

  async function submit(key: string, { sourceUrl, modelKey }: Separation, run: PollRun): Promise<void> {
    const withdrawal = new AbortController();
    withdrawals.set(key, withdrawal);
    try {
      const ticket = await submitSeparation(sourceUrl, modelKey, withdrawal.signal);
      if (!run.signal.aborted) patch(key, { ...ticket, status: 'waiting' });
    } catch (error) {
      if (run.signal.aborted) return;
      if (withdrawal.signal.aborted) {
        // One that may have arrived is paid: the next run asks for its answer again.
        if (failureOf(error).kind === 'notSent') remove(key);
        return;
      }
      // An expired session is renewed by the next start of the app, which then continues.
      if (get().separations[key]?.isLeft && !isRefusal(error)) end(key);
      else fail(key, isSeparationBusy(error) ? 'busy' : 'create', error);
    }
  }

  async function query(key: string, separation: Separation, run: PollRun): Promise<void> {
    const { status, message, realHash, files } = await querySeparation(separation);
    if (run.signal.aborted) return;
    if (hasSeparationFailed(status)) return fail(key, 'job', message, status);
    if (status === 'done' && separation.remote && realHash) {
      patch(key, { hash: realHash, remote: false, problem: '' });
      pollers.get(key)?.runIn(REAL_HASH_DELAY_MS);
    } else patch(key, { status, files, problem: '' });
  }

  function markStem(key: string, url: string, state: StemSave['state'], copy?: ImportedStem): void {
    const { itemId = '', audioUrl = '' } = copy ?? {};
    const saves = get().separations[key]?.saves;
    patch(key, { saves: { ...saves, [url]: { state, itemId, audioUrl } } });
  }

  async function refreshStemUrls(key: string, hash: string): Promise<void> {
    for (const stem of await listStemImports(hash)) markStem(key, stem.fileUrl, 'saved', stem);
  }

  /** One after another. A stem that isn't saved doesn't keep the others from it. */
  async function saveStems(key: string, separation: Separation, run: PollRun): Promise<void> {
    await refreshStemUrls(key, separation.hash).catch((error) => {
      if (!isRefusal(error)) throw error;
    });
    let failure: unknown;
    for (const file of separation.files) {
      const { url, stem } = file;
      if (run.signal.aborted) return;
      if (!url || get().separations[key]?.saves[url]?.state === 'saved') continue;
      markStem(key, url, 'saving');
      try {
        const copy = await importStem(separation, file, `${titleOf(separation)}-${stem}`);
        markStem(key, url, 'saved', copy);
      } catch (error) {
        markStem(key, url, 'failed');
        failure = error;
      }
    }
    if (failure) throw failure;
  }

  async function saveGroup(key: string, separation: Separation): Promise<void> {
    const group = separation.group ?? (await importStemGroup(separation, titleOf(separation)));
    patch(key, { group, problem: '' });
    if (asList(group.stems).length > 0) return;
    const id = asText(group.group_id);
    patch(key, { group: { ...group, ...(await audioLabJson(`groups/${encodeURIComponent(id)}`)) } });
  }

  async function save(key: string, separation: Separation, run: PollRun): Promise<void> {
    try {
      await (separation.tool === 'lab' ? saveStems(key, separation, run) : saveGroup(key, separation));
      if (run.signal.aborted) return;
      patch(key, { problem: '' });
      end(key);
      if (get().separations[key]?.isLeft) keepSaved(key);
    } catch (error) {
      if (run.signal.aborted) return;
      if (isGridCapacityError(error)) patch(key, { problem: 'vaultFull' });
      else if (isSeparationBusy(error)) patch(key, { problem: '' });
      else if (!isRefusal(error)) patch(key, { problem: 'save', reason: friendlyErrorMessage(error, '') });
      // The lab offers to retry each stem.
      else fail(key, 'save', error, separation.tool === 'lab' ? separation.status : 'failed');
    }
  }

  async function advance(key: string, run: PollRun): Promise<void> {
    const step = () => get().separations[key];
    if (step()?.hash === '') await submit(key, step()!, run);
    if (step()?.hash && step()?.files.length === 0) await query(key, step()!, run);
    if (step()?.files.length) await save(key, step()!, run);
  }

  function follow(key: string): void {
    end(key);
    const poller = startPoller((run) => advance(key, run), {
      intervalMs: () =>
        get().separations[key]?.problem === 'vaultFull' ? FULL_VAULT_POLL_MS : SEPARATION_POLL_MS,
      firstDelayMs: 0,
      wakeOn: ['online', 'focus', 'pageshow', 'visible'],
      onError(error) {
        // The service no longer knows the job, or nobody would see that it refuses to tell its state.
        const isLost = errorStatus(error) === 404 || (get().separations[key]?.isLeft && isRefusal(error));
        if (isLost) fail(key, 'job', error);
        else if (!isUndecided(error)) {
          patch(key, { problem: 'query', reason: friendlyErrorMessage(error, '') });
        }
      },
    });
    pollers.set(key, poller);
  }

  function retry(key: string): void {
    const poller = pollers.get(key);
    if (poller) poller.runIn(0);
    else follow(key);
  }

  /** Continues one that a reload has interrupted. A repeated submission isn't charged again. */
  async function resume(key: string, separation: Separation): Promise<void> {
    const { hash, sourceUrl, modelKey } = separation;
    if (hash || (await isSeparationOpen(sourceUrl, modelKey))) retry(key);
    else fail(key, 'create', new Error('The separation was refused, or is too old to be sent again.'));
  }

  function reopen(separation: Separation): void {
    const key = separationKey(separation);
    // The group may have been deleted from the vault since; saving it again returns the one that is there.
    write(key, { ...separation, isLeft: false, group: null });
    retry(key);
  }

  function leave(separation: Separation): void {
    const key = separationKey(separation);
    if (isSaved(separation)) keepSaved(key);
    else if (hasEnded(separation)) remove(key);
    else {
      patch(key, { isLeft: true });
      retry(key);
    }
  }

  adoptFormerSeparations(userId);
  const separations = separationRecord.read(userId) ?? {};
  queueMicrotask(() => {
    for (const [key, separation] of Object.entries(separations)) {
      if (separation && !hasEnded(separation)) void resume(key, separation);
    }
  });

  return {
    separations,
    start(order) {
      const key = separationKey(order);
      const known = get().separations[key];
      if (known && !known.isReset && (known.isLeft || !hasEnded(known))) return reopen(known);
      const { hash, remote } = findPaidSeparation(get().separations, order) ?? { hash: '', remote: false };
      write(key, {
        ...order,
        hash,
        remote,
        status: hash ? 'waiting' : 'creating',
        files: [],
        saves: {},
        group: null,
        isLeft: false,
        isReset: false,
        problem: '',
        reason: '',
      });
      follow(key);
    },
    leave,
    reopen,
    withdraw(separation) {
      leave(separation);
      withdrawals.get(separationKey(separation))?.abort();
    },
    take: (separation) => (isSaved(separation) ? keepSaved : remove)(separationKey(separation)),
    reset(separation) {
      const key = separationKey(separation);
      patch(key, { isReset: true });
      keepSaved(key);
    },
    retry(separation) {
      const key = separationKey(separation);
      patch(key, { problem: '' });
      retry(key);
    },
    refreshStemUrls: (separation) => refreshStemUrls(separationKey(separation), separation.hash),
  };
});
