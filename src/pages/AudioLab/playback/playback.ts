import type WaveSurfer from 'wavesurfer.js';
import { watchStore } from '@/lib/state/watchStore';
import { gainEnvelopeAt, playbackSegment, renderFields, type Segment } from '../model/edit';
import { type LabSession, labText } from '../store/session';
import { createKeyShiftPreview } from './keyShiftPreview';
import { connectPreviewGraph, type PreviewGraph } from './liveChain';

/** Controls the waveform and the key-shift preview, which moves its cursor. */
export function createPlayback(session: LabSession) {
  const { get, set } = session;
  let waveform: WaveSurfer | null = null;
  let graph: PreviewGraph = null;
  let frame = 0;

  function applyGainNow(): void {
    if (!waveform) return;
    const time = waveform.getCurrentTime();
    if (graph) graph.apply(get(), time);
    else waveform.setVolume(Math.min(1, gainEnvelopeAt(get(), time)));
  }

  function applyLiveChain(): void {
    waveform?.setPlaybackRate(get().tempo, true);
    // Safari before 17.2 knows only the prefixed name.
    Object.assign(waveform?.getMediaElement() ?? {}, { webkitPreservesPitch: true });
    applyGainNow();
  }

  function followFades(): void {
    applyGainNow();
    if (get().waveformPlaying) frame = requestAnimationFrame(followFades);
  }

  function setPlaying(waveformPlaying: boolean): void {
    cancelAnimationFrame(frame);
    set({ waveformPlaying });
    followFades();
  }

  function cue(): Segment | null {
    if (!waveform) return null;
    waveform.pause();
    const segment = playbackSegment(get(), waveform.getCurrentTime());
    if (segment) waveform.setTime(segment.start);
    return segment;
  }

  const keyShiftPreview = createKeyShiftPreview(session, {
    cue,
    seek: (seconds) => waveform?.setTime(seconds),
  });

  function pause(): void {
    keyShiftPreview.stop();
    waveform?.pause();
  }

  async function playLive(): Promise<void> {
    graph?.resume();
    const segment = cue();
    if (!segment) return;
    applyGainNow();
    try {
      await waveform?.play(segment.start, segment.end);
    } catch (error) {
      // A pause before playback has started isn't a failure.
      if (error instanceof DOMException && error.name === 'AbortError') return;
      setPlaying(false);
      set({ error: labText('err_wave_play_failed') });
    }
  }

  function detach(): void {
    keyShiftPreview.stop();
    graph?.teardown();
    graph = null;
    waveform = null;
    setPlaying(false);
  }

  const stopWatching = watchStore(
    session.store,
    (state) => Object.values(renderFields(state)),
    ({ keyShift, keyShiftPhase }) => {
      applyLiveChain();
      if (keyShift !== 0 && (keyShiftPhase !== 'idle' || waveform?.isPlaying())) {
        waveform?.pause();
        keyShiftPreview.schedule();
      } else keyShiftPreview.stop();
    },
  );

  return {
    pause,
    setPlaying,

    attach(shown: WaveSurfer, duration: number): void {
      graph?.teardown();
      waveform = shown;
      graph = connectPreviewGraph(shown.getMediaElement()!);
      set({ duration, waveformFailed: false });
      applyLiveChain();
    },

    release(shown: WaveSurfer): void {
      if (shown === waveform) detach();
    },

    togglePlayback(): void {
      if (!waveform || get().duration === 0) return;
      if (get().keyShiftPhase !== 'idle' || waveform.isPlaying()) {
        pause();
        return;
      }
      keyShiftPreview.allow();
      void (get().keyShift === 0 ? playLive() : keyShiftPreview.run());
    },

    rewind: () => waveform?.setTime(0),
    isReady: () => waveform !== null,

    dispose(): void {
      stopWatching();
      detach();
    },
  };
}
