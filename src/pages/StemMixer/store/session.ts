import { createStore } from 'zustand/vanilla';
import type { ToolDependencies } from '@/features/audioTools/useToolVisit';
import { latestOnly } from '@/lib/async/latestOnly';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';
import { BLANK_WORK, EMPTY_LISTS, type MixerState } from './state';
import { mixerStorage, restoreWork, saveWork } from './storage';

export const mixerText = (key: TextKey<'stemMixer'>): string => i18next.t(key, { ns: 'stemMixer' });

/** Shared by the parts of one visit: the state, its storage and the audio context. */
export function createMixerSession({ userId, capabilities }: ToolDependencies) {
  const storage = mixerStorage(userId);
  const store = createStore<MixerState>(() => ({ ...BLANK_WORK, ...EMPTY_LISTS, ...restoreWork(storage) }));
  const stopSaving = saveWork(store, storage);
  const visit = new AbortController();
  let audioContext: AudioContext | undefined;

  return {
    store,
    get: store.getState,
    set: store.setState,
    storage,
    capabilities,
    /** Aborted when the page is left. */
    signal: visit.signal,
    /** A round ends with a reset; answers that arrive later are neither shown nor stored. */
    workRound: latestOnly(),

    audioContext(): AudioContext {
      audioContext ??= new AudioContext();
      return audioContext;
    },

    close(): void {
      visit.abort();
      stopSaving();
      void audioContext?.close().catch(() => {});
      // A pending request keeps a reference to the store, which must not keep the decoded stems
      // in memory too.
      store.setState({ tracks: [] });
    },
  };
}

export type MixerSession = ReturnType<typeof createMixerSession>;
