import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { submitCoverLyricsJob, submitMusicJob } from '@/services/music/jobs/musicJobs';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import type { MusicJob } from '@/services/music/model/musicJob';
import { coverText } from '../../labels';
import { COVER_ENGINES, coverMusicParams, DESCRIPTION_LENGTH, hasValidLyrics } from '../form/engines';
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
    .start(() => forSource(form.audioUrl, submitCoverLyricsJob(body)))
    .catch((error: unknown) => ({ status: 'failed', error_message: error }));
  if (get().writingLyrics !== run) return;

  const written = job.status === 'succeeded' && lyricsResult(get().form, job as MusicJob, form.lyrics);
  if (written) updateForm(written);
  else if (written === null) set({ lyricsError: coverText('lyrics_kept') });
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
  set({ generationError: '' });
  const run = beginRun('generating');
  // Only the waiting is limited: the job stays in the job list, and the next visit resumes it.
  const budget = setTimeout(run.stop, budgetSeconds * 1000);
  const fail = (generationError: string) => {
    if (!run.isCancelled) set({ generationError });
  };

  try {
    if (!(await getOptionalAccessToken())) return fail(coverText('error_no_auth'));
    const job = await run.start(() => forSource(form.audioUrl, submitMusicJob(body)));
    if (job.status !== 'succeeded' || !job.audio_url) throw new Error(job.error_message);
    updateForm(coverResult(job));
  } catch (error) {
    if (run.isStopped) fail(`生成超时（${budgetSeconds}s），请重试`);
    else fail(friendlyErrorMessage(error, coverText('error_generate')));
  } finally {
    clearTimeout(budget);
    endRun('generating', run);
  }
}
