import { Capacitor } from '@capacitor/core';

/** True inside the Android or iOS shell. */
export const isNativePlatform = (): boolean => Capacitor.isNativePlatform();

export const isAndroid = (): boolean => Capacitor.getPlatform() === 'android';

export const isIos = (): boolean => Capacitor.getPlatform() === 'ios';

export const isNativeAndroid = (): boolean => isNativePlatform() && isAndroid();

/** Each module in `plugins/` registers its native plugin by name. */
export { type PluginListenerHandle, registerPlugin } from '@capacitor/core';
