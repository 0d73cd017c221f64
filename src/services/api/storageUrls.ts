import { parseUrl } from '@/lib/parseUrl';
import { trimmedText } from '@/lib/values';
import { BACKEND_ANON_KEY } from '@/platform/settings';
import { configuredBackendUrl, isLocalName } from '@/platform/urls';

/**
 * URLs of stored images. Rows may contain URLs with another backend host, written by a build with other
 * settings. They are rewritten to the configured host, with the API key that the storage requires.
 */
const STORAGE = '/storage/v1/';
const OBJECT = '/storage/v1/object/';
const RENDERED = '/storage/v1/render/image/';

const isStorageUrl = (url: URL): boolean => /^https?:$/.test(url.protocol) && url.pathname.includes(STORAGE);

function onPageOrigin(url: URL): URL {
  const moved = new URL(url.pathname.slice(url.pathname.indexOf(STORAGE)), window.location.origin);
  moved.searchParams.set('apikey', url.searchParams.get('apikey') || BACKEND_ANON_KEY);
  return moved;
}

function onBackendHost(url: URL, backend: URL): URL {
  const moved = new URL(url);
  moved.protocol = backend.protocol;
  moved.host = backend.host;
  // Setting a host without a port keeps the old port.
  moved.port = backend.port;
  moved.pathname = backend.pathname.replace(/\/$/, '') + url.pathname;
  return moved;
}

export function normalizeStorageUrl(text: string): string {
  const url = text ? parseUrl(text) : null;
  if (!url || !isStorageUrl(url)) return text;
  const backend = parseUrl(configuredBackendUrl());
  let result = url;
  if (backend && isLocalName(backend.hostname)) {
    if (url.host !== window.location.host) return onPageOrigin(url).href;
  } else if (backend && url.host !== backend.host) {
    result = onBackendHost(url, backend);
  }
  if (!result.searchParams.has('apikey')) result.searchParams.set('apikey', BACKEND_ANON_KEY);
  return result.href;
}

export interface RenderImageOptions {
  width: number;
  quality?: number;
}

/** The URL of the whole image in another width. One outside the storage is only normalised. */
export function toStorageRenderImageUrl(text: string, { width, quality = 75 }: RenderImageOptions): string {
  const normalized = normalizeStorageUrl(text);
  const url = parseUrl(normalized);
  if (!url || !isStorageUrl(url) || !url.pathname.includes(OBJECT)) return normalized;
  url.pathname = url.pathname.replace(OBJECT, RENDERED);
  url.searchParams.set('width', String(width));
  url.searchParams.set('quality', String(quality));
  // By default the service keeps the full height, and cuts off the sides.
  url.searchParams.set('resize', 'contain');
  return url.href;
}

/** The URL of the original behind one in another width; any other URL as it is. */
export const toStorageOriginalUrl = (text: string): string => text.replace(RENDERED, OBJECT);

/** The URL to show for an image field of a record, or nothing. */
export function resolveImageUrl(value: unknown): string | undefined {
  const text = trimmedText(value);
  if (!text) return undefined;
  if (text.startsWith(STORAGE)) return normalizeStorageUrl(new URL(text, window.location.origin).href);
  return /^https?:/i.test(text) ? normalizeStorageUrl(text) : text;
}

/** @alias The same rule, for avatar fields. */
export const resolveAvatarUrl = resolveImageUrl;
