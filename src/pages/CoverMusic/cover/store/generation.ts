import type { ConfirmPrice } from '@/features/generation/useSongPrice';
import { asText } from '@/lib/values';
import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { isRefusal } from '@/services/api/failures';
import { ApiError } from '@/services/api/replies';
import { friendlyErrorMessage, withReturnedPrice } from '@/services/membership/errors';
import { isIdKnown } from '@/services/membership/paidRequest';
import { resendOrder, submitCoverLyricsJob, submitMusicJob } from '@/services/music/jobs/musicJobs';
import { openOrderOf, takeLostOrder } from '@/services/music/jobs/openOrders';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import type { MusicJob } from '@/services/music/model/musicJob';
import { listVaultMusic } from '@/services/vault/musicVault';
import { i18next } from '@/texts/setup';
import { coverText } from '../../labels';
import {
  COVER_ENGINES,
  coverMusicParams,
  DESCRIPTION_LENGTH,
  hasValidLyrics,
  usesFeature,
} from '../form/engines';
import { coverResult, lyricsResult } from '../form/jobResults';
import type { CoverContext, CoverState } from './context';

export async function generateCoverLyrics(
  { get, set, updateForm, beginRun, endRun }: CoverContext,
  capabilities: MusicCapabilitySnapshot,
): Promise<void> {
  if (!isCapabilityAvailable(capabilities, 'cover_lyrics')) {
    return set({ lyricsError: capabilityUnavailableReason(capabilities, 'cover_lyrics') });
  }
  const { form } = get();
  const body = {
    role_id: 'cover_lyrics_generate',
    original_lyrics: form.originalLyrics,
    current_lyrics: form.lyrics,
    structure_result: form.structureResult,
    user_instruction: form.inspiration,
  };
  set({ lyricsError: '' });
  const run = beginRun('writingLyrics');
  const job = await run
    .start((withdrawal) => submitCoverLyricsJob(body, { withdrawal, source: form.audioUrl }))
    .catch((error: unknown) => ({ status: 'failed', error_message: error }));
  if (get().writingLyrics !== run) return;

  if (job.status === 'succeeded' && 'lyrics' in job) updateForm(lyricsResult(get().form, job));
  else set({ lyricsError: friendlyErrorMessage(job.error_message, coverText('error_lyrics')) });
  endRun('writingLyrics', run);
}

/** The change of the state that shows why no cover can be made; null if one can. */
function refusalOf(
  { form, openCards }: CoverState,
  capabilities: MusicCapabilitySnapshot,
): Partial<CoverState> | null {
  if (!isCapabilityAvailable(capabilities, form.coverEngine)) {
    return { generationError: capabilityUnavailableReason(capabilities, form.coverEngine) };
  }
  if (form.inspiration.trim().length < DESCRIPTION_LENGTH.min) {
    return {
      generationError: coverText('error_style_prompt_length'),
      openCards: [...new Set([...openCards, 'description' as const])],
    };
  }
  return hasValidLyrics(form)
    ? null
    : { generationError: coverText(COVER_ENGINES[form.coverEngine].lyricsError) };
}

/** The service's own words for why it refuses a request; empty for any other error. */
const refusalReason = (error: unknown): string =>
  error instanceof ApiError && isRefusal(error) ? asText(error.body.detail) : '';

/** Shows a finished cover, and takes it back if it has expired while the user was away. */
export async function takeCover({ get, set, updateForm }: CoverContext, job: MusicJob): Promise<void> {
  const { resultAudioUrl, resultCreatedAt } = get().form;
  // The job list has dropped the job by now, so a reload during the vault's answer would lose the cover.
  updateForm(coverResult(job));
  const items = job.vault_item_id ? await listVaultMusic().catch(() => null) : null;
  if (get().form.resultAudioUrl !== job.audio_url) return;
  const item = items?.find(({ id }) => id === job.vault_item_id);
  if (item) return updateForm(coverResult(job, item));
  // If the vault can't be read, the age of the order decides.
  if (!items && isIdKnown(get().form.resultCreatedAt)) return;
  updateForm({ resultAudioUrl, resultCreatedAt });
  set({ generationError: i18next.t('gen_expired', { ns: 'music' }) });
}

/** Submits a cover, and shows it or why there is none. */
async function orderCover(
  context: CoverContext,
  submit: (withdrawal: AbortSignal) => Promise<MusicJob>,
  confirmPrice?: ConfirmPrice,
): Promise<void> {
  const { get, set, updateForm, beginRun, endRun } = context;
  const { form } = get();
  const { budgetSeconds } = COVER_ENGINES[form.coverEngine];
  set({ generationError: '', isOverdue: false });
  const run = beginRun('generating');
  const budget = setTimeout(() => set({ isOverdue: true }), budgetSeconds * 1000);
  const fail = (generationError: string) => {
    if (!run.isCancelled) set({ generationError });
  };

  try {
    if (!(await getOptionalAccessToken())) return fail(coverText('error_no_auth'));
    if (confirmPrice && !(await confirmPrice(() => !run.isStopped))) return;
    const job = await run.start(submit);
    if (job.status !== 'succeeded' || !job.audio_url) throw new Error(job.error_message);
    void takeCover(context, job);
  } catch (error) {
    const reason = refusalReason(error);
    const text = friendlyErrorMessage(error, reason || coverText('error_generate'));
    fail(run.job?.status === 'failed' ? withReturnedPrice(text, 'uses') : text);
    // The service forgets an analysis after a day. The automatic step then repeats it.
    if (reason && usesFeature(form)) {
      updateForm({ coverFeatureId: '', coverFeatureCreatedAt: 0 }, { autoStepStarted: false });
    }
  } finally {
    clearTimeout(budget);
    endRun('generating', run);
  }
}

/** Orders nothing if `confirmPrice` finds that the user must first see another price. */
export async function generateCover(
  context: CoverContext,
  capabilities: MusicCapabilitySnapshot,
  confirmPrice: ConfirmPrice,
): Promise<void> {
  const state = context.get();
  if (state.generating) return;
  const refusal = refusalOf(state, capabilities);
  if (refusal) return context.set(refusal);

  const { form } = state;
  const body = {
    role_id: 'music_composer_cover',
    music_params: coverMusicParams(form),
    query: '翻唱生成',
    source_vault_item_id: form.audioVaultItemId,
  };
  const submit = (withdrawal: AbortSignal) => submitMusicJob(body, { withdrawal, source: form.audioUrl });
  await orderCover(context, submit, confirmPrice);
}

/** A cover that couldn't be cancelled is paid for. The page says so, and shows it when it is finished. */
export async function cancelCover(context: CoverContext): Promise<void> {
  const { get, set, newRun } = context;
  const run = get().generating;
  set({ generating: null, generationError: '' });
  if (!run) return;
  const unanswered = i18next.t('gen_cancel_unanswered', { ns: 'music' });
  if (await run.cancel()) {
    // The user may have left and returned before the answer.
    if (get().generationError === unanswered) set({ generationError: '' });
    return;
  }
  // Without an answer to the order, there is no job to follow.
  const notice = run.job ? i18next.t('gen_cancel_failed', { ns: 'music' }) : unanswered;
  set({ generationError: notice });
  if (!run.job) return;
  const { resultAudioUrl: earlierResult } = get().form;
  const job = await newRun()
    .resume(run.job)
    .catch(() => null);
  if (!job) return;
  if (get().generationError === notice) set({ generationError: '' });
  // A cover that was ordered since then and is finished stays.
  const { resultAudioUrl } = get().form;
  const isReplaced = resultAudioUrl !== '' && resultAudioUrl !== earlierResult;
  if (job.status === 'succeeded' && !isReplaced) await takeCover(context, job);
}

const LOST_TEXTS = { withdrawn: 'gen_cancel_unanswered', outdated: 'gen_expired' } as const;

/** Continues an order whose answer was lost, unless the user has cancelled it. */
export async function resumeCoverOrder(context: CoverContext): Promise<void> {
  if (context.get().generating) return;
  const lost = takeLostOrder('cover');
  if (lost) context.set({ generationError: i18next.t(LOST_TEXTS[lost], { ns: 'music' }) });
  const order = openOrderOf('cover');
  if (order) await orderCover(context, (withdrawal) => resendOrder(order, withdrawal));
}
