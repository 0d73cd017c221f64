import { asRecord } from '@/lib/values';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { isLyricsJobOpen, submitLyricsJob } from '@/services/music/jobs/musicJobs';
import {
  capabilityUnavailableReason,
  isCapabilityAvailable,
  type MusicCapabilitySnapshot,
} from '@/services/music/model/capabilities';
import type { MusicJob } from '@/services/music/model/musicJob';
import { i18next } from '@/texts/setup';
import { isInstrumental, type LyricsVersion } from '../form/form';
import { lyricsRequest, type SongWords } from '../form/requests';
import type { FormActions } from './formActions';
import type { JobTracker } from './jobTracker';
import type { PageContext } from './state';

const NO_MESSAGES = { lyricsError: '', lyricsHint: '', lyricsOffer: null };

export type Lyrics = ReturnType<typeof createLyrics>;

export function createLyrics(
  { get, set, storage }: PageContext,
  { updateForm, setSongTitle }: FormActions,
  jobs: JobTracker,
) {
  const t = i18next.getFixedT(null, 'music');
  let writing: Promise<void> = Promise.resolve();

  const runJob = (request: object): Promise<MusicJob> => jobs.follow(() => submitLyricsJob(request));

  /**
   * Puts a job's lyrics and title into the form. The title is kept if the user has changed it since
   * `titleBefore`. Returns the lyrics, empty if the job brought none.
   */
  function take(job: MusicJob, titleBefore = get().songTitle): string {
    const lyrics = (job.status === 'succeeded' && job.lyrics?.trim()) || '';
    if (!lyrics) return '';
    updateForm({ lyrics, lyricsGeneratedByAi: true, lyricsMode: 'manual' });
    const { songTitle } = get();
    if (job.song_title && (!songTitle.trim() || songTitle === titleBefore)) setSongTitle(job.song_title);
    return lyrics;
  }

  /** Doesn't overwrite what the user has written since. */
  const offer = (lyricsOffer: MusicJob) => set({ lyricsOffer, lyricsHint: t('lyrics_ai_offer') });

  /** Whether a new creation has begun since the lyrics were requested. */
  const isForFormerCreation = () => asRecord(storage.json('vm_pending_lyrics')).isFormer === true;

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
    const request = lyricsRequest(form, lyricsVersion);
    storage.write({ vm_pending_lyrics: request });
    await order(request, { title: songTitle, lyrics: form.lyrics });
  }

  /**
   * Generates lyrics and puts them into the form, unless the user has changed its lyrics or begun a new
   * creation meanwhile.
   */
  async function order(request: object, before: SongWords): Promise<void> {
    set({ ...NO_MESSAGES, lyricsBusy: true });
    try {
      const job = await runJob(request);
      const { lyrics } = get().form;
      const isEdited = lyrics !== before.lyrics && lyrics.trim() !== '';
      if ((isEdited || isForFormerCreation()) && job.lyrics) return offer(job);
      if (take(job, before.title)) return set({ lyricsHint: t('lyrics_ai_filled') });
      if (job.status === 'succeeded') updateForm({ lyricsGeneratedByAi: false });
      set({ lyricsError: friendlyErrorMessage(job.error_message, t('lyrics_ai_error')) });
    } catch (error) {
      set({ lyricsError: friendlyErrorMessage(error, t('lyrics_ai_error')) });
    } finally {
      storage.write({ vm_pending_lyrics: null });
      set({ lyricsBusy: false });
    }
  }

  /** Continues a lyrics request that a reload has left unanswered. */
  async function resume(): Promise<void> {
    const { isFormer: _, ...request } = asRecord(storage.json('vm_pending_lyrics'));
    if (!(await isLyricsJobOpen(request)) || get().lyricsBusy) return;
    writing = order(request, { title: '', lyrics: '' });
    await writing;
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
    offer,
    isForFormerCreation,
    resume,
    written: () => writing,
    actions: { generateLyrics, takeOffer, showAiTab, clearLyrics, setLyricsVersion },
  };
}
