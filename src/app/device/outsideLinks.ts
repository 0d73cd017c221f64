import { openInAppBrowser } from '@/platform/plugins/inAppBrowser';
import { APP_WEB_HOST } from '@/platform/settings';

/** The address when a link leads away from the app. */
function outsideAddress(link: string | null | undefined): string | null {
  if (!link || !/^https?:\/\//.test(link) || !URL.canParse(link)) return null;
  return new URL(link).host === APP_WEB_HOST ? null : link;
}

/** Opens links to other sites over the app: inside the shell's web view there is no way back from them. */
export function openOutsideLinksOverApp(): () => void {
  const onClick = (event: Event) => {
    // Whoever took the click already opens the address in a way of their own.
    if (event.defaultPrevented) return;
    const anchor = event.target instanceof Element ? event.target.closest('a') : null;
    const address = outsideAddress(anchor?.getAttribute('href'));
    if (!address) return;
    event.preventDefault();
    openInAppBrowser(address).catch((error: unknown) => {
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
