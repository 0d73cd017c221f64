/*
 * Exports the current mix through the audio lab and applies mastering presets to a mix that was
 * already exported. handleExport stores a record before it sends the request, so that a lost
 * answer or a reload can be made good by polling for the result under the same request id. The
 * stored record also decides whether an answer still counts: once it is gone or replaced, late
 * results are dropped. handleMasterExisting keeps no record and checks instead that the shown
 * versions are still the ones it started from. Both report through exporting, exportStatus and
 * resultVariants in the session's store.
 */
import { type Poller, type PollRun, startPoller } from '@/lib/async/poller';
import type { JsonRecord } from '@/lib/values';
import { failureOf } from '@/services/api/failures';
import { ApiError, acceptedReply, replyBody } from '@/services/api/replies';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { paidRequest } from '@/services/membership/paidRequest';
import { audioLabFetch } from '@/services/music/audioLab';
import { capabilityUnavailableReason, isCapabilityAvailable } from '@/services/music/model/capabilities';
import {
  isMixVersion,
  mergeResultVariants,
  missingPresets,
  mixTrackFields,
  normalizeResultVariants,
  replyErrorText,
} from '../model/mix';
import { groupDisplayTitle } from '../model/sources';
import { type MixerSession, mixerText } from './session';
import { loadGroups } from './sources';
import type { MixExportRecord } from './storage';

/**
 * Also the delay before the first query when an export request ended without a clear answer.
 */
const RESULT_POLL_MS = 5000;
/**
 * The first query after a reload comes sooner, because the mix may have been finished in the
 * meantime.
 */
const RELOAD_DELAY_MS = 1200;
/** A device that is offline may be back in a moment; else the user hears of it soon. */
const OFFLINE_LIMIT_MS = 10_000;
/**
 * Applies while the result queries themselves are answered with an error, which says nothing about
 * the mix.
 */
const RESUME_LIMIT_MS = 6 * 3600_000;
/**
 * Applies when the query succeeds but reports no result, so it is much shorter than the limit for
 * failing queries.
 */
const ARRIVAL_LIMIT_MS = 10 * 60_000;

/**
 * The padding keeps the random part at six characters, since short fractions have few digits in
 * base 36: 0.5 becomes "0.i", the slice leaves "i", and padding makes it "i00000".
 */
const newRequestId = () => `sm-${Date.now()}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`;

/** A repeated request keeps its id, so the mix is rendered and saved only once. */
const requestOnce = (path: 'mix' | 'master', requestId: string | undefined, body: JsonRecord) =>
  paidRequest({
    content: [path, body],
    requestId,
    limitMs: navigator.onLine ? undefined : OFFLINE_LIMIT_MS,
    // The id is sent as client_request_id, and for a mix it is the one findResult later asks for.
    send: async (id, signal) => {
      const response = await audioLabFetch(path, { json: { ...body, client_request_id: id }, signal });
      return acceptedReply(response, { strict: true, ok: 'ignored' });
    },
  });

/**
 * The service's own error text, if the error carries a reply, is handed over as the fallback, and
 * the general export error is the last resort.
 */
const refusalOf = (error: unknown): string =>
  friendlyErrorMessage(
    error,
    replyErrorText(error instanceof ApiError ? error.body : {}, mixerText('err_export')),
  );

export function createMixExport(session: MixerSession) {
  const { get, set, signal } = session;
  const stored = session.storage.mixExport;
  let poller: Poller | undefined;

  const show = (exportStatus: string) => set({ exportStatus });

  /** Shows the reason when it isn't available. */
  function isAvailable(key: 'audio_export' | 'audio_mastering'): boolean {
    const available = isCapabilityAvailable(session.capabilities(), key);
    if (!available) show(capabilityUnavailableReason(session.capabilities(), key));
    return available;
  }

  /** False once a reset or a change of the group has ended the wait for this mix. */
  const isWanted = ({ clientRequestId }: MixExportRecord) =>
    stored.read()?.clientRequestId === clientRequestId;

  // Ends the wait for a mix with a final message. After the page was left nobody would see it, so
  // it is written into the record as failure, and findResult shows it on the next visit. Otherwise
  // the record is removed, so that a reload doesn't resume a finished export.
  function finish(record: MixExportRecord, exportStatus: string): void {
    if (!isWanted(record)) return;
    if (signal.aborted) return void stored.write({ ...record, failure: exportStatus });
    poller?.stop();
    stored.remove();
    set({ exporting: false, exportStatus });
  }

  // Takes both the direct answer to the export and a result found by polling. A reply without
  // usable variants counts as a failure, even if the request itself succeeded.
  function applyMixResult(record: MixExportRecord, reply: JsonRecord, isAccepted: boolean): void {
    if (!isWanted(record)) return;
    const resultVariants = isAccepted ? normalizeResultVariants(reply) : [];
    if (resultVariants.length === 0) finish(record, replyErrorText(reply, mixerText('err_export')));
    // If the page was left, the record stays, so that the next visit fetches the result.
    else if (!signal.aborted) {
      set({ resultVariants });
      finish(record, mixerText(resultVariants.length > 1 ? 'export_done_mastering' : 'export_done'));
      void loadGroups(session);
    }
  }

  async function findResult(record: MixExportRecord, run: PollRun): Promise<void> {
    // The record is read anew on each run, because a reset may have removed it or an earlier
    // visit's request may have added its failure to it since polling began.
    const current = stored.read();
    if (current?.clientRequestId !== record.clientRequestId) return poller?.stop();
    if (current.failure) return finish(record, current.failure);
    const response = await audioLabFetch(`mix/results/${encodeURIComponent(record.clientRequestId)}`, {
      signal: run.signal,
    });
    const reply = await replyBody(response);
    // The run can be aborted while the body is being read, and its answer must not be applied
    // then.
    if (run.signal.aborted) return;
    if (response.ok && reply.found === true) return applyMixResult(record, reply, true);
    // Without a result, the service never received the request, or has refused it after the app was closed.
    const limitMs = response.ok ? ARRIVAL_LIMIT_MS : RESUME_LIMIT_MS;
    // Eleven minutes after the start, a successful query without a result is past the 600,000 ms
    // limit and ends the wait, whereas a failing query at the same age lets polling go on for up
    // to six hours. The age counts from startedAt in the record, so a reload doesn't extend it.
    if (Date.now() - record.startedAt > limitMs) finish(record, mixerText('export_resume_expired'));
  }

  function resumeMixExport(record: MixExportRecord, delayMs: number): void {
    set({ exporting: true, exportStatus: mixerText('export_resuming') });
    poller = startPoller((run) => findResult(record, run), {
      intervalMs: RESULT_POLL_MS,
      firstDelayMs: delayMs,
    });
  }

  // Checks everything that can be refused locally before a record is written or a request is sent.
  // Mastering needs its own capability only when it is switched on.
  async function handleExport(): Promise<void> {
    const { group, masteringEnabled, selectedMasteringKeys } = get();
    if (!isAvailable('audio_export') || (masteringEnabled && !isAvailable('audio_mastering'))) return;
    const tracks = mixTrackFields(get().tracks);
    if (tracks.length === 0) return show(mixerText('err_no_tracks'));
    if (tracks.every(({ muted }) => muted)) return show(mixerText('err_all_muted'));

    // Presets that stay selected while mastering is off are left out of the record and the
    // request.
    const presetKeys = masteringEnabled ? selectedMasteringKeys : [];
    const record = {
      clientRequestId: newRequestId(),
      startedAt: Date.now(),
      masteringEnabled,
      presetKeys,
    };
    const groupTitle = group && groupDisplayTitle(group);
    // Must come before the request: isWanted compares with the stored record, so without it even a
    // successful answer would be dropped, and a reload during rendering would have nothing to
    // resume.
    stored.write(record);
    set({ exporting: true, resultVariants: [] });
    show(mixerText(masteringEnabled ? 'export_processing_mastering' : 'export_processing'));
    try {
      const reply = await requestOnce('mix', record.clientRequestId, {
        title: groupTitle ? `${groupTitle} - 分轨混音` : mixerText('page_title'),
        group_id: group?.group_id ?? '',
        master_gain_db: 0,
        output_format: 'mp3',
        mastering: { enabled: masteringEnabled, preset_keys: presetKeys },
        tracks,
      });
      applyMixResult(record, reply, true);
    } catch (error) {
      // Only a mix that may have arrived can still be found.
      if (failureOf(error).kind !== 'unknown') finish(record, refusalOf(error));
      else if (!signal.aborted) resumeMixExport(record, RESULT_POLL_MS);
    }
  }

  // Sends the exported mix for mastering with the selected presets that have no version yet. At
  // least one unmastered version must be among the results, as it is the source.
  async function handleMasterExisting(): Promise<void> {
    if (!isAvailable('audio_mastering')) return;
    const { resultVariants, selectedMasteringKeys, group } = get();
    const source = resultVariants.find(isMixVersion);
    if (!source) return show(mixerText('mastering_need_original'));
    const presets = missingPresets(selectedMasteringKeys, resultVariants);
    if (presets.length === 0) return show(mixerText('mastering_duplicate_skip'));

    // resultVariants was read before this point and is the yardstick for settle: it is compared by
    // identity, so any replacement of the array in the store makes the answer obsolete.
    set({ exporting: true, exportStatus: mixerText('mastering_processing') });
    /** Another group and a reset have other versions, or none. */
    function settle(exportStatus: string, variants = resultVariants): void {
      if (get().resultVariants !== resultVariants) return;
      set({ exporting: false, exportStatus, resultVariants: variants });
    }
    try {
      const reply = await requestOnce('master', undefined, {
        source_item_id: source.item_id,
        source_url: source.item_id ? '' : source.audio_url,
        title: source.title || group?.title || mixerText('page_title'),
        output_format: 'mp3',
        preset_keys: presets,
      });
      // A reply without a variants array is an error, but an array that yields no versions is
      // reported as duplicates skipped.
      if (!Array.isArray(reply.variants)) return settle(replyErrorText(reply, mixerText('err_export')));
      const masters = normalizeResultVariants(reply);
      settle(
        mixerText(masters.length > 0 ? 'mastering_done' : 'mastering_duplicate_skip'),
        mergeResultVariants([...resultVariants, ...masters]),
      );
    } catch (error) {
      settle(refusalOf(error));
    }
  }

  return {
    handleExport,
    handleMasterExisting,
    // Ends only the polling. The stored record stays, so resume can pick it up later.
    stop: () => poller?.stop(),

    resume(): void {
      // Without a record to resume, the stored entry is cleared as well.
      const record = stored.read();
      if (record) resumeMixExport(record, RELOAD_DELAY_MS);
      else stored.remove();
    },
  };
}
