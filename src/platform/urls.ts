import { parseUrl } from '@/lib/parseUrl';
import { isNativePlatform } from './bridge';
import { API_BASE_URL, APP_WEB_HOST, BACKEND_ANON_KEY, BACKEND_URL, PRODUCT_WEB_HOSTS } from './settings';

const LOCAL_NAMES = ['localhost', '127.0.0.1'];
const PRIVATE_NETWORKS = /^(?:192\.168\.|10\.|172\.(?:1[6-9]|2\d|3[01])\.)/;

const pageLocation = (): Location | null => (typeof window === 'undefined' ? null : window.location);
const withoutLastSlash = (url: string): string => url.replace(/\/$/, '');

export const isLocalName = (host: string): boolean => LOCAL_NAMES.includes(host);

export const isPrivateHost = (host: string): boolean => isLocalName(host) || PRIVATE_NETWORKS.test(host);

export function isLocalBackendUrl(url: string): boolean {
  const rest = /^https?:\/\/(.*)$/s.exec(url)?.[1];
  if (rest === undefined) return false;
  return LOCAL_NAMES.some((name) => rest.startsWith(name)) || PRIVATE_NETWORKS.test(rest);
}

export function isProductionWebHost(): boolean {
  const host = pageLocation()?.hostname;
  return host !== undefined && !isPrivateHost(host) && PRODUCT_WEB_HOSTS.includes(host);
}

/** The backend's URL as configured, never rewritten. */
export const configuredBackendUrl = (): string => withoutLastSlash(BACKEND_URL);

/**
 * The backend's URL for its clients: a build for a local backend whose pages are served from another host
 * reaches it through the page's own origin.
 */
export function resolveBackendUrl(): string {
  const configured = configuredBackendUrl();
  const page = pageLocation();
  const host = parseUrl(configured)?.hostname;
  if (host && isLocalName(host) && page && !isLocalName(page.hostname)) {
    return `${page.protocol}//${page.host}`;
  }
  return configured;
}

/** The backend's URL for direct calls: a local one is always reached through the page's origin. */
export function backendBaseUrl(): string {
  const configured = configuredBackendUrl();
  const host = parseUrl(configured)?.hostname;
  const page = pageLocation();
  return host && isLocalName(host) && page ? page.origin : configured;
}

/** A page of the app as a link to share. In the shell, the page's own origin would not work for others. */
export const publicPageUrl = (path: string): string =>
  (isNativePlatform() && APP_WEB_HOST ? `https://${APP_WEB_HOST}` : window.location.origin) + path;

/** Why the app can't start with these settings, or an empty text. */
export function getBackendConfigError(): string {
  const url = resolveBackendUrl();
  if (!url || !BACKEND_ANON_KEY) return '认证服务配置缺失，请联系管理员';
  return isLocalBackendUrl(url) ? '当前线上数据服务地址配置错误，请联系管理员' : '';
}

/** The own API's base URL; empty means the page's own origin. A public page ignores a local API. */
export function getBffBaseUrl(): string {
  const base = withoutLastSlash(API_BASE_URL.trim());
  const host = parseUrl(base)?.hostname;
  const page = pageLocation();
  if (!host || !isLocalName(host) || !page) return base;
  return isPrivateHost(page.hostname) ? base : '';
}

/** @alias The community's calls share the host of the own API. */
export const getSocialApiBaseUrl = getBffBaseUrl;

export const bffUrl = (path: string): string =>
  `${getBffBaseUrl()}${path.startsWith('/') ? path : `/${path}`}`;
