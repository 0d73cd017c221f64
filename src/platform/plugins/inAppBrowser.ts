import { Browser } from '@capacitor/browser';

/** Shows an outside page over the app, with its own way back. */
export const openInAppBrowser = (url: string): Promise<void> => Browser.open({ url });
