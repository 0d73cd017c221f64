import { friendlyErrorMessage } from '@/services/membership/errors';
import { submitLyricsJob } from '@/services/music/jobs/musicJobs';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import type { MusicJob } from '@/services/music/model/musicJob';
import { i18next } from '@/texts/setup';
import { isInstrumental, type LyricsVersion } from '../form/form';
import { lyricsRequest } from '../form/requests';
import type { FormActions } from './formActions';
import type { JobTracker } from './jobTracker';
import type { PageContext } from './state';

const NO_MESSAGES = { lyricsError: '', lyricsHint: '', lyricsOffer: null };

export type Lyrics = ReturnType<typeof createLyrics>;

export function createLyrics(
  { get, set }: PageContext,
  { updateForm, setSongTitle }: FormActions,
  jobs: JobTracker,
) {
  const t = i18next.getFixedT(null, 'music');
  let writing: Promise<void> = Promise.resolve();

  const runJob = (request: object): Promise<MusicJob> => jobs.follow(() => submitLyricsJob(request));

  /**
   * Puts a job's lyrics and title into the form, but not over a title that is newer than `titleBefore`. Returns the
   * lyrics, empty when it brought none.
   */
  function take(job: MusicJob, titleBefore = get().songTitle): string {
    const lyrics = (job.status === 'succeeded' && job.lyrics?.trim()) || '';
    if (!lyrics) return '';
    updateForm({ lyrics, lyricsGeneratedByAi: true, lyricsMode: 'manual' });
    const { songTitle } = get();
    if (job.song_title && (!songTitle.trim() || songTitle === titleBefore)) setSongTitle(job.song_title);
    return lyrics;
  }

  function generateLyrics(capabilities: MusicCapabilitySnapshot): Promise<void> {
    if (!get().lyricsBusy) writing = writeLyrics(capabilities);
    return writing;
  }

  async function writeLyrics(capabilities: MusicCapabilitySnapshot): Promise<void> {
    const { form, songTitle, lyricsVersion } = get();
    if (isInstrumental(form)) return;
    const capability = `lyrics_${lyricsVersion}` as const;
    if (!isCapabilityAvailable(capabilities, capability)) {
      return set({ lyricsError: capabilityUnavailableReason(capabilities, capability) });
    }
    set({ ...NO_MESSAGES, lyricsBusy: true });
    try {
      const job = await runJob(lyricsRequest(form, lyricsVersion));
      const isEdited = get().form.lyrics !== form.lyrics && get().form.lyrics.trim() !== '';
      if (isEdited && job.lyrics) return set({ lyricsOffer: job, lyricsHint: t('lyrics_ai_offer') });
      if (take(job, songTitle)) return set({ lyricsHint: t('lyrics_ai_filled') });
      if (job.status === 'succeeded') updateForm({ lyricsGeneratedByAi: false });
      set({ lyricsError: friendlyErrorMessage(job.error_message, t('lyrics_ai_error')) });
    } catch (error) {
      set({ lyricsError: friendlyErrorMessage(error, t('lyrics_ai_error')) });
    } finally {
      set({ lyricsBusy: false });
    }
  }

  function showAiTab(): void {
    updateForm({ lyricsMode: 'ai' });
    set(NO_MESSAGES);
  }

  function clearLyrics(): void {
    updateForm({ lyrics: '', lyricsGeneratedByAi: false });
    setSongTitle('');
    showAiTab();
  }

  const setLyricsVersion = (lyricsVersion: LyricsVersion) => set({ lyricsVersion });

  function takeOffer(): void {
    const { lyricsOffer } = get();
    set(NO_MESSAGES);
    if (lyricsOffer) take(lyricsOffer, '');
  }

  return {
    runJob,
    take,
    written: () => writing,
    actions: { generateLyrics, takeOffer, showAiTab, clearLyrics, setLyricsVersion },
  };
}
