import { allowLaterPlay } from '@/lib/media/allowLaterPlay';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { clamp } from '@/lib/numbers';
import { audioLabFetch, audioLabRefusal, readAudioLabReply } from '@/services/music/audioLab';
import { capabilityUnavailableReason, isCapabilityAvailable } from '@/services/music/model/capabilities';
import { previewFields, type Segment } from '../model/edit';
import { failureText, type LabSession } from '../store/session';

const SETTLE_MS = 420;

/** What the preview needs from the waveform. */
export interface PreviewStage {
  /** Pauses the waveform, moves the cursor to the start of the part to play, and returns that part. */
  cue(): Segment | null;
  seek(seconds: number): void;
}

async function fetchPreview(json: object, signal: AbortSignal): Promise<Blob> {
  const response = await audioLabFetch('preview', { json, signal });
  if (!response.ok) throw audioLabRefusal(response.status, await readAudioLabReply(response));
  const audio = await response.blob();
  if (audio.size === 0) throw new Error('The preview is empty.');
  return audio;
}

/**
 * A key shift is too expensive for the live chain, so the server renders a few seconds, which play in an
 * element of their own.
 */
export function createKeyShiftPreview(session: LabSession, stage: PreviewStage) {
  const { get, set } = session;
  // One element for all previews, because phones allow each element separately to play without a tap.
  const player = new Audio();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let running: AbortController | undefined;

  function stopKeyShiftPreview(): void {
    clearTimeout(timer);
    running?.abort();
    if (player.src) {
      player.pause();
      URL.revokeObjectURL(player.src);
      player.removeAttribute('src');
      player.load();
    }
    set({ keyShiftPhase: 'idle' });
  }

  const sound = { pause: stopKeyShiftPreview };

  function fail(error: unknown): void {
    stopKeyShiftPreview();
    set({ error: failureText(error, 'err_key_shift_preview_failed') });
  }

  function followPlayer({ start, end }: Segment, tempo: number, signal: AbortSignal): void {
    const on = (type: string, listener: () => void) => player.addEventListener(type, listener, { signal });
    on('timeupdate', () => stage.seek(clamp(start + player.currentTime * tempo, start, end)));
    on('error', () => fail(player.error));
    // The system, too, pauses and resumes it, as for a phone call.
    on('pause', () => set({ keyShiftPhase: 'idle' }));
    on('play', () => set({ keyShiftPhase: 'playing' }));
    on('ended', () => {
      // The next playback continues from here.
      stage.seek(clamp(start + player.duration * tempo, start, end));
      stopKeyShiftPreview();
    });
  }

  async function runKeyShiftPreview(): Promise<void> {
    stopKeyShiftPreview();
    if (!isCapabilityAvailable(session.capabilities(), 'audio_preview')) {
      return set({ error: capabilityUnavailableReason(session.capabilities(), 'audio_preview') });
    }
    const segment = stage.cue();
    if (!segment) return;
    takeAudioFocus(sound);
    const edit = get();
    running = new AbortController();
    const { signal } = running;
    set({ keyShiftPhase: 'rendering', error: '' });
    try {
      const audio = await fetchPreview(previewFields(edit, segment), signal);
      if (signal.aborted) return;
      player.src = URL.createObjectURL(audio);
      followPlayer(segment, edit.tempo, signal);
      await player.play();
    } catch (error) {
      if (!signal.aborted) fail(error);
    }
  }

  return {
    run: runKeyShiftPreview,
    /** Call this in the tap that starts any playback: changing the key meanwhile continues it here. */
    allow: () => allowLaterPlay(player),
    stop: stopKeyShiftPreview,
    /** Renders only the last of several quick changes. */
    schedule(): void {
      stopKeyShiftPreview();
      takeAudioFocus(sound);
      set({ keyShiftPhase: 'pending', error: '' });
      timer = setTimeout(runKeyShiftPreview, SETTLE_MS);
    },
  };
}
