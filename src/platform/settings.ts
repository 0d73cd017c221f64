import { asRecord, asText, parseJson } from '@/lib/values';

/**
 * The build settings. The build writes them into the page's `vesaro-settings` element, where the server that
 * delivers the page can still insert its own URL. They are never stored on the device.
 */
const page = typeof document === 'undefined' ? null : document;
const written = asRecord(
  parseJson(page?.querySelector<HTMLMetaElement>('meta[name="vesaro-settings"]')?.content),
);

const setting = (name: string): string => asText(written[name]);
const hostList = (name: string): string[] =>
  setting(name)
    .split(/[\s,]+/)
    .filter(Boolean);

/** The hosted backend: REST, accounts, storage, realtime. */
export const BACKEND_URL = setting('BACKEND_URL');
export const BACKEND_ANON_KEY = setting('BACKEND_ANON_KEY');
/** The own HTTP API, an absolute URL. */
export const API_BASE_URL = setting('API_BASE_URL');
export const APP_WEB_HOST = setting('APP_WEB_HOST');
/** The public web app, the product's bare domain and its www subdomain. */
export const PRODUCT_WEB_HOSTS: readonly string[] = hostList('PRODUCT_WEB_HOSTS');
export const DISTRIBUTION_CHANNEL = setting('DISTRIBUTION_CHANNEL') || 'official';

/** Hosts that serve images and sound, but refuse requests with a referrer. */
export const MUSIC_CDN_HOST = setting('MUSIC_CDN_HOST');
export const OBJECT_STORAGE_HOST = setting('OBJECT_STORAGE_HOST');
/** The domain of all hosts of the object storage's provider. */
export const OBJECT_STORAGE_DOMAIN = setting('OBJECT_STORAGE_DOMAIN');
/** The domain whose subdomains mirror downloads. */
export const DOWNLOAD_MIRROR_DOMAIN = setting('DOWNLOAD_MIRROR_DOMAIN');
export const DOWNLOAD_MIRROR_HOSTS: readonly string[] = hostList('DOWNLOAD_MIRROR_HOSTS');

/** The legal footer of the settings. */
export const MAKER_NAME = setting('MAKER_NAME');
export const APP_FILING_NUMBER = setting('APP_FILING_NUMBER');
export const APP_FILING_URL = setting('APP_FILING_URL');
export const COMPLAINTS_EMAIL = setting('COMPLAINTS_EMAIL');

export const COOPERATION_WECHAT_ID = setting('COOPERATION_WECHAT_ID');
