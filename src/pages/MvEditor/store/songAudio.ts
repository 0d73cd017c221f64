import { onWake } from '@/lib/dom/wakeEvents';
import { allowLaterPlay } from '@/lib/media/allowLaterPlay';
import { fetchSongAudio } from '../editorApi';

const ALIGN_TOLERANCE_SECONDS = 0.03;

/** Pausing or changing the source interrupts a pending `play()`, which is normal and not a failure. */
export const isInterruption = (error: unknown): boolean =>
  error instanceof Error && error.name === 'AbortError';

/** The audio of the preview's song. Until it has loaded, the preview plays without it. */
export function createSongAudio() {
  let audio: HTMLAudioElement | null = null;
  let context: AudioContext | null = null;
  let fetchMissing = (): void => {};

  function alignTo(time: number): void {
    if (!audio || !Number.isFinite(audio.duration)) return;
    if (Math.abs(audio.currentTime - time) > ALIGN_TOLERANCE_SECONDS) audio.currentTime = time;
  }

  return {
    alignTo,

    /** Null while the song isn't playing. */
    position: (): number | null => (audio && !audio.paused ? audio.currentTime : null),

    /**
     * The first call has to be made during a user gesture, even if the song is still missing: it is fetched
     * again.
     */
    async connectOutput(): Promise<void> {
      if (!audio) return;
      fetchMissing();
      allowLaterPlay(audio);
      if (!context) {
        context = new AudioContext();
        context.createMediaElementSource(audio).connect(context.destination);
      }
      // After a phone call it is neither running nor "suspended".
      await context.resume();
    },

    async playFrom(time: number): Promise<void> {
      // The timeline's length is rounded, so it may be longer than the song. `play()` would then start from
      // the beginning.
      if (!audio?.paused || audio.readyState === HTMLMediaElement.HAVE_NOTHING) return;
      if (time >= audio.duration - ALIGN_TOLERANCE_SECONDS) return;
      alignTo(time);
      await audio.play();
    },

    pause: (): void => audio?.pause(),

    /** Returns a cleanup function. */
    load(url: string, onReady: () => void): () => void {
      const request = new AbortController();
      const { signal } = request;
      const element = new Audio();
      audio = element;
      element.addEventListener('loadedmetadata', onReady, { signal });
      let isFetching = false;
      async function fetchSong(): Promise<void> {
        if (isFetching || element.src) return;
        isFetching = true;
        const bytes = await fetchSongAudio(url, signal).catch(() => null);
        isFetching = false;
        if (!bytes || signal.aborted) return;
        element.src = URL.createObjectURL(bytes);
        // Before the first play, iPhones would load only the head, and no seek would end.
        element.load();
      }
      fetchMissing = () => void fetchSong();
      fetchMissing();
      const stopRetrying = onWake(['online'], fetchMissing);
      return () => {
        request.abort();
        stopRetrying();
        URL.revokeObjectURL(element.src);
        element.removeAttribute('src');
        element.load();
        void context?.close();
        audio = context = null;
      };
    },
  };
}
