export const HOME = '/discover-v2';

/** Links to works that somebody shares carry the share's id. */
export const isSharedLink = (path: string): boolean => /[?&]share=/.test(path);

/** The router treats "/Auth/" like "/auth". */
const routeOf = ({ pathname }: URL): string => pathname.toLowerCase().replace(/\/+$/, '');

/**
 * The page to open after a sign-in: the one that asked for it, if that is a path of this app. "//host",
 * "/\host" and "/<tab>/host" also begin like a path, but lead to another site.
 */
export function redirectTarget(redirect: string | null, pageUrl = window.location.href): string {
  if (!redirect?.startsWith('/') || /^\/[/\\]/.test(redirect)) return HOME;
  try {
    const page = new URL(pageUrl);
    const target = new URL(redirect, page);
    return target.origin === page.origin && routeOf(target) !== routeOf(page) ? redirect : HOME;
  } catch {
    return HOME;
  }
}
