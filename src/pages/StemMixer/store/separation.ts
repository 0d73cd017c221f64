import { type Poller, startPoller } from '@/lib/async/poller';
import { replyBody } from '@/services/api/replies';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { audioLabFetch } from '@/services/music/audioLab';
import { capabilityUnavailableReason } from '@/services/music/model/capabilities';
import { canSeparate, hasSeparationFailed, type SeparationFile } from '@/services/music/model/separation';
import {
  isSeparationBusy,
  isSeparationOpen,
  querySeparation,
  SEPARATION_POLL_MS,
  submitSeparation,
} from '@/services/music/separation';
import { normalizeGroup, type StemGroup } from '../model/sources';
import { isEdited } from '../model/track';
import { type MixerSession, mixerText } from './session';
import { fetchGroup, loadGroups } from './sources';
import type { StemLoader } from './stemLoader';
import type { SeparationRecord } from './storage';

const FIRST_QUERY_DELAY_MS = 6000;

const isImported = (record: SeparationRecord): boolean =>
  Boolean(record.importedGroupId || record.importedStems?.length);

/** Returns the record with its group, "later" if the server asks for another attempt, or "refused". */
async function importGroup(record: SeparationRecord, files: SeparationFile[]) {
  const response = await audioLabFetch('mvsep/import-group', {
    json: {
      title: record.sourceTitle || mixerText('page_title'),
      source_title: record.sourceTitle,
      origin_source_url: record.sourceUrl,
      source_item_id: record.sourceItemId ?? '',
      mvsep_hash: record.hash,
      model_key: record.modelKey,
      stems: files.map(({ url, stem }) => ({ source_url: url, stem })),
    },
  });
  if (response.status === 409) return 'later';
  const reply = await replyBody(response);
  const group = normalizeGroup(reply);
  const imported = {
    ...record,
    importedGroupId: group.group_id,
    importedTitle: group.title || record.sourceTitle,
    importedStems: group.stems,
    importedMetadata: group.metadata,
  };
  return response.ok && reply.ok === true && isImported(imported) ? imported : 'refused';
}

async function importedGroupOf(record: SeparationRecord): Promise<StemGroup | null> {
  const {
    importedGroupId: group_id = '',
    importedStems: stems = [],
    importedMetadata: metadata = {},
  } = record;
  const title = record.importedTitle || record.sourceTitle;
  if (stems.length > 0) return { group_id, title, stems, metadata };
  const fetched = await fetchGroup(group_id).catch(() => null);
  return fetched?.stems.length ? { ...fetched, title: fetched.title || title } : null;
}

export function createSeparation(session: MixerSession, loader: StemLoader) {
  const { get, set, workRound } = session;
  const stored = session.storage.separation;
  let poller: Poller | undefined;

  function finish(status: 'sep_done' | 'sep_offer' | 'err_sep' | 'err_queue_busy', error?: unknown): void {
    poller?.stop();
    stored.remove();
    set({ separating: false, sepStatus: friendlyErrorMessage(error, mixerText(status)) });
  }

  async function applyImportedGroup(record: SeparationRecord, signal: AbortSignal): Promise<void> {
    set({ sepStatus: mixerText('sep_saving_group') });
    const group = await importedGroupOf(record);
    if (signal.aborted) return;
    if (!group) return set({ sepStatus: mixerText('err_load') });

    set({ pendingSource: null });
    void loadGroups(session);
    // If the page was left while these stems loaded, their tracks were restored, perhaps with edits.
    const isOpen = group.stems.every(({ audio_url }) =>
      get().tracks.some((track) => track.sourceUrl === audio_url),
    );
    if (!isOpen && get().tracks.some(isEdited)) {
      set({ offeredGroup: group });
      return finish('sep_offer');
    }
    if (isOpen) set({ group });
    await (isOpen ? loader.restoring : loader.loadStems(group));
    if (!signal.aborted) finish('sep_done');
  }

  /** Its cycles never overlap, so a return to the app can't start a second import or load. */
  function pollSeparation(initial: SeparationRecord, delayMs: number): void {
    let record = initial;

    async function cycle(signal: AbortSignal): Promise<void> {
      if (!isImported(record)) {
        const { status, files } = await querySeparation(record);
        if (signal.aborted) return;
        if (hasSeparationFailed(status)) return finish('err_sep');
        if (status !== 'done' || files.length === 0) return;

        set({ sepStatus: mixerText('sep_saving_group') });
        const outcome = await importGroup(record, files);
        if (typeof outcome === 'object') {
          record = outcome;
          // Also stored when the page was left, but not after a reset, which has removed the record.
          if (stored.read()?.hash === record.hash) stored.write(record);
        }
        if (signal.aborted || outcome === 'later') return;
        if (outcome === 'refused') return finish('err_sep');
      }
      await applyImportedGroup(record, signal);
    }

    set({ separating: true, sepStatus: mixerText('sep_processing'), modelKey: record.modelKey });
    poller = startPoller(({ signal }) => cycle(signal), {
      intervalMs: SEPARATION_POLL_MS,
      firstDelayMs: delayMs,
      wakeOn: ['focus', 'pageshow', 'visible'],
    });
  }

  async function submit(record: SeparationRecord): Promise<void> {
    const isCurrent = workRound.watch();
    set({ separating: true, sepStatus: mixerText('sep_processing') });
    try {
      const { hash } = await submitSeparation(record.sourceUrl, record.modelKey);
      if (!isCurrent()) return;
      // If the page was left, the next visit may have had the same answer already, and have
      // continued with it.
      const latest = stored.read();
      const isAwaited = latest?.hash === '' && latest.startedAt === record.startedAt;
      if (session.signal.aborted && !isAwaited) return;
      const submitted = { ...record, hash };
      stored.write(submitted);
      if (!session.signal.aborted) pollSeparation(submitted, FIRST_QUERY_DELAY_MS);
    } catch (error) {
      if (isCurrent() && !session.signal.aborted)
        finish(isSeparationBusy(error) ? 'err_queue_busy' : 'err_sep', error);
    }
  }

  /** Continues a separation that was sent, but not answered before the page was left or reloaded. */
  async function resubmit(record: SeparationRecord): Promise<void> {
    const isCurrent = workRound.watch();
    const isOpen = await isSeparationOpen(record.sourceUrl, record.modelKey);
    if (!isCurrent() || session.signal.aborted) return;
    const latest = stored.read();
    if (latest?.hash) pollSeparation(latest, 0);
    else if (isOpen) await submit(record);
    else finish('err_sep');
  }

  return {
    async executeSeparation(): Promise<void> {
      const { pendingSource, separating, modelKey } = get();
      if (!pendingSource || separating) return;
      if (!canSeparate(session.capabilities())) {
        return set({
          sepStatus: capabilityUnavailableReason(session.capabilities(), 'audio_stem_separation'),
        });
      }
      const { sourceUrl, title: sourceTitle, sourceItemId } = pendingSource;
      const record = { hash: '', sourceUrl, sourceTitle, modelKey, startedAt: Date.now(), sourceItemId };
      stored.write(record);
      await submit(record);
    },

    resumeSeparation(): void {
      const record = stored.read();
      if (record?.hash) pollSeparation(record, 0);
      else if (record) void resubmit(record);
    },

    stop: () => poller?.stop(),
  };
}
