/*
 * Obtains what the engine needs from the source song by running a preprocess job. runAutomaticStep
 * decides whether a job is due, the two functions above it say what to do with a finished job, and
 * analyzeSource handles the slot, the errors and late answers. The flag autoStepStarted is set
 * before the job begins, so a failed analysis isn't repeated until something clears the flag, such
 * as retryAnalysis.
 */
import { getOptionalAccessToken } from '@/services/api/accessTokens';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { submitCoverPreprocessJob } from '@/services/music/jobs/musicJobs';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import type { MusicJob } from '@/services/music/model/musicJob';
import { coverText } from '../../labels';
import { withKnownLyrics } from '../form/edits';
import { COVER_ENGINES, needsAnalysis } from '../form/engines';
import { analysisResult, featureResult } from '../form/jobResults';
import { plainLyrics, preferPlainLyrics } from '../form/plainLyrics';
import type { CoverContext, CoverState } from './context';

/**
 * Differs from isAnalysisMissing only in autoStepStarted, so the two are never true together. Both
 * are false while a job runs.
 */
export const isAutomaticStepDue = ({ form, preprocessing, autoStepStarted }: CoverState): boolean =>
  needsAnalysis(form) && !preprocessing && !autoStepStarted;

/**
 * True after an attempt that failed or was cancelled, which is when SourceSection can offer a
 * retry.
 */
export const isAnalysisMissing = ({ form, preprocessing, autoStepStarted }: CoverState): boolean =>
  needsAnalysis(form) && !preprocessing && autoStepStarted;

/** Runs a preprocess job on the source. Its outcome is dropped when the source has changed since. */
async function analyzeSource(
  { get, set, beginRun, endRun }: CoverContext,
  capabilities: MusicCapabilitySnapshot,
  onSuccess: (job: MusicJob) => void,
): Promise<void> {
  // Returns before a slot is taken, so there is no run to end.
  if (!isCapabilityAvailable(capabilities, 'cover_preprocess')) {
    return set({ sourceError: capabilityUnavailableReason(capabilities, 'cover_preprocess') });
  }
  const { audioUrl, audioVaultItemId, coverEngine } = get().form;
  const failure = () => coverText(COVER_ENGINES[coverEngine].analysisError);
  const body = {
    audio_url: audioUrl,
    source_vault_item_id: audioVaultItemId,
  };
  set({ sourceError: '' });
  const run = beginRun('preprocessing');
  // A thrown error becomes null and so takes the same path as a failed job. It has no message to
  // pass on, and failure() supplies the engine's text.
  const job = await run
    .start((withdrawal) => submitCoverPreprocessJob(body, { withdrawal, source: audioUrl }))
    .catch(() => null);
  // Compares the run itself, not just whether the slot is filled: a cancelled job finds null here,
  // and a replaced one finds its successor.
  if (get().preprocessing !== run) return;

  if (job?.status === 'succeeded') {
    // Stores the result before endRun frees the slot. The other way round, isAnalysisMissing would
    // briefly be true although the job succeeded.
    onSuccess(job);
    // Leaves sourceError alone, since the handler for F2 may just have set it.
    set({ generationError: '' });
  } else set({ sourceError: friendlyErrorMessage(job?.error_message, failure()) });
  endRun('preprocessing', run);
}

/** F1 sings from a feature ID, which comes with the song's lyrics and structure. */
const runCoverPreprocess = (context: CoverContext, capabilities: MusicCapabilitySnapshot) =>
  analyzeSource(context, capabilities, (job) => {
    const recognized = plainLyrics(job.formatted_lyrics);
    const lyrics = preferPlainLyrics(context.get().form.sourceVaultLyrics, recognized);
    const { form } = context.get();
    // One patch, so the feature and the lyrics are saved together.
    context.updateForm({ ...featureResult(job), ...analysisResult(form, job, recognized, lyrics) });
  });

/** F2 needs only the lyrics. */
const acquireRemixLyrics = (context: CoverContext, capabilities: MusicCapabilitySnapshot) =>
  analyzeSource(context, capabilities, (job) => {
    const recognized = plainLyrics(job.formatted_lyrics);
    // A finished job without lyrics is of no use here. The form stays as it is, and the error is
    // shown although the job succeeded.
    if (recognized) context.updateForm(analysisResult(context.get().form, job, recognized));
    else context.set({ sourceError: coverText('error_recognize_lyrics_empty') });
  });

/** Fetches what the engine still needs in two-step mode. Safe to call at any time. */
export async function runAutomaticStep(
  context: CoverContext,
  capabilities: MusicCapabilitySnapshot,
): Promise<void> {
  const { get, set, updateForm } = context;
  const token = await getOptionalAccessToken();
  // Tested after the wait for the token, because the state may have changed meanwhile. From here
  // to the line that sets autoStepStarted nothing is awaited, so two overlapping calls can't both
  // start a job.
  if (!isAutomaticStepDue(get())) return;
  if (!token) return set({ sourceError: coverText('error_no_auth') });

  const { form } = get();
  const isRemix = form.coverEngine === 'f2';
  // Lyrics that are already known spare F2 the job. For F1 this is false, since it also needs the
  // feature ID.
  const known = isRemix && withKnownLyrics(form);
  if (known) return updateForm(known, { autoStepStarted: true, sourceError: '' });
  // Right after a reload the server's capabilities aren't known yet, and the step is attempted only once.
  if (capabilities.cover_preprocess.state === 'unknown') return;
  set({ autoStepStarted: true });
  await (isRemix ? acquireRemixLyrics : runCoverPreprocess)(context, capabilities);
}
