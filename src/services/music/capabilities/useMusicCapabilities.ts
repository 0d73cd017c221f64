import { useSyncExternalStore } from 'react';
import type { MusicCapabilitySnapshot } from '../model/capabilities';
import { MusicCapabilityStore } from './MusicCapabilityStore';

const musicCapabilityStore = new MusicCapabilityStore();

/** All screens share one snapshot and one poll. Read it with the functions of `model/capabilities`. */
export const useMusicCapabilities = (): MusicCapabilitySnapshot =>
  useSyncExternalStore(musicCapabilityStore.subscribe, musicCapabilityStore.getSnapshot);
