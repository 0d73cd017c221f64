/*
 * Asks the recognition endpoint for the timed lyrics of a song and returns a copy of the source
 * that carries them. Failures come back as a message in the result, so a caller checks the fields
 * and needs no catch.
 */
import type { ToolSource } from '@/features/generation/passageForm';
import { asText } from '@/lib/values';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { authorizedApiFetch, readApiBody } from '@/services/music/audioTools';
import { parseTimedLyricSections } from '@/services/music/songLyrics';
import { coverText } from '../labels';
import { toMilliseconds } from '../passage/limits';
import { toolFailureText } from '../passage/providerUpload';
import { lyricsOf } from './regionForm';

/** Never rejects: returns the source with its timed lyrics, or the error to show. */
export async function recognizeSourceLyrics(
  source: ToolSource,
  duration: number,
): Promise<{ source?: ToolSource; error: string }> {
  // The request, the reading of the body and the conversion all sit inside the try, so an
  // exception in any of them becomes an error text.
  try {
    const response = await authorizedApiFetch('/api/mureka/analyze/recognize', {
      json: { url: source.url, title: source.title, duration_ms: toMilliseconds(duration) },
    });
    const body = await readApiBody(response);
    // A successful HTTP status is not enough: the body must also say ok with exactly true.
    if (!response.ok || body.ok !== true) {
      return { error: friendlyErrorMessage(body.detail, coverText('region_recognize_error')) };
    }
    // A missing upload id becomes an empty string, which regionStore treats as "upload the song
    // first".
    const recognized = {
      ...source,
      lyrics: asText(body.lyrics).trim(),
      timedLyrics: parseTimedLyricSections(body.lyrics_sections),
      murekaUploadAudioId: String(body.mureka_upload_audio_id ?? ''),
    };
    // Lyrics without usable times count as a failure, because lines cannot be matched to a range
    // without them.
    if (!lyricsOf(recognized).timed) return { error: coverText('region_recognize_no_timeline') };
    return { source: recognized, error: '' };
  } catch (error) {
    return { error: toolFailureText(error, 'region_recognize_error') };
  }
}
