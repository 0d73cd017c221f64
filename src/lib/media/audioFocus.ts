/** Anything that plays: a media element, a waveform display, or a preview with its own mix. */
interface Sound {
  pause(): void;
}

let sounding: Sound | null = null;

/**
 * Only one thing plays at a time: a sound that starts takes the focus, which pauses the previous one. Returns
 * a function that gives the focus back, after which the sound's `pause` is no longer called.
 */
export function takeAudioFocus(sound: Sound): () => void {
  const before = sounding;
  sounding = sound;
  if (before !== sound) before?.pause();
  return () => {
    if (sounding === sound) sounding = null;
  };
}
