/**
 * Downloads web bundles and switches between them; falls back to the last working one if a new one doesn't
 * start.
 */
export { CapacitorUpdater as liveUpdate } from '@capgo/capacitor-updater';
