import { parseUrl } from '@/lib/parseUrl';
import { openInAppBrowser } from '@/platform/plugins/inAppBrowser';
import { APP_WEB_HOST } from '@/platform/settings';

/** The URL when a link leads away from the app. */
function outsideUrl(link: string | null | undefined): string | null {
  if (!link || !/^https?:\/\//.test(link)) return null;
  const host = parseUrl(link)?.host;
  return host && host !== APP_WEB_HOST ? link : null;
}

/** Opens links to other sites over the app: inside the shell's web view there is no way back from them. */
export function openOutsideLinksOverApp(): () => void {
  const onClick = (event: Event) => {
    // A handler that has prevented the default opens the URL itself.
    if (event.defaultPrevented) return;
    const anchor = event.target instanceof Element ? event.target.closest('a') : null;
    const url = outsideUrl(anchor?.getAttribute('href'));
    if (!url) return;
    event.preventDefault();
    openInAppBrowser(url).catch((error: unknown) => {
      console.error('[App] In-app browser failed:', error);
    });
  };
  // Clicks that a component keeps to itself end where React hears them: at its root, or at the body for dialogs.
  const places = [document.getElementById('root'), document.body];
  for (const place of places) place?.addEventListener('click', onClick);
  return () => {
    for (const place of places) place?.removeEventListener('click', onClick);
  };
}
