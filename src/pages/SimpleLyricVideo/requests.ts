import { cutText } from '@/lib/cutText';
import { formDataOf } from '@/lib/formData';
import { withoutExtension } from '@/lib/media/fileNames';
import { withoutMetadata } from '@/lib/media/withoutMetadata';
import { asList, asRecord, type JsonRecord, trimmedText } from '@/lib/values';
import { type ApiRequestInit, apiJson, WORK_LIMIT_MS } from '@/services/api/apiRequest';
import { UnreadableFileError } from '@/services/api/failures';
import { errorStatus } from '@/services/api/replies';
import { friendlyErrorMessage } from '@/services/membership/errors';
import { paidRequest } from '@/services/membership/paidRequest';
import { lyricsVideoUrl, SIMPLE_MV_TITLE_MAX_LENGTH } from '@/services/mv/model/lyricsVideo';
import { fetchVaultPage, vaultListItems } from '@/services/vault/vaultPages';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';
import { audioName, backgroundName, type SimpleMvForm, type SimpleMvResult, simpleMvImageUrl } from './form';

const text = (key: TextKey<'aiMvVideo'>): string => i18next.t(key, { ns: 'aiMvVideo' });

const VIDEO_LIMIT_MS = 60 * 60_000;

const request = (
  path: string,
  fallback: TextKey<'aiMvVideo'>,
  init?: ApiRequestInit,
  timeoutMs?: number,
): Promise<JsonRecord> =>
  apiJson(path, init, {
    timeoutMs,
    missingTokenMessage: text('err_session_expired'),
    strict: true,
    errorMessage: (body) => friendlyErrorMessage(body.detail || body.message, text(fallback)),
  });

export const fetchSongPage = (page: number) =>
  fetchVaultPage('music', page, (path) => request(path, 'err_library_load_failed'));

export const fetchImagePage = (page: number) =>
  fetchVaultPage('image', page, (path) => request(path, 'err_image_library_load_failed'));

export async function fetchFreshBackground(id: string): Promise<{ title: string; imageUrl: string } | null> {
  const path = `/api/role/image/list?item_id=${encodeURIComponent(id)}&page=1&page_size=1`;
  const [item] = vaultListItems(await request(path, 'err_image_library_load_failed'));
  const imageUrl = item && simpleMvImageUrl(item);
  return imageUrl ? { title: item.title, imageUrl } : null;
}

export async function fetchFreshVideoUrl(vaultItemId: string): Promise<string> {
  const reply = await request(
    `/api/mureka/lyrics-videos?item_id=${encodeURIComponent(vaultItemId)}`,
    'err_simple_mv_no_url',
  );
  const item = asRecord(asList(reply.items)[0]);
  return lyricsVideoUrl(item.metadata) || lyricsVideoUrl(item);
}

async function upload(
  source: Record<string, string | File>,
  purpose: 'audio' | 'lyrics-video',
  signal: AbortSignal,
) {
  const body = formDataOf({ ...source, purpose });
  const reply = await request('/api/mureka/files/upload', 'err_simple_mv_upload_failed', {
    method: 'POST',
    body,
    signal,
  }).catch((failure) => {
    throw source.file && errorStatus(failure) === 422 ? new UnreadableFileError() : failure;
  });
  const id = trimmedText(reply.id);
  if (!id) throw new Error(text('err_simple_mv_upload_failed'));
  return { id, imageUrl: trimmedText(reply.source_image_url) ?? '' };
}

/** All that the service needs, with both sources uploaded. */
export interface PreparedVideo extends Omit<SimpleMvResult, 'url' | 'vaultItemId'> {
  body: JsonRecord;
}

/**
 * Identifies what the user has asked for. The ids of the uploads are left out, since each upload
 * has a new one.
 */
export const videoContent = (form: SimpleMvForm): unknown => [
  form.title,
  form.ratio,
  form.layout,
  form.audioSong?.id,
  form.backgroundAsset?.id,
  ...[form.localAudioFile, form.localBackgroundFile].map((file) => file && [file.name, file.size]),
];

/** `signal` is aborted at sign-out; otherwise the remaining steps would go on as the next account. */
export async function prepareLyricsVideo(form: SimpleMvForm, signal: AbortSignal): Promise<PreparedVideo> {
  const { localAudioFile, localBackgroundFile, backgroundAsset } = form;
  const songId = form.audioSong?.id ?? '';
  const fullTitle = form.title.trim() || withoutExtension(audioName(form)) || text('local_audio_fallback');
  const title = cutText(fullTitle, SIMPLE_MV_TITLE_MAX_LENGTH);

  const audio = await upload(
    localAudioFile ? { file: localAudioFile } : { source_vault_item_id: songId },
    'audio',
    signal,
  );
  const background = await upload(
    localBackgroundFile
      ? { file: (await withoutMetadata(localBackgroundFile)) ?? localBackgroundFile }
      : { source_url: backgroundAsset?.imageUrl ?? '' },
    'lyrics-video',
    signal,
  );
  return {
    title,
    audioFileName: audioName(form),
    backgroundFileName: backgroundName(form) || text('simple_mv_background_asset_fallback'),
    body: {
      title,
      upload_audio_id: audio.id,
      background_id: background.id,
      aspect_ratio: form.ratio,
      layout: form.layout,
      source_audio_title: audioName(form),
      source_audio_vault_item_id: songId,
      source_background_title: backgroundName(form),
      source_background_vault_item_id: backgroundAsset?.id ?? '',
      source_background_image_url: background.imageUrl,
    },
  };
}

/** Waits for the finished video, which can take long. */
export async function sendLyricsVideo(
  { body, ...names }: PreparedVideo,
  requestId: string,
  signal: AbortSignal,
): Promise<SimpleMvResult> {
  const reply = await paidRequest({
    content: body,
    requestId,
    signal,
    limitMs: VIDEO_LIMIT_MS,
    send: (id, ending) =>
      request(
        '/api/mureka/generate/lyrics-video',
        'err_simple_mv_generate_failed',
        { json: { ...body, client_request_id: id }, signal: ending },
        WORK_LIMIT_MS,
      ),
  });
  const url = lyricsVideoUrl(reply);
  if (!url) throw new Error(text('err_simple_mv_no_url'));
  return { ...names, url, vaultItemId: String(reply.vault_item_id ?? '') };
}
