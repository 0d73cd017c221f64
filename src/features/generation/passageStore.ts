import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, type JsonRecord } from '@/lib/values';
import { withReturnedPrice } from '@/services/membership/errors';
import { openRequestId } from '@/services/membership/paidRequest';
import { listResumableMusicJobs } from '@/services/music/jobs/jobList';
import { MusicJobRun } from '@/services/music/jobs/MusicJobRun';
import { resendOrder, submitPassageJob } from '@/services/music/jobs/musicJobs';
import { openOrderOf, takeLostOrder } from '@/services/music/jobs/openOrders';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import type { MusicJob } from '@/services/music/model/musicJob';
import { i18next } from '@/texts/setup';
import { type PassageForm, playableChoices, type ToolSource } from './passageForm';

interface PassageTool<Form> {
  /** The kind of its jobs, which also names its capability. */
  kind: 'region_edit' | 'single_track';
  storageKey: (userId: string) => string;
  /** Returns the defaults for an empty record. */
  restore(stored: JsonRecord): Form;
  /** The text of what keeps the form from being sent; empty if nothing does. */
  problemOf(form: Form): string;
  failureText(error: unknown): string;
  /** Uploads the source if necessary, and returns the body of the job. */
  prepare(form: Form, source: ToolSource): Promise<object>;
}

export interface PassageStore<Form> {
  form: Form;
  /** Not kept for the next visit, when its reason may be gone. */
  error: string;
  /** The running job; the tool is busy until it ends. */
  run: MusicJobRun | null;
  update(patch: Partial<Form> | Partial<PassageForm>): void;
  setError(error: string): void;
  submit(capabilities: MusicCapabilitySnapshot): Promise<void>;
  /** Follows a job that a reload left unfinished or unanswered. Returns a cleanup function. */
  resume(): () => void;
  cancel(): Promise<void>;
  reset(): void;
}

/**
 * A tool's stored form and its job. A submitted job continues when the tab is
 * left, so its results are there on return.
 */
export function passageStore<Form extends PassageForm>(tool: PassageTool<Form>) {
  const stored = userRecord<Form>({
    key: tool.storageKey,
    parse: (json) => tool.restore(asRecord(json)),
    removeInvalid: true,
  });

  return userStore<PassageStore<Form>>(({ userId, signal, get, set }) => {
    const update: PassageStore<Form>['update'] = (patch) => {
      if (signal.aborted) return;
      const form = { ...get().form, ...patch };
      stored.write(userId, form);
      set({ form });
    };

    function endRun(run: MusicJobRun): void {
      run.stop();
      if (get().run === run) set({ run: null });
    }

    async function track(run: MusicJobRun, work: () => Promise<MusicJob>): Promise<void> {
      set({ run });
      try {
        const job = await work();
        const results = playableChoices(job.choices);
        if (job.status !== 'succeeded' || results.length === 0) throw new Error(job.error_message);
        update({ results, resultsOf: job.client_source ?? '' });
        set({ error: '' });
      } catch (error) {
        const text = tool.failureText(error);
        if (!run.isStopped) {
          set({ error: run.job?.status === 'failed' ? withReturnedPrice(text, 'points') : text });
        }
      } finally {
        endRun(run);
      }
    }

    const newRun = () => new MusicJobRun(signal, { cancelReason: 'app_user_cancelled' });

    return {
      form: stored.read(userId) ?? tool.restore({}),
      error: '',
      run: null,
      update,
      setError: (error) => set({ error }),

      async submit(capabilities) {
        const { form } = get();
        const { source } = form;
        if (get().run) return;
        const error = isCapabilityAvailable(capabilities, tool.kind)
          ? tool.problemOf(form)
          : capabilityUnavailableReason(capabilities, tool.kind);
        set({ error });
        if (error || !source) return;

        const run = newRun();
        await track(run, async () => {
          const body = await tool.prepare(form, source);
          // The provider's id of a song changes with each upload, so it can't identify a repeated request.
          const sameSong = { ...body, upload_audio_id: source.vaultItemId || source.url };
          const requestId = await openRequestId([tool.kind, sameSong]);
          return run.start((withdrawal) =>
            submitPassageJob(tool.kind, body, { requestId, withdrawal, source: source.title }),
          );
        });
      },

      resume() {
        if (get().run) return () => {};
        if (takeLostOrder(tool.kind) === 'withdrawn') {
          set({ error: i18next.t('gen_cancel_unanswered', { ns: 'music' }) });
        }
        const [job] = listResumableMusicJobs([tool.kind]);
        const order = openOrderOf(tool.kind);
        if (!(job || order)) return () => {};
        const run = newRun();
        void track(run, () =>
          job ? run.resume(job) : run.start((withdrawal) => resendOrder(order!, withdrawal)),
        );
        return () => endRun(run);
      },

      async cancel() {
        const { run } = get();
        if (!run) return;
        endRun(run);
        const unanswered = i18next.t('gen_cancel_unanswered', { ns: 'music' });
        if (await run.cancel()) {
          // The user may have left and returned before the answer.
          if (get().error === unanswered) set({ error: '' });
          return;
        }
        // Without an answer to the order, there is no job to follow.
        set({ error: run.job ? i18next.t('gen_cancel_failed', { ns: 'music' }) : unanswered });
        // It is paid for, so its results are still awaited.
        if (!run.job || get().run) return;
        const again = newRun();
        await track(again, () => again.resume(run.job!));
      },

      reset() {
        stored.remove(userId);
        set({ form: tool.restore({}), error: '' });
      },
    };
  });
}
