import { App } from '@capacitor/app';
import type { PluginListenerHandle } from '../bridge';

/** The bridge registers listeners asynchronously, so removing one has to wait for that. */
function stopLater(listener: Promise<PluginListenerHandle>): () => void {
  return () => void listener.then((handle) => handle.remove());
}

export const exitApp = (): Promise<void> => App.exitApp();

/** The phone's back button. `canGoBack` says whether the web view has a page to go back to. */
export const onBackButton = (listen: (canGoBack: boolean) => void): (() => void) =>
  stopLater(App.addListener('backButton', ({ canGoBack }) => listen(canGoBack)));

/** An app link that opened the app, or brought it to the front. */
export const onOpenedWithUrl = (listen: (url: string) => void): (() => void) =>
  stopLater(App.addListener('appUrlOpen', ({ url }) => listen(url)));

/** The app came to the front (true) or left it. */
export const onActiveChange = (listen: (isActive: boolean) => void): (() => void) =>
  stopLater(App.addListener('appStateChange', ({ isActive }) => listen(isActive)));
