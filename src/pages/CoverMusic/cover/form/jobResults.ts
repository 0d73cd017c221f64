import { asText, finiteNumber } from '@/lib/values';
import type { MusicJob } from '@/services/music/model/musicJob';
import type { CoverFormState, FormPatch } from './form';

/** What each kind of succeeded job writes into the form. */

export const coverResult = ({ audio_url }: MusicJob): FormPatch =>
  audio_url ? { resultAudioUrl: audio_url, resultCreatedAt: Date.now() } : {};

export const featureResult = (job: MusicJob): FormPatch => ({
  coverFeatureId: asText(job.cover_feature_id),
  coverFeatureCreatedAt: Date.now(),
});

const isOwnText = ({ lyrics, originalLyrics }: CoverFormState): boolean =>
  lyrics.trim() !== '' && lyrics !== originalLyrics;

/** The user's own text is kept. */
export const analysisResult = (
  form: CoverFormState,
  job: MusicJob,
  recognized: string,
  lyrics = recognized,
): FormPatch => ({
  formattedLyrics: recognized,
  originalLyrics: lyrics,
  lyrics: isOwnText(form) ? form.lyrics : lyrics,
  structureResult: asText(job.structure_result),
  audioDuration: finiteNumber(job.audio_duration) ?? 0,
});

/** Null when the user has changed the lyrics since the job was sent. */
export const lyricsResult = (
  form: CoverFormState,
  { lyrics, song_title }: MusicJob,
  lyricsAtStart: string,
): FormPatch | null =>
  form.lyrics !== lyricsAtStart
    ? null
    : {
        lyrics: asText(lyrics),
        ...(song_title && { songTitle: song_title }),
      };
