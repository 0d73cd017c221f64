import { fetchSongAudio } from '../editorApi';

const ALIGN_TOLERANCE_SECONDS = 0.03;

/** A pause or a new source interrupts a pending `play()` all the time; that is no failure. */
export const isInterruption = (error: unknown): boolean =>
  error instanceof Error && error.name === 'AbortError';

/** The song under the preview. Until it has loaded, and when it can't be, every call does nothing. */
export function createSongAudio() {
  let audio: HTMLAudioElement | null = null;
  let context: AudioContext | null = null;

  function alignTo(time: number): void {
    if (!audio || !Number.isFinite(audio.duration)) return;
    if (Math.abs(audio.currentTime - time) > ALIGN_TOLERANCE_SECONDS) audio.currentTime = time;
  }

  return {
    alignTo,

    /** Null unless the song plays. */
    position: (): number | null => (audio && !audio.paused ? audio.currentTime : null),

    /** Needs a user gesture the first time. */
    async connectOutput(): Promise<void> {
      if (!audio) return;
      if (!context) {
        context = new AudioContext();
        context.createMediaElementSource(audio).connect(context.destination);
      }
      if (context.state === 'suspended') await context.resume();
    },

    async playFrom(time: number): Promise<void> {
      // The timeline's length is rounded and may outlast the song, which `play()` would then rewind.
      if (!audio?.paused || time >= audio.duration - ALIGN_TOLERANCE_SECONDS) return;
      alignTo(time);
      await audio.play();
    },

    pause: (): void => audio?.pause(),

    /** Returns a cleanup function. */
    load(url: string, onReady: () => void): () => void {
      const request = new AbortController();
      const { signal } = request;
      const element = new Audio();
      element.addEventListener(
        'loadedmetadata',
        () => {
          audio = element;
          onReady();
        },
        { signal },
      );
      fetchSongAudio(url, signal).then(
        (bytes) => {
          if (bytes && !signal.aborted) element.src = URL.createObjectURL(bytes);
        },
        () => {},
      );
      return () => {
        request.abort();
        URL.revokeObjectURL(element.src);
        element.removeAttribute('src');
        element.load();
        void context?.close();
        audio = context = null;
      };
    },
  };
}
