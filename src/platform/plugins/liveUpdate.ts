/** Downloads web bundles and switches between them; falls back to the last working one. */
export { CapacitorUpdater as liveUpdate } from '@capgo/capacitor-updater';
