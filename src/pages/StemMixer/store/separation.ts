/*
 * Connects the mixer with the user's separations, which live in a store of their own that is
 * shared with the audio lab. executeSeparation turns the pending source and model into an order
 * and starts it. A watcher then passes changes of the shown separation to show, which updates the
 * status and, once the stems are saved, opens them through the loader. Finished or failed
 * separations are handed to take, and stems that would overwrite an edited mix are kept as an
 * offer.
 */
import type { Separation, SeparationOrder } from '@/features/audioTools/separationRecord';
import {
  findPaidSeparation,
  findSeparation,
  isSaved,
  separationsOf,
} from '@/features/audioTools/separations';
import { watchStore } from '@/lib/state/watchStore';
import { capabilityUnavailableReason } from '@/services/music/model/capabilities';
import { canSeparate, hasSeparationFailed } from '@/services/music/model/separation';
import { i18next } from '@/texts/setup';
import { normalizeGroup, type SeparableSong, type StemGroup } from '../model/sources';
import { isEdited } from '../model/track';
import { type MixerSession, mixerText } from './session';
import { type createSources, loadGroups } from './sources';
import type { StemLoader } from './stemLoader';

/**
 * The order of the checks matters: a failure outranks any problem, and a full vault outranks
 * saving. Files that exist without such a problem mean that the stems are being saved; before
 * that, the song is still being processed.
 */
function statusText({ status, problem, reason, group, files }: Separation): string {
  if (hasSeparationFailed(status)) {
    return reason || mixerText(problem === 'busy' ? 'err_queue_busy' : 'err_sep');
  }
  if (problem === 'vaultFull') return i18next.t('err_mvsep_vault_full', { ns: 'audioLab' });
  if (problem === 'save' && group) return mixerText('err_load');
  return mixerText(files.length > 0 ? 'sep_saving_group' : 'sep_processing');
}

/** Shows the running separation, and opens its stems. */
export function createSeparation(
  session: MixerSession,
  loader: StemLoader,
  sources: ReturnType<typeof createSources>,
) {
  const { get, set, workRound } = session;
  const owner = separationsOf(session.userId ?? '');
  const { start, leave, withdraw, take, retry } = owner.getState();
  // Separations started in the lab and those the user has left are skipped, so at most the first
  // remaining mixer separation is shown.
  const findShown = () =>
    Object.values(owner.getState().separations).find(
      (separation) => separation?.tool === 'mixer' && !separation.isLeft,
    );

  async function open(group: StemGroup): Promise<void> {
    // Watches the round before loading starts, so that a reset during loadStems keeps the late
    // "done" status from appearing.
    const isCurrent = workRound.watch();
    void loadGroups(session);
    // Edited tracks are not replaced without consent. The group waits in offeredGroup until
    // openOffer loads it.
    if (get().tracks.some(isEdited)) {
      return set({ offeredGroup: group, separating: false, sepStatus: mixerText('sep_offer') });
    }
    await loader.loadStems(group);
    if (isCurrent()) set({ separating: false, sepStatus: mixerText('sep_done') });
  }

  function show(separation: Separation): void {
    const { sourceTitle, sourceUrl } = separation;
    const hasFailed = hasSeparationFailed(separation.status);
    // It may take the user a while to make room, and other songs can be mixed meanwhile.
    const isVaultFull = separation.problem === 'vaultFull';
    // A full vault is neither a failure nor a running separation here: the message stays, but the
    // source buttons are released.
    set({ separating: !hasFailed && !isVaultFull, sepStatus: statusText(separation) });
    if (hasFailed) take(separation);
    // Another song may have been chosen meanwhile.
    const isPending = get().pendingSource?.sourceUrl === sourceUrl;
    // The source is cleared only if it is still the one being separated. With song A finishing
    // while song B is pending, the URLs differ and B stays.
    if (isPending && (isVaultFull || isSaved(separation))) set({ pendingSource: null });
    if (!isSaved(separation)) return;
    const group = normalizeGroup(separation.group ?? {});
    // open is not awaited, so take follows without waiting for the stems to load. A group without
    // a title gets the title of its source.
    void open({ ...group, title: group.title || sourceTitle });
    take(separation);
  }

  // An offer restored from storage gets its message back, as the button to open it would otherwise
  // stand without an explanation.
  if (get().offeredGroup) set({ sepStatus: mixerText('sep_offer') });
  const shown = findShown();
  // A new visit tries again to save stems that found the vault full, since room may have been made
  // since.
  if (shown?.problem === 'vaultFull') retry(shown);
  const stopWatching = watchStore(
    owner,
    () => [findShown()],
    () => {
      const separation = findShown();
      if (separation) show(separation);
    },
  );

  // Builds the order from the current store state, so a change of source or model takes effect on
  // the next call. Both executeSeparation and isPaid use it and therefore agree on what would be
  // ordered.
  function pendingOrder(): SeparationOrder | undefined {
    const { pendingSource, modelKey } = get();
    if (!pendingSource) return undefined;
    const { sourceUrl, title: sourceTitle, sourceItemId = '' } = pendingSource;
    return { tool: 'mixer', sourceUrl, sourceTitle, sourceItemId, modelKey };
  }

  function executeSeparation(): void {
    const { separating, uploading } = get();
    const order = pendingOrder();
    // The state is checked here as well as on the button, because chooseSong also calls this
    // method directly.
    if (!order || separating || uploading) return;
    const capabilities = session.capabilities();
    if (!canSeparate(capabilities)) {
      set({ sepStatus: capabilityUnavailableReason(capabilities, 'audio_stem_separation') });
      return;
    }
    // The old separation must be left before the new one starts, or findShown could go on
    // returning the old one.
    const shown = findShown();
    if (shown) leave(shown);
    start(order);
  }

  // Without a tool, separations from the mixer and the lab both count; with 'lab', only the lab's
  // do.
  const findOf = ({ id: sourceItemId, audio_url: sourceUrl }: SeparableSong, tool?: 'lab') =>
    findSeparation(owner.getState().separations, { sourceItemId, sourceUrl, tool });

  return {
    executeSeparation,
    /** Whether the chosen type of stems is free, because the song was separated into it before. */
    isPaid(): boolean {
      const order = pendingOrder();
      return order !== undefined && findPaidSeparation(owner.getState().separations, order) !== undefined;
    },
    isSeparated: (song: SeparableSong): boolean => findOf(song) !== undefined,

    /**
     * The stems of a song that the audio lab has separated are taken over at once, because they are paid. If they are
     * open already, the user wants another type of stems.
     */
    chooseSong(song: SeparableSong): void {
      // Comes first because it sets the pendingSource from which executeSeparation builds its
      // order. The model of the lab's separation must be set before that call for the same reason.
      sources.chooseSongForSeparation(song);
      const inLab = findOf(song, 'lab');
      if (!inLab) return;
      set({ modelKey: inLab.modelKey });
      // Equal hashes mean that these stems are the open group. The song then just stays pending,
      // and the user can pick another model.
      if (get().group?.metadata.mvsep_hash !== inLab.hash) executeSeparation();
    },

    /** Once it was sent it can't be cancelled, so its stems still reach the vault. */
    withdraw(): void {
      const separation = findShown();
      if (separation) withdraw(separation);
    },

    stop: stopWatching,
  };
}
