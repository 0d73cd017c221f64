import { type Poller, type PollRun, startPoller } from '@/lib/async/poller';
import type { JsonRecord } from '@/lib/values';
import { failureOf } from '@/services/api/failures';
import { replyBody } from '@/services/api/replies';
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

const RESULT_POLL_MS = 5000;
const RELOAD_DELAY_MS = 1200;
const RESUME_LIMIT_MS = 6 * 3600_000;

const newRequestId = (prefix: string) =>
  `${prefix}-${Date.now()}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`;

const hasExpired = ({ startedAt }: MixExportRecord): boolean => Date.now() - startedAt > RESUME_LIMIT_MS;

export function createMixExport(session: MixerSession) {
  const { get, set, signal } = session;
  const stored = session.storage.mixExport;
  let poller: Poller | undefined;

  const show = (exportStatus: string) => set({ exportStatus });

  /** Says why, where it isn't. */
  function isAvailable(key: 'audio_export' | 'audio_mastering'): boolean {
    const available = isCapabilityAvailable(session.capabilities(), key);
    if (!available) show(capabilityUnavailableReason(session.capabilities(), key));
    return available;
  }

  function finish({ clientRequestId }: MixExportRecord, exportStatus: string): void {
    poller?.stop();
    if (stored.read()?.clientRequestId === clientRequestId) stored.remove();
    set({ exporting: false, exportStatus });
  }

  function applyMixResult(record: MixExportRecord, reply: JsonRecord, isAccepted: boolean): void {
    const resultVariants = isAccepted ? normalizeResultVariants(reply) : [];
    if (resultVariants.length === 0) finish(record, replyErrorText(reply, mixerText('err_export')));
    // After leaving the record stays, so that the next visit fetches the result.
    else if (!signal.aborted) {
      set({ resultVariants });
      finish(record, mixerText(resultVariants.length > 1 ? 'export_done_mastering' : 'export_done'));
      void loadGroups(session);
    }
  }

  async function findResult(record: MixExportRecord, run: PollRun): Promise<void> {
    if (hasExpired(record)) return finish(record, mixerText('export_resume_expired'));
    const response = await audioLabFetch(`mix/results/${encodeURIComponent(record.clientRequestId)}`, {
      signal: run.signal,
    });
    const reply = await replyBody(response);
    if (!run.signal.aborted && response.ok && reply.found === true) applyMixResult(record, reply, true);
  }

  function resumeMixExport(record: MixExportRecord, delayMs: number): void {
    set({ exporting: true, exportStatus: mixerText('export_resuming') });
    poller = startPoller((run) => findResult(record, run), {
      intervalMs: RESULT_POLL_MS,
      firstDelayMs: delayMs,
    });
  }

  async function handleExport(): Promise<void> {
    const { group, masteringEnabled, selectedMasteringKeys } = get();
    if (!isAvailable('audio_export') || (masteringEnabled && !isAvailable('audio_mastering'))) return;
    const tracks = mixTrackFields(get().tracks);
    if (tracks.length === 0) return show(mixerText('err_no_tracks'));
    if (tracks.every(({ muted }) => muted)) return show(mixerText('err_all_muted'));

    const presetKeys = masteringEnabled ? selectedMasteringKeys : [];
    const record = {
      clientRequestId: newRequestId('sm'),
      startedAt: Date.now(),
      masteringEnabled,
      presetKeys,
    };
    const groupTitle = group && groupDisplayTitle(group);
    stored.write(record);
    set({ exporting: true, resultVariants: [] });
    show(mixerText(masteringEnabled ? 'export_processing_mastering' : 'export_processing'));
    try {
      const response = await audioLabFetch('mix', {
        json: {
          title: groupTitle ? `${groupTitle} - 分轨混音` : mixerText('page_title'),
          group_id: group?.group_id ?? '',
          master_gain_db: 0,
          output_format: 'mp3',
          client_request_id: record.clientRequestId,
          mastering: { enabled: masteringEnabled, preset_keys: presetKeys },
          tracks,
        },
      });
      applyMixResult(record, await replyBody(response), response.ok);
    } catch (error) {
      if (failureOf(error).kind === 'signedOut') finish(record, mixerText('err_export'));
      else if (!signal.aborted) resumeMixExport(record, RESULT_POLL_MS);
    }
  }

  async function handleMasterExisting(): Promise<void> {
    if (!isAvailable('audio_mastering')) return;
    const { resultVariants, selectedMasteringKeys, group } = get();
    const source = resultVariants.find(isMixVersion);
    if (!source) return show(mixerText('mastering_need_original'));
    const presets = missingPresets(selectedMasteringKeys, resultVariants);
    if (presets.length === 0) return show(mixerText('mastering_duplicate_skip'));

    set({ exporting: true, exportStatus: mixerText('mastering_processing') });
    try {
      const response = await audioLabFetch('master', {
        json: {
          source_item_id: source.item_id,
          source_url: source.item_id ? '' : source.audio_url,
          title: source.title || group?.title || mixerText('page_title'),
          output_format: 'mp3',
          preset_keys: presets,
          client_request_id: newRequestId('sm-master'),
        },
      });
      const reply = await replyBody(response);
      if (!response.ok || !Array.isArray(reply.variants))
        return show(replyErrorText(reply, mixerText('err_export')));
      const masters = normalizeResultVariants(reply);
      set({ resultVariants: mergeResultVariants([...resultVariants, ...masters]) });
      show(mixerText(masters.length > 0 ? 'mastering_done' : 'mastering_duplicate_skip'));
    } catch {
      show(mixerText('err_export'));
    } finally {
      set({ exporting: false });
    }
  }

  return {
    handleExport,
    handleMasterExisting,
    stop: () => poller?.stop(),

    resume(): void {
      const record = stored.read();
      if (record && !hasExpired(record)) resumeMixExport(record, RELOAD_DELAY_MS);
      else stored.remove();
    },
  };
}
