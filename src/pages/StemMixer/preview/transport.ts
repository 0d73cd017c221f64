import { takeAudioFocus } from '@/lib/media/audioFocus';
import { soundDespiteSilentSwitch } from '@/lib/media/mediaAudioSession';
import { clamp } from '@/lib/numbers';
import { timelineDuration } from '../model/track';
import type { MixerSession } from '../store/session';
import { type Cue, startVoices } from './voices';

/** Time to create all voices, so that they start on the same sample. */
const START_DELAY_SECONDS = 0.05;

export function createTransport({ store, get, set, audioContext }: MixerSession) {
  let run: { cue: Cue; duration: number; stop(): void } | null = null;

  /** Calculated from the audio clock, so that playback renders only the canvas. */
  function playhead(): number | null {
    if (!run) return get().playhead;
    const played = Math.max(0, audioContext().currentTime - run.cue.at);
    return Math.min(1, (run.cue.offset + played) / run.duration);
  }

  function stopAt(position: number | null): void {
    run?.stop();
    run = null;
    set({ playing: false, playhead: position });
  }

  function startPreview(): void {
    const { tracks, playhead: position } = get();
    const duration = timelineDuration(tracks);
    if (duration === 0) return;
    const releaseFocus = takeAudioFocus({ pause: stopPreview });
    const endAudioSession = soundDespiteSilentSwitch();
    const context = audioContext();
    void context.resume().catch(() => {});
    // The system interrupts the sound for a phone call, and only sometimes goes on with it afterwards.
    const followContext = () => set({ playing: context.state === 'running' });
    context.addEventListener('statechange', followContext);
    const offset = position !== null && position < 1 ? position * duration : 0;
    const cue = { at: context.currentTime + START_DELAY_SECONDS, offset };
    const voices = startVoices(context, tracks, cue);
    voices.onEnded(duration, () => stopAt(null));
    const unsubscribe = store.subscribe((state) => voices.update(state.tracks));
    run = {
      cue,
      duration,
      stop() {
        unsubscribe();
        context.removeEventListener('statechange', followContext);
        voices.stop();
        releaseFocus();
        endAudioSession();
      },
    };
    set({ playing: true });
  }

  const stopPreview = () => stopAt(playhead());

  return {
    playhead,
    stopPreview,
    togglePlay(): void {
      const { playing } = get();
      stopPreview();
      if (!playing) startPreview();
    },

    seekPreview(position: number): void {
      const { playing } = get();
      stopAt(clamp(position, 0, 1));
      if (playing) startPreview();
    },
  };
}

export type Transport = ReturnType<typeof createTransport>;
