import { type RefObject, type SyntheticEvent, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { takeAudioFocus } from '@/lib/media/audioFocus';

interface Playback {
  playing: boolean;
  /** Seconds, like `duration`; 0 while it isn't known. */
  currentTime: number;
  duration: number;
  error: boolean;
  /** The video has something to show. */
  frameReady: boolean;
  buffering: boolean;
}

const STILL: Playback = {
  playing: false,
  currentTime: 0,
  duration: 0,
  error: false,
  frameReady: false,
  buffering: false,
};

type VideoEvent = SyntheticEvent<HTMLVideoElement>;
const knownDuration = ({ duration }: HTMLVideoElement): number => (Number.isFinite(duration) ? duration : 0);

/**
 * The video element's state, and the functions that control it. Another source or `autoPlay`
 * value starts again.
 */
export function useVideoPlayback(
  element: RefObject<HTMLVideoElement | null>,
  src: string,
  autoPlay: boolean,
) {
  const resetKey = `${autoPlay}:${src}`;
  const [state, setState] = useState({ resetKey, ...STILL });
  const current = state.resetKey === resetKey ? state : { resetKey, ...STILL };
  if (current !== state) setState(current);
  const change = (changes: Partial<Playback>) => setState((before) => ({ ...before, ...changes }));

  const applied = useRef({ src, autoPlay });
  // Before the browser has begun to load, since `load()` begins anew.
  useLayoutEffect(() => {
    const video = element.current!;
    // With a new source, the element rewinds by itself.
    const isReset = applied.current.src === src && applied.current.autoPlay !== autoPlay;
    applied.current = { src, autoPlay };
    // iPhones ignore `preload` and load only the head of a video, which has no frame yet.
    if (isReset || video.preload === 'auto') video.load();
    if (autoPlay) video.play().catch(() => {});
  }, [src, autoPlay, element]);

  useEffect(() => {
    const video = element.current;
    const pause = () => video?.pause();
    const pauseWhenHidden = () => {
      if (document.hidden) pause();
    };
    document.addEventListener('visibilitychange', pauseWhenHidden);
    window.addEventListener('pagehide', pause);
    return () => {
      document.removeEventListener('visibilitychange', pauseWhenHidden);
      window.removeEventListener('pagehide', pause);
      pause();
    };
  }, [element]);

  const readDuration = (event: VideoEvent) => change({ duration: knownDuration(event.currentTarget) });
  const noteFrame = () => change({ frameReady: true, buffering: false });
  const noteWaiting = () => change({ buffering: true });
  const events = {
    onLoadedMetadata: readDuration,
    onDurationChange: readDuration,
    onTimeUpdate: (event: VideoEvent) => change({ currentTime: event.currentTarget.currentTime }),
    onLoadedData: noteFrame,
    onSeeked: noteFrame,
    onCanPlay: () => change({ error: false, frameReady: true, buffering: false }),
    onWaiting: noteWaiting,
    onStalled: noteWaiting,
    onPlay(event: VideoEvent) {
      takeAudioFocus(event.currentTarget);
      change({ playing: true });
    },
    onPlaying: () => change({ buffering: false }),
    onPause: () => change({ playing: false }),
    onEnded: (event: VideoEvent) =>
      change({ playing: false, currentTime: knownDuration(event.currentTarget) }),
    onError: () => change({ error: true }),
  };

  return {
    ...current,
    events,
    togglePlay() {
      const video = element.current;
      if (!video) return;
      if (!video.paused) {
        video.pause();
        return;
      }
      // After an error, the element can't play until it loads again.
      if (video.error) video.load();
      change({ error: false });
      video.play().catch(() => change({ buffering: false }));
    },
    seek(seconds: number) {
      if (element.current) element.current.currentTime = seconds;
      change({ currentTime: seconds });
    },
  };
}
