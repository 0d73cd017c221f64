import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { type PollRun, startPoller } from '@/lib/async/poller';
import { watchStore } from '@/lib/state/watchStore';
import { asRecord, asText, type JsonRecord } from '@/lib/values';
import { failureOf } from '@/services/api/failures';
import { openRequestId, paidRequest } from '@/services/membership/paidRequest';
import { audioLabJson } from '@/services/music/audioLab';
import { capabilityUnavailableReason, isCapabilityAvailable } from '@/services/music/model/capabilities';
import { renderFields } from '../model/edit';
import { loadMusicList } from './catalog';
import { NO_EXPORT, type PendingAudioExport } from './record';
import { failureText, type LabSession, labText } from './session';

const RECOVERY_POLL_MS = 8000;
const ARRIVAL_LIMIT_MS = 10 * 60_000;
const RECOVERY_LIMIT_MS = 24 * 3600_000;

function exportResult(reply: JsonRecord) {
  const item = asRecord(reply.item);
  return {
    processedUrl: asText(reply.audio_url) || asText(asRecord(reply.metadata ?? item.metadata).audio_url),
    processedItemId: String(reply.item_id ?? item.id ?? ''),
    pendingExport: null,
  };
}

export async function exportProcessedAudio(session: LabSession): Promise<void> {
  const { get, set, commit } = session;
  const state = get();
  if (!isCapabilityAvailable(session.capabilities(), 'audio_export')) {
    return set({ error: capabilityUnavailableReason(session.capabilities(), 'audio_export') });
  }
  if (!state.sourceUrl) return set({ error: labText('err_process_need_source') });

  const isCurrent = session.sourceRound.watch();
  const sourceTitle = state.sourceTitle || labText('title_audio_fallback');
  const json = {
    ...renderFields(state),
    source_item_id: state.selectedItemId || undefined,
    title: `${sourceTitle} · Audio Lab`,
  };
  const clientRequestId = await openRequestId(json);
  // Stored before the request is sent, so that the result can be found after a reload.
  const pendingExport = { clientRequestId, startedAt: Date.now(), sourceUrl: state.sourceUrl, sourceTitle };
  set({ ...NO_EXPORT, pendingExport, exporting: true, error: '', message: labText('msg_processing') });
  /** Identified by the request, since the page may have been left meanwhile. */
  function settle(outcome: typeof NO_EXPORT, error = ''): void {
    const isShown = commit(
      (record) => (record.pendingExport?.clientRequestId === clientRequestId ? outcome : null),
      { error, message: '' },
    );
    // The lab has another song by now.
    if (!isShown) showPassingTip(`${sourceTitle} · ${error || labText('msg_process_complete')}`);
  }

  try {
    const reply = await paidRequest({
      content: json,
      requestId: clientRequestId,
      send: (id, signal) => audioLabJson('process', { json: { ...json, client_request_id: id }, signal }),
    });
    settle(exportResult(reply));
    if (session.isOpen()) await loadMusicList(session);
  } catch (error) {
    // Only an export that may have arrived can still be found.
    if (failureOf(error).kind !== 'unknown') settle(NO_EXPORT, failureText(error, 'err_process_failed'));
    else if (isCurrent()) {
      set({ message: labText('msg_processing_recovering'), error: labText('err_process_result_pending') });
    }
  } finally {
    if (isCurrent()) set({ exporting: false });
  }
}

async function recoverPendingExport(session: LabSession, pending: PendingAudioExport, { signal }: PollRun) {
  const { set } = session;
  if (Date.now() - pending.startedAt > RECOVERY_LIMIT_MS) {
    return set({ pendingExport: null, message: '', error: '' });
  }
  const reply = await audioLabJson(`process/results/${encodeURIComponent(pending.clientRequestId)}`, {
    signal,
  });
  if (signal.aborted) return;
  if (reply.found !== true) {
    // The service never received the request, or has refused it after the page was closed.
    const isLost = Date.now() - pending.startedAt > ARRIVAL_LIMIT_MS;
    if (isLost) return set({ pendingExport: null, message: '', error: labText('err_process_failed') });
    return set({ message: labText('msg_processing_recovering'), error: '' });
  }
  set({ ...exportResult(reply), message: '', error: '' });
  await loadMusicList(session);
}

/**
 * Looks for the result of an export whose answer was lost, as long as one is pending. Returns a
 * cleanup function.
 */
export const watchPendingExport = (session: LabSession): (() => void) =>
  watchStore(
    session.store,
    (state) => [state.pendingExport, state.exporting, state.processedUrl],
    ({ pendingExport, exporting, processedUrl }) => {
      if (!pendingExport || exporting || processedUrl) return;
      return startPoller((run) => recoverPendingExport(session, pendingExport, run), {
        intervalMs: RECOVERY_POLL_MS,
        firstDelayMs: 0,
        onError: (error) =>
          session.set({
            message: labText('msg_processing_recovering'),
            error: failureText(error, 'err_process_recover_failed'),
          }),
      }).stop;
    },
  );
