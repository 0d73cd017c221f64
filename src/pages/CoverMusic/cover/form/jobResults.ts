import { asText, finiteNumber } from '@/lib/values';
import type { MusicJob } from '@/services/music/model/musicJob';
import { type MusicVaultItem, musicAudioUrl } from '@/services/vault/model/musicItem';
import type { CoverFormState, FormPatch } from './form';

/** What each kind of succeeded job writes into the form. */

/** The job may have ended long before the page was told, and only its vault item says when exactly. */
export const coverResult = (
  { audio_url, client_sent_at = Date.now() }: MusicJob,
  item?: MusicVaultItem,
): FormPatch => ({
  resultAudioUrl: (item && musicAudioUrl(item.metadata)) || audio_url,
  resultCreatedAt: Date.parse(item?.created_at ?? '') || client_sent_at,
});

export const featureResult = (job: MusicJob): FormPatch => ({
  coverFeatureId: asText(job.cover_feature_id),
  coverFeatureCreatedAt: Date.now(),
});

/** The user's or the AI's, and not the song's. */
const isOwnText = ({ lyrics, originalLyrics }: CoverFormState): boolean =>
  lyrics.trim() !== '' && lyrics !== originalLyrics;

export const hasTypedLyrics = (form: CoverFormState): boolean => isOwnText(form) && !form.lyricsGeneratedByAi;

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

export const aiLyrics = (lyrics: string): FormPatch => ({
  lyrics,
  lyricsGeneratedByAi: true,
  offeredLyrics: '',
});

/** Lyrics that the user has typed are kept, and the AI's are offered. */
export const lyricsResult = (form: CoverFormState, { lyrics, song_title }: MusicJob): FormPatch => ({
  ...(hasTypedLyrics(form) ? { offeredLyrics: asText(lyrics) } : aiLyrics(asText(lyrics))),
  ...(song_title && { songTitle: song_title }),
});
