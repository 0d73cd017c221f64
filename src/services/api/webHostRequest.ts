import { isNativePlatform } from '@/platform/bridge';
import { bffUrl, isProductionWebHost } from '@/platform/urls';
import { type ApiRequestInit, apiRequest, type RequestPolicy } from './apiRequest';

const HTML_START = /^\s*(?:<!doctype\s+html|<html)/i;

export const isHtmlText = (text: string): boolean => HTML_START.test(text);

export async function isHtmlReply(response: Response): Promise<boolean> {
  const type = response.headers.get('content-type') ?? '';
  if (type.includes('text/html')) return true;
  if (/application\/json|^(?:audio|image)\//.test(type)) return false;
  return isHtmlText(await response.clone().text());
}

/**
 * Calls the own API through the page's own host if that is a public one, because these pass the API on. One that
 * doesn't answers with the app's HTML page; the call is then repeated once at the API's real URL.
 */
export async function webHostRequest(
  path: string,
  request: ApiRequestInit = {},
  policy: RequestPolicy = {},
): Promise<Response> {
  const absolute = (url: string) => new URL(url, window.location.href).href;
  const direct = absolute(bffUrl(path));
  const isPassedOn = !isNativePlatform() && isProductionWebHost();
  const url = isPassedOn ? absolute(path.replace(/^\/?/, '/')) : direct;
  const response = await apiRequest(url, request, policy);
  return url === direct || !(await isHtmlReply(response)) ? response : apiRequest(direct, request, policy);
}
