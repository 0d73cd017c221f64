import { parseUrl } from '@/lib/parseUrl';
import { MUSIC_CDN_HOST, OBJECT_STORAGE_DOMAIN, OBJECT_STORAGE_HOST } from '@/platform/settings';

const SIGNING_PARAMETERS = new Set([
  'auth_key',
  'expires',
  'ossaccesskeyid',
  'signature',
  'security-token',
  'token',
]);

function isSigningParameter(name: string): boolean {
  const lower = name.toLowerCase();
  return SIGNING_PARAMETERS.has(lower) || lower.startsWith('x-amz-') || lower.startsWith('x-oss-');
}

/** The URL without its signature, so that an object keeps its fingerprint when it is signed again. */
export function urlFingerprint(href: string): string {
  try {
    const page = typeof window === 'undefined' ? 'http://page.invalid' : window.location.href;
    const url = new URL(href, page);
    for (const name of [...url.searchParams.keys()]) {
      if (isSigningParameter(name)) url.searchParams.delete(name);
    }
    url.searchParams.sort();
    url.hash = '';
    return url.href;
  } catch {
    return href.split('#')[0]!.split('?')[0]!;
  }
}

export const imageCacheKey = (prefix: string, href: string): string => `${prefix}:${urlFingerprint(href)}`;

/** Blob and data URLs need no cache. */
export const isNetworkSource = (source: string): boolean => source !== '' && !/^(?:blob|data):/i.test(source);

/** The product's media hosts refuse requests that name another site as their referrer. */
export function referrerPolicyForUrl(href: string): 'no-referrer' | undefined {
  const text = href.trim();
  const host = parseUrl(text)?.hostname;
  if (!/^https?:/i.test(text) || !host) return undefined;
  const isMediaHost =
    host === MUSIC_CDN_HOST ||
    host === OBJECT_STORAGE_HOST ||
    (OBJECT_STORAGE_DOMAIN !== '' && host.endsWith(`.${OBJECT_STORAGE_DOMAIN}`));
  return isMediaHost ? 'no-referrer' : undefined;
}
