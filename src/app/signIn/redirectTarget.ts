export const HOME = '/discover-v2';

/** The router takes "/Auth/" for "/auth". */
const routeOf = ({ pathname }: URL): string => pathname.toLowerCase().replace(/\/+$/, '');

/**
 * Where a sign-in leads: the page that asked for it, when that is a path of this app. "//host", "/\host" and
 * "/<tab>/host" begin like a path, too, but lead elsewhere.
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
