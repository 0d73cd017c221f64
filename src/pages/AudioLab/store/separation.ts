/*
 * Connects the lab's session to the user's separations, which live in a store of their own.
 * Actions such as `create` and `reset` call that store; its subscription then runs `show`, which
 * copies the current song's separation into the session. A second watcher turns the problem of the
 * shown separation into the session's `error`. Both keep running until `stop` is called.
 */
import type { Separation, SeparationOrder } from '@/features/audioTools/separationRecord';
import { findPaidSeparation, isSaved, separationsOf } from '@/features/audioTools/separations';
import { singleFlight } from '@/lib/async/singleFlight';
import { watchStore } from '@/lib/state/watchStore';
import { capabilityUnavailableReason } from '@/services/music/model/capabilities';
import { canSeparate, hasSeparationFailed } from '@/services/music/model/separation';
import { loadMusicList } from './catalog';
import { failureText, type LabSession, labText } from './session';

const PROBLEM_TEXTS = {
  busy: 'err_mvsep_queue_busy',
  create: 'err_mvsep_create_failed',
  query: 'err_mvsep_query_failed',
  job: 'err_mvsep_failed',
  save: 'err_mvsep_import_failed',
} as const;

/** Shows the separation of the current song. */
export function createSeparation(session: LabSession) {
  const { get, set } = session;
  const owner = separationsOf(session.userId ?? '');
  const { start, leave, reopen, take, reset, retry, refreshStemUrls } = owner.getState();
  const listings = new Map<string, Promise<void>>();

  const all = () =>
    Object.values(owner.getState().separations).filter(
      (separation): separation is Separation => separation?.tool === 'lab',
    );
  // Left separations are hidden from the lab but stay in `all`, where `reopen` can still find
  // them.
  const shown = () => all().filter(({ isLeft }) => !isLeft);
  // The item id decides if the separation has one, even when the URLs are equal. The URL counts
  // only for a separation without an item id.
  const isOfCurrentSong = ({ sourceItemId, sourceUrl }: Separation): boolean =>
    sourceItemId ? sourceItemId === get().selectedItemId : sourceUrl === get().sourceUrl;

  // Runs before the first `show`, so the session never receives the unleft separation of another
  // song from an earlier visit.
  for (const separation of shown()) {
    if (!isOfCurrentSong(separation)) leave(separation);
    else if (separation.problem === 'vaultFull') retry(separation);
  }
  function show(): void {
    const before = get().separation;
    const separation = shown().find(isOfCurrentSong) ?? null;
    set({ separation });
    // The list is reloaded only on the step from unsaved to saved. A separation that is saved
    // already at the first call causes no reload, because the session starts with null.
    if (before && separation && isSaved(separation) && !isSaved(before)) void loadMusicList(session);
  }
  show();
  const cleanups = [
    owner.subscribe(show),
    watchStore(
      session.store,
      ({ separation }) => [separation?.problem, separation?.reason],
      ({ separation }) => {
        // The section itself says that the vault is full, as long as it is.
        if (!separation?.problem || separation.problem === 'vaultFull') return;
        // The separation's own reason takes precedence over the general text for its problem.
        const error = separation.reason || labText(PROBLEM_TEXTS[separation.problem]);
        set({ error });
        if (hasSeparationFailed(separation.status)) return take(separation);
        // Clears only the message that was set here; an error that has replaced it since then
        // stays.
        return () => set((state) => (state.error === error ? { error: '' } : {}));
      },
    ),
  ];

  function currentOrder(): SeparationOrder {
    const { sourceUrl, sourceTitle, selectedItemId: sourceItemId, modelKey } = get();
    return { tool: 'lab', sourceUrl, sourceTitle, sourceItemId, modelKey };
  }

  return {
    /** Whether the chosen type of stems is free, because the song was separated into it before. */
    isPaid: (): boolean => findPaidSeparation(owner.getState().separations, currentOrder()) !== undefined,

    create(): void {
      const { separation } = get();
      const order = currentOrder();
      // Stays empty if both checks pass, so that the `set` below also clears the error of an
      // earlier attempt.
      let error = '';
      if (!canSeparate(session.capabilities())) {
        error = capabilityUnavailableReason(session.capabilities(), 'audio_stems');
      } else if (!order.sourceUrl) error = labText('err_mvsep_need_source');
      set({ error, message: '' });
      if (error) return;
      // Must come before `start`: `show` takes the first unleft match, so the older of two
      // separations of one song could hide the new one.
      if (separation) leave(separation);
      start(order);
    },

    /** It can't be cancelled, so it continues in the background. */
    leave(): void {
      const { separation } = get();
      if (separation) leave(separation);
    },

    /** The song can then be ordered once more. */
    reset(): void {
      const { separation } = get();
      // Only a saved separation is reset. One with unsaved stems is left instead, so it isn't
      // lost.
      if (separation) (isSaved(separation) ? reset : leave)(separation);
    },

    /** For a user who returns to a song whose separation is done, or has continued in the background. */
    reopen(): void {
      // Takes the last match, left ones included, and skips those that the user has reset.
      const separation = all().findLast((job) => isOfCurrentSong(job) && !job.isReset);
      if (separation) reopen(separation);
    },

    retryStems(): void {
      const { separation } = get();
      set({ error: '' });
      if (separation) retry(separation);
    },

    /** All players report expired URLs at the same time. */
    async refreshStemUrls(): Promise<void> {
      const { separation } = get();
      if (!separation) return;
      try {
        // The hash is the key, so simultaneous calls for one separation can share a request, while
        // another separation gets its own.
        await singleFlight(listings, separation.hash, () => refreshStemUrls(separation));
      } catch (error) {
        set({ error: failureText(error, 'err_mvsep_results_restore_failed') });
      }
    },

    stop(): void {
      for (const cleanup of cleanups) cleanup();
    },
  };
}
