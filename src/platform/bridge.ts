import { Capacitor } from '@capacitor/core';

/** True inside the Android or iOS shell. */
export const isNativePlatform = (): boolean => Capacitor.isNativePlatform();

export const isAndroid = (): boolean => Capacitor.getPlatform() === 'android';

export const isIos = (): boolean => Capacitor.getPlatform() === 'ios';

export const isNativeAndroid = (): boolean => isNativePlatform() && isAndroid();

/** Native plugins are registered by name where their module stands, in `plugins/`. */
export { type PluginListenerHandle, registerPlugin } from '@capacitor/core';
