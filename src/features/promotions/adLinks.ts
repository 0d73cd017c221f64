import { parseUrl } from '@/lib/parseUrl';
import { PRODUCT_WEB_HOSTS } from '@/platform/settings';
import { resolveImageUrl } from '@/services/api/storageUrls';
import type { PlatformAdItem } from '@/services/config/platformAds';

type AdLink = Pick<PlatformAdItem, 'link_type' | 'link_url'>;

export const adImageUrl = ({ image_url }: PlatformAdItem): string => resolveImageUrl(image_url) ?? image_url;

export const hasAdLink = ({ link_type, link_url }: AdLink): boolean =>
  link_type !== 'none' && link_url.trim() !== '';

export function isCooperationPageUrl(link: string): boolean {
  const url = parseUrl(link);
  return (
    url !== null &&
    PRODUCT_WEB_HOSTS.includes(url.hostname) &&
    url.pathname.replace(/\/+$/, '') === '/cooperation'
  );
}

/** Only web URLs leave the app: a "javascript:" link would run with the user's session. */
function openOutside(link: string): void {
  const url = parseUrl(link, window.location.href);
  if (url?.protocol === 'https:' || url?.protocol === 'http:')
    window.open(url.href, '_blank', 'noopener,noreferrer');
}

export function openAdLink(ad: AdLink, navigate: (path: string) => void): void {
  if (!hasAdLink(ad)) return;
  const link = ad.link_url.trim();
  if (ad.link_type === 'external') openOutside(link);
  // With a second leading slash, the link would lead to another host.
  else navigate(`/${link.replace(/^[/\\]+/, '')}`);
}
