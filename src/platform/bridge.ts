import { Capacitor, SystemBars, SystemBarsStyle } from '@capacitor/core';

/** True inside the Android or iOS shell. */
export const isNativePlatform = (): boolean => Capacitor.isNativePlatform();

export const isAndroid = (): boolean => Capacitor.getPlatform() === 'android';

export const isIos = (): boolean => Capacitor.getPlatform() === 'ios';

export const isNativeAndroid = (): boolean => isNativePlatform() && isAndroid();

/**
 * Keeps the icons of the phone's status and navigation bar legible. By itself, the shell follows the phone's theme,
 * not the app's.
 */
export function styleSystemBars(background: 'dark' | 'light'): void {
  if (!isNativePlatform()) return;
  const style = background === 'dark' ? SystemBarsStyle.Dark : SystemBarsStyle.Light;
  // Older shells don't have the plugin.
  SystemBars.setStyle({ style }).catch(() => {});
}

/** Each module in `plugins/` registers its native plugin by name. */
export { type PluginListenerHandle, registerPlugin } from '@capacitor/core';
