import { parseUrl } from '@/lib/parseUrl';
import { openInAppBrowser } from '@/platform/plugins/inAppBrowser';
import { APP_WEB_HOST } from '@/platform/settings';

/** The URL if the link leads out of the app. */
function outsideUrl(link: string | null | undefined): string | null {
  if (!link || !/^https?:\/\//.test(link)) return null;
  const host = parseUrl(link)?.host;
  return host && host !== APP_WEB_HOST ? link : null;
}

/**
 * Opens links to other sites in a browser above the app, because there is no way back from them in
 * the shell's web view.
 */
export function openOutsideLinksOverApp(): () => void {
  const onClick = (event: Event) => {
    // If a handler has prevented the default, it opens the URL itself.
    if (event.defaultPrevented) return;
    const anchor = event.target instanceof Element ? event.target.closest('a') : null;
    const url = outsideUrl(anchor?.getAttribute('href'));
    if (!url) return;
    event.preventDefault();
    openInAppBrowser(url).catch((error: unknown) => {
      console.error('[App] In-app browser failed:', error);
    });
  };
  // Some components stop the propagation of their clicks. React does so at its root, or at the body for
  // dialogs, so the listeners have to be there.
  const places = [document.getElementById('root'), document.body];
  for (const place of places) place?.addEventListener('click', onClick);
  return () => {
    for (const place of places) place?.removeEventListener('click', onClick);
  };
}
