import { parseUrl } from '@/lib/parseUrl';
import { storedRecord } from '@/lib/storage/storedRecord';
import { isRecord } from '@/lib/values';
import { DOWNLOAD_MIRROR_DOMAIN, DOWNLOAD_MIRROR_HOSTS } from '@/platform/settings';

/** How long the choice of the fastest mirror is valid. */
const VALID_MS = 300_000;
const preferredMirror = storedRecord('vesaro_fastest_download_domain', (parsed) =>
  isRecord(parsed) && typeof parsed.domain === 'string' && typeof parsed.timestamp === 'number'
    ? { domain: parsed.domain, timestamp: parsed.timestamp }
    : null,
);

export function getPreferredDownloadDomain(): string | null {
  const choice = preferredMirror.read();
  if (!choice || !DOWNLOAD_MIRROR_HOSTS.includes(choice.domain)) return null;
  return Date.now() - choice.timestamp <= VALID_MS ? choice.domain : null;
}

/** Replaces the URL's host by another mirror. URLs of other hosts stay unchanged. */
export function rewriteDownloadHost(source: string, host: string | null): string {
  const url = parseUrl(source);
  if (!host || !DOWNLOAD_MIRROR_DOMAIN || !url) return source;
  const isMirror = /^https?:$/.test(url.protocol) && url.hostname.endsWith(DOWNLOAD_MIRROR_DOMAIN);
  if (!isMirror || url.hostname === host) return source;
  url.hostname = host;
  return url.href;
}
