import { asText, finiteNumber } from '@/lib/values';
import type { MusicJob } from '@/services/music/model/musicJob';
import type { FormPatch } from './form';

/** What each kind of succeeded job writes into the form. */

export const coverResult = ({ audio_url }: MusicJob): FormPatch =>
  audio_url ? { resultAudioUrl: audio_url, resultCreatedAt: Date.now() } : {};

export const featureResult = (job: MusicJob): FormPatch => ({
  coverFeatureId: asText(job.cover_feature_id),
  coverFeatureCreatedAt: Date.now(),
});

export const analysisResult = (job: MusicJob, recognized: string, lyrics = recognized): FormPatch => ({
  formattedLyrics: recognized,
  originalLyrics: lyrics,
  lyrics,
  structureResult: asText(job.structure_result),
  audioDuration: finiteNumber(job.audio_duration) ?? 0,
});

export const lyricsResult = ({ lyrics, song_title }: MusicJob): FormPatch => ({
  lyrics: asText(lyrics),
  ...(song_title && { songTitle: song_title }),
});
