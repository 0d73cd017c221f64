/** Downloads web bundles and switches between them; falls back to the last good one when one doesn't start. */
export { CapacitorUpdater as liveUpdate } from '@capgo/capacitor-updater';
