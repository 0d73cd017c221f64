import { Capacitor } from '@capacitor/core';

/** True inside the Android or iOS shell. */
export const isNativePlatform = (): boolean => Capacitor.isNativePlatform();

export const isAndroid = (): boolean => Capacitor.getPlatform() === 'android';

/** Native plugins are registered by name where their module stands, in `plugins/`. */
export { registerPlugin } from '@capacitor/core';
