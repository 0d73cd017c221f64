import type { AudioSource } from '@/components/audio/AudioSourcePicker/source';
import type { ToolDependencies } from '@/features/audioTools/useToolVisit';
import { DEFAULT_SEPARATION_MODEL } from '@/services/music/model/separation';
import { type ControlKey, DEFAULT_CONTROLS, quantizeControl } from '../model/controls';
import { createPlayback } from '../playback/playback';
import { checkAudioLabHealth, loadCatalog } from './catalog';
import { exportProcessedAudio, watchPendingExport } from './export';
import { NO_EXPORT, NO_SOURCE } from './record';
import { createSeparation } from './separation';
import { createLabSession, labText } from './session';

/** One visit of the audio lab: restores the user's work, and continues unfinished jobs. */
export function openAudioLab(dependencies: ToolDependencies) {
  const session = createLabSession(dependencies);
  const { get, set } = session;
  const playback = createPlayback(session);
  const separation = createSeparation(session);
  const stopRecovery = watchPendingExport(session);
  const stopLoading = loadCatalog(session);

  function applyAudioSource(source: AudioSource | null): void {
    separation.leave();
    session.sourceRound.end();
    set({
      ...NO_SOURCE,
      ...DEFAULT_CONTROLS,
      ...NO_EXPORT,
      ...(source && {
        sourceUrl: source.url,
        sourceTitle: source.title || labText('title_local_audio_fallback'),
        selectedItemId: source.vaultItemId,
      }),
      remountCount: get().remountCount + 1,
      waveformFailed: false,
      exporting: false,
      error: '',
      message: '',
    });
    separation.reopen();
  }

  /** An unplayable source has no original state to return to, so either reset removes it. */
  const isSourceBroken = () => get().waveformFailed && !playback.isReady();

  return {
    store: session.store,
    set,
    playback,
    applyAudioSource,
    setControl: (key: ControlKey, value: number) => set({ [key]: quantizeControl(key, value) }),
    exportProcessedAudio: () => exportProcessedAudio(session),
    separation,
    checkHealth: () => checkAudioLabHealth(session),

    resetProcessing(): void {
      playback.pause();
      if (isSourceBroken()) {
        applyAudioSource(null);
        return;
      }
      playback.rewind();
      set({ ...DEFAULT_CONTROLS, ...NO_EXPORT, trimStart: 0, trimEnd: get().duration, message: '' });
    },

    resetSeparation(): void {
      if (isSourceBroken()) {
        applyAudioSource(null);
        return;
      }
      separation.reset();
      set({ modelKey: DEFAULT_SEPARATION_MODEL, message: '' });
    },

    dispose(): void {
      session.close();
      stopRecovery();
      stopLoading();
      separation.stop();
      playback.dispose();
    },
  };
}

export type AudioLab = ReturnType<typeof openAudioLab>;
