import { createStore } from 'zustand/vanilla';
import type { ToolDependencies } from '@/features/audioTools/useToolVisit';
import { latestOnly } from '@/lib/async/latestOnly';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';
import { isEdited } from '../model/track';
import { BLANK_WORK, EMPTY_LISTS, type MixerState } from './state';
import { followOtherTabs, mixerStorage, restoreWork, saveWork } from './storage';

export const mixerText = (key: TextKey<'stemMixer'>): string => i18next.t(key, { ns: 'stemMixer' });

/** Shared by the parts of one visit: the state, its storage and the audio context. */
export function createMixerSession({ userId, capabilities }: ToolDependencies) {
  const storage = mixerStorage(userId);
  const store = createStore<MixerState>(() => ({ ...BLANK_WORK, ...EMPTY_LISTS, ...restoreWork(storage) }));
  const stopSaving = saveWork(store, storage);
  const stopFollowing = followOtherTabs(store, storage);
  const visit = new AbortController();
  let audioContext: AudioContext | undefined;

  /** Asks only if there is something to lose. */
  function askToReplaceMix(replace: () => void): void {
    const { tracks, undoStack } = store.getState();
    const proceed = () => {
      store.setState({ question: null });
      replace();
    };
    if (undoStack.length > 0 || tracks.some(isEdited)) store.setState({ question: { proceed } });
    else replace();
  }

  return {
    userId,
    askToReplaceMix,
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
      stopFollowing();
      void audioContext?.close().catch(() => {});
      // A pending request keeps a reference to the store, which must not keep the decoded stems
      // in memory too.
      store.setState({ tracks: [] });
    },
  };
}

export type MixerSession = ReturnType<typeof createMixerSession>;
