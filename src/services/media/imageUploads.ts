import { isTimeout, withTimeout } from '@/lib/async/timeLimit';
import { parseJson } from '@/lib/values';
import { BACKEND_ANON_KEY } from '@/platform/settings';
import { backendBaseUrl, configuredBackendUrl } from '@/platform/urls';
import { getFreshAccessToken } from '@/services/api/accessTokens';
import { storagePath } from '@/services/api/backendStorage';
import { ApiError, refusalStatus } from '@/services/api/replies';
import { i18next } from '@/texts/setup';
import { compressImage } from './imageCompression/forUpload';

/** An image of a post, a profile or a circle, uploaded to public storage. */
export interface PostImageUpload {
  storage_path: string;
  public_url: string;
  file_size: number;
}

/** "avatar" or "cover". */
type ImageKind = string;
type ProgressListener = (text: string) => void;

interface UploadPlan {
  maxEdge: number;
  quality: number;
  /** The object path, up to the time stamp. */
  pathStart: string;
  onProgress: ProgressListener;
  /** The progress texts after the compression, and after the session was checked. */
  compressed(size: string): string[];
  signedIn(uploadUrl: string): string[];
  tag: string;
  /** The message of a refusal. Empty if callers have their own text for it. */
  refusal(status: number, details: string): string;
}

const BUCKET = 'post-images';
const UPLOAD_LIMIT_MS = 30_000;

const inKilobytes = (file: File): string => `${Math.round(file.size / 1024)}KB`;

/** From the type, since the storage refuses most characters that a file's name can have. */
const extensionOf = (file: File): string => file.type.replace('image/', '').replace('jpeg', 'jpg');

function publicUrl(path: string): string {
  const url = `${configuredBackendUrl()}/storage/v1/object/public/${BUCKET}/${storagePath(path)}`;
  return BACKEND_ANON_KEY ? `${url}?apikey=${BACKEND_ANON_KEY}` : url;
}

async function upload(original: File, plan: UploadPlan): Promise<PostImageUpload> {
  plan.onProgress(`压缩图片中... (${inKilobytes(original)})`);
  const file = await compressImage(original, plan.maxEdge, plan.quality);
  for (const text of plan.compressed(inKilobytes(file))) plan.onProgress(text);

  const random = Math.random().toString(36).slice(2);
  const path = `${plan.pathStart}${Date.now()}-${random}.${extensionOf(file)}`;
  const token = await getFreshAccessToken();
  const url = `${backendBaseUrl()}/storage/v1/object/${BUCKET}/${storagePath(path)}`;
  for (const text of plan.signedIn(url)) plan.onProgress(text);

  const response = await send(url, file, token);
  if (!response.ok) {
    const body = await response.text().catch(() => '');
    const status = refusalStatus(response.status, parseJson(body));
    console.error(`[${plan.tag}] failed:`, status, body);
    throw new ApiError(plan.refusal(status, `HTTP ${status} - ${body}`), status);
  }
  plan.onProgress('上传成功');
  return { storage_path: path, public_url: publicUrl(path), file_size: file.size };
}

async function send(url: string, file: File, token: string): Promise<Response> {
  try {
    return await withTimeout(UPLOAD_LIMIT_MS, null, (signal) =>
      fetch(url, {
        method: 'POST',
        headers: {
          apikey: BACKEND_ANON_KEY,
          Authorization: `Bearer ${token}`,
          'x-upsert': 'false',
          'cache-control': 'max-age=3600',
          'content-type': file.type,
        },
        body: file,
        signal,
      }),
    );
  } catch (error) {
    if (isTimeout(error)) throw new Error('图片上传超时(30s)，请检查网络连接后重试');
    throw error;
  }
}

export function uploadPostImage(file: File, userId: string): Promise<PostImageUpload> {
  return upload(file, {
    maxEdge: 1920,
    quality: 0.8,
    pathStart: `${userId}/`,
    tag: 'uploadPostImage',
    refusal: (_status, details) => `storage_upload_failed: ${details}`,
    onProgress: (text) => console.log('[uploadPostImage]', text),
    compressed: (size) => [`压缩完成 (${size})，验证登录态...`],
    signedIn: (url) => ['登录态 OK，上传中...', `上传到: ${url}`],
  });
}

async function uploadPortrait(
  file: File,
  folder: string,
  kind: ImageKind,
  tag: string,
  onProgress?: ProgressListener,
): Promise<string> {
  const uploaded = await upload(file, {
    ...(kind === 'avatar' ? { maxEdge: 512, quality: 0.8 } : { maxEdge: 1280, quality: 0.78 }),
    pathStart: `${folder}/${kind}-`,
    tag,
    refusal: (status) => (status === 413 ? i18next.t('error.image_too_large', { ns: 'common' }) : ''),
    onProgress: (text) => {
      console.log(`[${tag}]`, text);
      onProgress?.(text);
    },
    compressed: (size) => [`压缩完成 (${size})`, '验证登录态...'],
    signedIn: () => ['登录态OK', '上传中...'],
  });
  return uploaded.public_url;
}

/** Returns the image's public URL. */
export const uploadProfileImage = (
  file: File,
  userId: string,
  kind: ImageKind,
  onProgress?: ProgressListener,
): Promise<string> => uploadPortrait(file, userId, kind, 'uploadProfileImage', onProgress);

/** Returns the image's public URL. */
export const uploadCircleImage = (
  file: File,
  circleId: string,
  kind: ImageKind,
  onProgress?: ProgressListener,
): Promise<string> => uploadPortrait(file, `circles/${circleId}`, kind, 'uploadCircleImage', onProgress);
