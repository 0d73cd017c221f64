import { withTimeout } from '@/lib/async/timeLimit';
import { backendBaseUrl } from '@/platform/urls';
import { backendAuthHeaders } from './accessTokens';
import { requireOk } from './backendRest';

/** Objects in the backend's storage buckets, as plain requests. */

const UPLOAD_LIMIT_MS = 5 * 60_000;

/** An object path for a URL: each segment is escaped, since file names may hold "?" and "#". */
export const storagePath = (path: string): string => path.split('/').map(encodeURIComponent).join('/');

const objectUrl = (operation: string, bucket: string, path: string): string =>
  `${backendBaseUrl()}/storage/v1/object/${operation}${encodeURIComponent(bucket)}/${storagePath(path)}`;

/** Fails if the object already exists, instead of replacing it. */
export async function restStorageUpload(
  bucket: string,
  path: string,
  body: Blob,
  contentType: string,
): Promise<void> {
  const headers = {
    ...backendAuthHeaders(),
    'Content-Type': contentType,
    'x-upsert': 'false',
    'cache-control': 'max-age=3600',
  };
  const response = await withTimeout(UPLOAD_LIMIT_MS, null, (signal) =>
    fetch(objectUrl('', bucket, path), { method: 'POST', headers, body, signal }),
  );
  await requireOk(response, 'storage_upload');
}

/** Best effort: leftover files do no harm. */
export async function restStorageRemove(bucket: string, paths: string[]): Promise<void> {
  await fetch(`${backendBaseUrl()}/storage/v1/object/${encodeURIComponent(bucket)}`, {
    method: 'DELETE',
    headers: { ...backendAuthHeaders(), 'Content-Type': 'application/json' },
    body: JSON.stringify({ prefixes: paths }),
  }).catch(() => {});
}

export async function createSignedStorageUrl(
  bucket: string,
  path: string,
  lifetimeSeconds: number,
): Promise<string> {
  const response = await fetch(objectUrl('sign/', bucket, path), {
    method: 'POST',
    headers: { ...backendAuthHeaders(), 'Content-Type': 'application/json' },
    body: JSON.stringify({ expiresIn: lifetimeSeconds }),
  });
  const reply = await (await requireOk(response, 'sign_url')).json();
  const signed: unknown = reply?.signedURL || reply?.signedUrl;
  if (typeof signed !== 'string' || !signed) throw new Error('sign_url_invalid_response');
  return absolutizeStorageUrl(signed);
}

export function absolutizeStorageUrl(urlOrPath: string): string {
  if (/^https?:\/\//i.test(urlOrPath)) return urlOrPath;
  const path = urlOrPath.startsWith('/') ? urlOrPath : `/${urlOrPath}`;
  return path.startsWith('/storage/v1/')
    ? `${backendBaseUrl()}${path}`
    : `${backendBaseUrl()}/storage/v1${path}`;
}
