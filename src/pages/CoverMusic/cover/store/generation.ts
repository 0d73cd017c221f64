import { asText } from '@/lib/values';
import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { isRefusal } from '@/services/api/failures';
import { ApiError } from '@/services/api/replies';
import { friendlyErrorMessage, withReturnedPrice } from '@/services/membership/errors';
import { submitCoverLyricsJob, submitMusicJob } from '@/services/music/jobs/musicJobs';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import { coverText } from '../../labels';
import {
  COVER_ENGINES,
  coverMusicParams,
  DESCRIPTION_LENGTH,
  hasValidLyrics,
  usesFeature,
} from '../form/engines';
import { coverResult, lyricsResult } from '../form/jobResults';
import { type CoverContext, type CoverState, forSource } from './context';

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
    .start((withdrawal) => forSource(form.audioUrl, submitCoverLyricsJob(body, { withdrawal })))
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

export async function generateCover(
  { get, set, updateForm, beginRun, endRun }: CoverContext,
  capabilities: MusicCapabilitySnapshot,
): Promise<void> {
  if (get().generating) return;
  const refusal = refusalOf(get(), capabilities);
  if (refusal) return set(refusal);

  const { form } = get();
  const { budgetSeconds } = COVER_ENGINES[form.coverEngine];
  const body = {
    role_id: 'music_composer_cover',
    music_params: coverMusicParams(form),
    query: '翻唱生成',
    source_vault_item_id: form.audioVaultItemId,
  };
  set({ generationError: '', isOverdue: false });
  const run = beginRun('generating');
  const budget = setTimeout(() => set({ isOverdue: true }), budgetSeconds * 1000);
  const fail = (generationError: string) => {
    if (!run.isCancelled) set({ generationError });
  };

  try {
    if (!(await getOptionalAccessToken())) return fail(coverText('error_no_auth'));
    const job = await run.start((withdrawal) =>
      forSource(form.audioUrl, submitMusicJob(body, { withdrawal })),
    );
    if (job.status !== 'succeeded' || !job.audio_url) throw new Error(job.error_message);
    updateForm(coverResult(job));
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
